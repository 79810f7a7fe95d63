/*
 * Supplies the demo's home advertisements and serves their pictures. The file name in each image
 * path must match a drawing exported by the posters module, since paintedPictures looks drawings
 * up by that name.
 */
import type { AdConfig } from '../../src/api/system/home-ads'
import * as posters from '../../art/drawings/ads'
import { paintedPictures } from './painted'

/**
 * Makes a new object on each call, so that callers share none.
 */
export const demoAds = (): AdConfig => ({
  enabled: true,
  style: 'card',
  items: [
    {
      image: '/files/ads/member.webp',
      title: '会员年终特惠',
      content_text: '更多应用，更高卡密额度',
      tag_text: '限时',
      type: 'page',
      url: '/pages/member/member',
    },
    {
      image: '/files/ads/invite.webp',
      title: '邀请好友得余额',
      content_text: '每邀请一位开发者，奖励 3 元',
      tag_color: '#7c5cff, #3b82f6',
      type: 'page',
      url: '/pages/invite/invite',
    },
    {
      image: '/files/ads/assistant.webp',
      title: '接入问题，问 AI 助手',
      content_text: '从建应用到发卡密，一句话办好',
      tag_text: '新功能',
      tag_color: '#0b8a5b',
      type: 'tab',
      url: '/pages/ai-assistant/ai-assistant',
    },
  ],
})

export const adPictures = paintedPictures('ads', posters)
