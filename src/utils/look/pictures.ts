import { QQ_AVATAR_HOST } from '@/api/config'

export const SEARCH_ICON = '/static/res/sousuo.svg'
export const EMPTY_STATE_IMAGE = '/static/res/nhd.png'

/** A QQ number's avatar; empty without a number or without `QQ_AVATAR_HOST`. */
export function qqPicture(qq: string, size: 100 | 240 | 640 = 100) {
  return QQ_AVATAR_HOST && qq && qq !== '0'
    ? `https://${QQ_AVATAR_HOST}/headimg_dl?dst_uin=${encodeURIComponent(qq)}&spec=${size}`
    : ''
}
