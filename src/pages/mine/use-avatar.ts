/*
 * Answers a tap on the avatar: it lists the actions the record currently permits in an action
 * sheet and runs the chosen one. Uploading and resetting share the key `avatar` and one busy flag,
 * so a tap during either does nothing. Neither writes to the record; after a successful reply both
 * call `reload`, which has to bring in the new avatar state.
 */
import type { UserInfoRecord } from '@/api/account/accounts'
import { formPost, upload } from '@/api/request'
import { chooseImage, showActionSheet, showFailure, showToast, whileLoading } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { SAVING } from './use-profile'

/** The menu behind the profile's avatar. */
export function useAvatar(record: UserInfoRecord, reload: () => unknown) {
  const { busy: avatarBusy, once } = useOnce()

  async function uploadAvatar() {
    const [picture] = await chooseImage({ count: 1 }).catch(() => {
      showToast({ title: '无法打开相册，请在系统设置中允许访问照片后重试', duration: 2500 })
      return []
    })
    if (!picture) return
    // The limit is in KB and the size in bytes: a limit of 2048 admits 2048 * 1024 = 2097152
    // bytes, that size included.
    if (picture.file.size > record.avatar_max_size * 1024)
      return showToast({ title: `图片不能超过 ${record.avatar_max_size}KB` })
    await once('avatar', async () => {
      const reply = await whileLoading(
        upload('chat_avatar_upload', picture.file, {}, { name: picture.name, timeout: 90_000 }).catch(() => undefined),
        '上传中',
      )
      if (!reply) return showToast({ title: '上传失败，请检查网络后重试' })
      if (reply.code !== 0) return showFailure(reply.msg || '上传失败，请稍后重试', 2500)
      showToast({ title: reply.msg || '已提交', duration: 2500 })
      await reload()
    })
  }

  const resetAvatar = () =>
    once('avatar', async () => {
      const reply = await attempt(formPost('chat_avatar_reset', {}), SAVING)
      if (!reply) return
      showToast({ title: reply.msg || '已恢复默认头像' })
      await reload()
    })

  return async function onAvatarTap() {
    if (avatarBusy.value) return
    const entries = [
      { text: '上传自定义头像', run: uploadAvatar, offered: record.avatar_editable },
      {
        text: '恢复默认 QQ 头像',
        run: resetAvatar,
        offered: record.avatar_url || record.avatar_pending || record.avatar_status,
      },
    ].filter(({ offered }) => offered)
    if (!entries.length) return showToast({ title: '当前不允许上传头像' })
    // The index refers to the filtered entries, so labels and actions stay aligned. Without a
    // choice, `entries[-1]` is undefined and nothing runs.
    await entries[(await showActionSheet(entries.map(({ text }) => text))) ?? -1]?.run()
  }
}
