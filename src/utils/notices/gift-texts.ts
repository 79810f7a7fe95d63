import { readFields, readText } from '@/api/read'
import type { AdminGiftReceipt } from '@/api/system/notices'

type Text = string | number | null | undefined

/** The first non-empty field. */
const first = (fallback: string, ...texts: Text[]) => texts.map(text => String(text ?? '')).find(Boolean) ?? fallback

/** The texts of a gift's card. The service uses several names for each field. */
export function giftTexts(gift: AdminGiftReceipt) {
  const type = first('礼品', gift.gift_type_label, gift.gift_type_text, gift.type_text, gift.gift_type, gift.type)
  // The first quantity field that is present wins, even if it is empty.
  const quantity = first(
    '',
    [gift.quantity, gift.gift_value, gift.value].find(value => value !== undefined),
  )
  return {
    name: first('平台礼品', gift.gift_name, gift.name),
    content: first(quantity ? `${type} × ${quantity}` : type, gift.gift_value_text),
    note: first(
      '平台为您发放了一份礼品。',
      gift.reason,
      gift.message,
      gift.deliver_msg,
      gift.remark,
      gift.description,
      gift.issue_note,
    ),
    time: first('-', gift.time, gift.created_at, gift.create_time, gift.issued_at),
  }
}

export const isSigned = ({ signed, status }: AdminGiftReceipt) =>
  Number(signed) === 1 || Number(status) === 1 || status === 'signed' || status === 'received'

/** Signing twice is refused with this word in one of six values. */
export function isAlreadySigned(reply: object) {
  const { codeText, error, msg, message, data } = readFields(reply)
  const { status, code } = readFields(data)
  return [codeText, error, msg, message, status, code].some(value => /already_signed/i.test(readText(value)))
}
