import { expect, test } from 'vitest'
import { readReply } from '@/api/request'
import { giftTexts, isAlreadySigned, isSigned } from '@/utils/notices/gift-texts'

test.each([
  [{}, '礼品'],
  [{ gift_type: 'AI币', quantity: 200 }, 'AI币 × 200'],
  [{ gift_type_label: '会员', gift_type: 'vip', value: '30天' }, '会员 × 30天'],
  [{ type: '额度', quantity: 0 }, '额度 × 0'],
  [{ type: '额度', quantity: null, value: 5 }, '额度'],
  [{ type: '额度', quantity: 5, gift_value_text: '卡密额度 5 张' }, '卡密额度 5 张'],
])('what %o contains', (gift, content) => expect(giftTexts(gift).content).toBe(content))

test.each([
  [{}, false],
  [{ signed: 0, status: '0' }, false],
  [{ status: 'pending' }, false],
  [{ signed: true }, true],
  [{ signed: '1' }, true],
  [{ status: 1 }, true],
  [{ status: 'received' }, true],
])('whether %o is signed', (gift, signed) => expect(isSigned(gift)).toBe(signed))

test.each([
  [{ code: 'ALREADY_SIGNED' }, true],
  [{ code: 1, error: 'already_signed' }, true],
  [{ code: 1, msg: 'gift already_signed' }, true],
  [{ code: 1, message: 'already_signed' }, true],
  [{ code: 1, data: { status: 'already_signed' } }, true],
  [{ code: 1, data: { code: 'already_signed' } }, true],
  [{ code: 1, msg: '礼品已过期', already_signed: false }, false],
  [{ code: 1, data: { already_signed: 0, note: 'already_signed' } }, false],
  [{ code: 1, data: null }, false],
])('whether %j says that the gift was signed before', (reply, signed) =>
  expect(isAlreadySigned(readReply(JSON.stringify(reply)))).toBe(signed),
)
