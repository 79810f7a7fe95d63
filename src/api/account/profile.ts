import type { Operation } from '../operations'
import { listReader, recordReader } from '../read'

/** The names of the member levels; `power` is the index. */
export const MEMBER_LEVELS = ['普通用户', '白银会员', '黄金会员', '钻石会员', '星耀会员', '荣耀会员']
/** The highest level never expires. */
export const TOP_LEVEL = 5

export const RANDOM_NAME_PATH = '/user/reg.php'

const readFrame = recordReader({
  code: '',
  name: '',
  src: '',
  owned: false,
  forever: false,
  expire_text: '',
  wearing: 0,
})
export type AvatarFrameOption = ReturnType<typeof readFrame>

/** `current` is the worn frame's code, empty for none. */
export const readFrames = recordReader({ list: listReader(readFrame), current: '', current_src: '' })
type Frames = ReturnType<typeof readFrames>

export interface ProfileOperations {
  /** Changes the display name, sent as `user`. `status` is its review state, `name` the name now in use. */
  renameUser: Operation<{ user: string }, { status?: string } | null, { name?: string; status?: string }>
  /** Uses a rename card; the reply's `token` replaces the old one. */
  renameAccount: Operation<{ user: string }, null, { token?: string }>
  /** Every field sent is saved: a `qq` of "0" or an empty `email` removes that binding. */
  update_user: Operation<
    { qq: string; email?: string; pwd?: string; gxqm?: string; sex?: number; birthday?: string },
    null,
    { signature_status?: string; signature_msg?: string }
  >
  chat_avatar_upload: Operation<object>
  chat_avatar_reset: Operation<object>
  /** Served at `RANDOM_NAME_PATH`. */
  rand_display_name: Operation<object, null, { name: string }>
  app_avatar_frame_list: Operation<object, Frames>
  app_avatar_frame_wear: Operation<{ code: string }, Omit<Frames, 'list'>>
}
