/*
 * Words the parts of a report and checks it before it is sent. The report type says which kinds of
 * evidence are required, and the limits say how much of each may be given. `validate` returns the
 * first problem as text to show.
 */
import type { EvidenceMessage, EvidenceRule, MessageRef, ReportLimits, ReportType } from '@/api/community/reports'

export const SOURCES = { direct: '私聊', group: '共同群聊', public: '公共聊天室' }

export const ruleLabel = (rule: EvidenceRule) => (rule === 'required' ? '必填' : '选填')
/**
 * The source and group are part of the key, since an id alone may not be unique across chats.
 */
export const messageKey = ({ source, group_id, id }: MessageRef) => `${source}:${group_id}:${id}`
/**
 * An image that can't be selected as evidence reads as a plain media message.
 */
export const messageText = ({ type, content, selectable }: EvidenceMessage) =>
  type === 'text' ? content : type === 'image' && selectable ? '[图片证据]' : '[媒体消息]'

/** An emoji counts as one. */
export const lengthOf = (text: string) => [...text].length

/** "3/5", or "3" where there is no limit. */
export const outOf = (count: number, most: number) => (Number.isFinite(most) ? `${count}/${most}` : String(count))

interface Entries {
  reason: string
  images: { id: string | number }[]
  selected: unknown[]
}

/** What is wrong with a report; nothing when it can go out. */
export function validate(type: ReportType | undefined, limits: ReportLimits, { reason, images, selected }: Entries) {
  if (!type) return '请选择有效的违规类型'
  if (type.text_rule === 'required' && !reason.trim()) return '请填写举报说明'
  // Trimmed as in the check above, so surrounding spaces don't use up the limit.
  if (lengthOf(reason.trim()) > limits.text_length) return '举报说明超过字数限制'
  if (type.image_rule === 'required' && !images.length) return '请添加截图证据'
  // A screenshot without an id has no attachment the report could refer to, even if it is only
  // optional.
  if (images.some(({ id }) => !id)) return '请重试上传失败的截图，或删除后提交'
  if (images.length > limits.image_count) return '截图数量超过限制'
  if (type.chat_rule === 'required' && !selected.length) return '请选择聊天证据'
  // Evidence beyond the limit is refused even where the type leaves it optional.
  return selected.length > limits.chat_count ? '聊天证据数量超过限制' : ''
}
