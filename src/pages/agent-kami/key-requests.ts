/*
 * Defines what a card may do to one reseller's key. `keyRequests` binds the reseller's id into
 * every request, so `useKeyOperations` passes only the key and the new value, after any
 * confirmation.
 */
import { timeOptions } from '@/api/keys/card-keys'
import type { KeyRequests } from '@/components/keys/use-key-operations'
import { askFirst, developerPost } from '@/utils/agent/developer'
import type { Selection } from '@/utils/list/selection'

export const TEXTS = { loading: '处理中...', refused: '请求失败' }

export const TIME_UNITS = timeOptions.filter(({ value }) => value !== 'longuse')

/** The scope of a bulk operation: one reseller's keys. */
export interface Reach {
  agent_uid: number
  /** The wording for confirmations: the page's application filter doesn't apply. */
  allKeys: string
  selection: Selection
  reload: () => unknown
}

const done = '保存成功'

/**
 * Names left out, such as `pause` and `bind_mac`, make `offers` return false.
 */
export const keyRequests = (agent_uid: number): KeyRequests => ({
  toggle: {
    // The request carries no wanted state, hence `flips`: `needsFlip` is consulted before sending.
    send: ({ id }) => developerPost('app_agent_kami_toggle', { agent_uid, id }),
    done: '操作成功',
    flips: true,
  },
  unbind: {
    ask: () => askFirst('确认解绑', '确定要解绑该卡密当前设备吗？'),
    send: ({ id }) => developerPost('app_agent_kami_unbind', { agent_uid, id }),
    done: '解绑成功',
  },
  kick: {
    ask: () => askFirst('确认踢下线', '确定要将该卡密踢下线吗？'),
    send: ({ id }) => developerPost('app_agent_kami_kick', { agent_uid, id }),
    done: '已踢下线',
  },
  note: { send: ({ id }, note) => developerPost('app_agent_kami_note', { agent_uid, id, note }), done },
  user_nickname: {
    send: ({ id }, nickname) => developerPost('app_agent_kami_nickname', { agent_uid, id, nickname }),
    done,
  },
  uns: {
    editor: { title: '修改绑定设备数', placeholder: '请输入设备限制数量' },
    least: 1,
    tooFew: '设备数至少为1',
    // `saveUns` has already turned down counts below `least`, so 0 shows `tooFew` and sends
    // nothing.
    send: ({ id }, uns) => developerPost('app_agent_kami_uns', { agent_uid, id, uns }),
    done,
  },
  private: {
    // Runs before serialising: `[' a ', '']` becomes the string `["a"]`, which is both sent and
    // put on the card.
    tidy: texts => texts.map(text => text.trim()).filter(Boolean),
    // Here `texts` is that JSON string, not an array.
    send: ({ id }, texts) => developerPost('app_agent_kami_private', { agent_uid, id, private: texts }),
    done,
  },
  endtime: true,
})
