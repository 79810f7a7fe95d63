/*
 * Supplies the sample senders, gifts and sponsor messages from which the demo picks at random when
 * something is to arrive. The entries are templates: ids, and for gifts the recipient and creation
 * time, are added when one is used.
 */
import type { AdminGiftReceipt, SponsorBroadcast } from '../../src/api/system/notices'

export const senders = [
  { sender_username: '星河软件', sender_uid: 20418, sender_avatar: '' },
  { sender_username: '阿泽的工具箱', sender_uid: 18865, sender_avatar: '' },
  { sender_username: '青柠工作室', sender_uid: 23107, sender_avatar: '' },
  { sender_username: '老周聊开发', sender_uid: 15592, sender_avatar: '' },
  { sender_username: '南风工作室', sender_uid: 10087, sender_avatar: '' },
]

/**
 * Both gift types here are also names of number fields on the account, which signing for the gift
 * raises by `quantity`. A gift of another type can be signed for but credits nothing.
 */
export const gifts: AdminGiftReceipt[] = [
  {
    gift_name: '新版本体验礼包',
    gift_type: 'ai_currency',
    gift_type_label: 'AI币',
    quantity: 200,
    reason: '感谢参与新版本内测，您提交的 3 条建议已被采纳。',
  },
  {
    gift_name: '卡密额度补给',
    gift_type: 'kami',
    gift_type_label: '卡密额度',
    quantity: 500,
    reason: '您的应用本月验证量突破 10 万次，送上一份补给。',
  },
  {
    gift_name: '节日问候',
    gift_type: 'ai_currency',
    gift_type_label: 'AI币',
    quantity: 66,
    deliver_msg: '节日快乐！愿您的代码没有漏洞，订单源源不断。',
  },
]

export const broadcasts: Omit<SponsorBroadcast, 'id'>[] = [
  {
    display_name: '星河软件',
    username: 'xinghe',
    avatar: '',
    remark: '用了两年，一直很稳定，感谢团队！',
    amount: '66.00',
  },
  { display_name: '小满', username: 'xiaoman', avatar: '', remark: '加油，越来越好', amount: '20.00' },
  { display_name: '', username: 'azhe_tools', avatar: '', remark: '', amount: '9.90' },
  {
    display_name: '青柠工作室',
    username: 'qingning',
    avatar: '',
    remark: '新版卡密管理太好用了，批量操作省了我半天时间',
    amount: '188.00',
  },
]
