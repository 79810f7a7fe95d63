import { formPost } from '@/api/request'
import type { KeyRequests } from '@/components/keys/use-key-operations'
import { confirm } from '@/platform/dialogs'

const edited = { done: '修改成功', refused: '修改失败' }

export const keyRequests: KeyRequests = {
  toggle: { send: ({ id, status }) => formPost('kami_toggle', { id, state: status === 'banned' ? 'y' : 'n' }) },
  unbind: {
    ask: () => confirm('确定要解绑该卡密的设备吗？'),
    send: ({ id }) => formPost('kami_unbind', { id }),
    done: '解绑成功',
    refused: '解绑失败',
  },
  kick: {
    ask: () => confirm('确定要将该卡密踢下线吗？'),
    send: ({ id }) => formPost('kami_kick', { id }),
    done: '踢下线指令已下发',
  },
  pause: {
    ask: key => confirm(`确定要${key.pause_status === 1 ? '继续' : '暂停'}该卡密的计时吗？`),
    send: ({ id }, action) => formPost('kami_pause', { id, action }),
  },
  note: { ...edited, send: ({ id }, note) => formPost('kami_edit_note', { id, note }) },
  user_nickname: { ...edited, send: ({ id }, user_nickname) => formPost('kami_save_nickname', { id, user_nickname }) },
  bind_mac: { ...edited, send: ({ id }, bind_mac) => formPost('kami_edit_bind_mac', { id, bind_mac }) },
  uns: {
    ...edited,
    least: 0,
    tooFew: '请输入有效的设备数量',
    send: ({ id }, uns) => formPost('kami_edit_uns', { id, uns }),
  },
  private: {
    send: ({ id }, texts) => formPost('kami_save_private', { id, private: texts }),
    done: '保存成功',
    refused: '保存失败',
  },
  endtime: true,
}
