import type { InviteInfo } from '@/api/wallet/invitations'

/** The link stands wherever the text has "{url}", else on a line of its own. */
export function shareText({ invite_share_text, invite_url }: Pick<InviteInfo, 'invite_share_text' | 'invite_url'>) {
  const text = invite_share_text.trim() || '邀请你加入，注册即可参与邀请奖励：{url}'
  return text.includes('{url}') ? text.split('{url}').join(invite_url) : `${text}\n${invite_url}`
}
