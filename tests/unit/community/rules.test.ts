/*
 * Checks the chat's rules that need no page: cutting up message text, editing mentions,
 * favourites, follow states, times, the menu's place and red packets. Most are tables that pair an
 * input with its result. Favourites and follow states live beyond a single call, so their tests
 * depend on the order of the steps.
 */
import { expect, test } from 'vitest'
import { addFavorite, loadFavoriteEmojis } from '@/pages/chat/conversation/favorites'
import { placeMenu } from '@/pages/chat/conversation/menu-place'
import { afterEdit } from '@/pages/chat/conversation/use-draft'
import { fieldsOf, newPacketForm, previewAmount, problemOf, type PacketForm } from '@/pages/chat/packet/packet-form'
import { storage } from '@/platform/storage'
import { expectFollowStates, followStateOf } from '@/utils/community/follow'
import { contentParts, emojis, localEmojiUrl, plainText, quickEmojis } from '@/utils/community/markup'
import { formatChatTime, formatConversationTime, shouldShowTime } from '@/utils/community/times'
import { pictures } from '../../../art/pictures'
import { splitAtRandom } from '../../../service/community/packets'

const text = (text: string, mention = false) => ({ text, mention })

// An unknown or unclosed emoji stays plain text, and an @ without a name after it is no mention.
test.each([
  ['好[emoji:happy]@小北 在吗', [text('好'), { emoji: 'happy' }, text('@小北', true), text(' 在吗')]],
  ['[emoji:nope][emoji:ok', [text('[emoji:nope]'), text('[emoji:ok')]],
  ['@@a @', [text('@'), text('@a', true), text(' @')]],
])('cuts %s into runs', (content, runs) => expect(contentParts(content)).toEqual(runs))

test('every emoji has a picture and a plain form', () => {
  expect(new Set([...emojis, ...quickEmojis]).size).toBe(88)
  expect(emojis.filter(name => !pictures[localEmojiUrl(name)])).toEqual([])
  expect(plainText('[emoji:ok][emoji:nope]')).toBe('[ok][nope]')
})

// Deleting one character at the end of a mention takes out the whole mention. Removing the space
// behind it, or a larger cut, is left as it was made.
test.each([
  ['你好 @小北 ', '你好 @小北', '你好 @小北'],
  ['你好 @小北', '你好 @小', '你好 '],
  ['你好 @小北', '', ''],
  ['你好 @小北', '你', '你'],
  ['你好 @小北', '好 @小北', '好 @小北'],
])('editing "%s" to "%s" leaves "%s"', (before, after, left) => expect(afterEdit(before, after)).toBe(left))

test('favourites are read with care, and added to what is stored by now', () => {
  const sticker = { type: 'image', url: '/a.png' } as const
  storage.set('chat_favorite_emojis', ['ok', 'nope', { type: 'image' }, { type: 'film', url: '/b' }, sticker] as never)
  expect(loadFavoriteEmojis()).toEqual(['ok', sticker])
  // Changes the stored list after it was read, as another page could. `addFavorite` must build on
  // this newer list, and it knows the sticker by content, because a copy is refused as well.
  storage.set('chat_favorite_emojis', ['wink', sticker])
  expect([addFavorite({ ...sticker }), addFavorite('cool')]).toEqual([false, true])
  expect(storage.get('chat_favorite_emojis')).toEqual(['wink', sticker, 'cool'])
})

test('a reply that was asked for earlier never brings an old follow state back', async () => {
  const older = expectFollowStates()
  // The two requests need different times of asking, as the order of asking decides and not the
  // order of the replies.
  await new Promise(resolve => setTimeout(resolve, 2))
  expectFollowStates()(7, { is_following: true, is_friend: false })
  older(7, { is_following: false, is_friend: false })
  expect(followStateOf(7).is_following).toBe(true)
  // Follow states belong to the signed-in user, so another uid must not see them.
  storage.set('user_uid', 99)
  expect(followStateOf(7).is_following).toBe(false)
})

// Dates are read in the +08:00 zone, as `now` is. The hub names the weekday within the last week,
// 17 May being a Sunday, but a future day gets its date. Unreadable text is shown in the hub as it
// is and cut to characters 5 to 15 in the chat.
test.each([
  ['2026-05-20 00:05:00', '00:05', '12:05 AM'],
  ['2026-05-20 12:00:00', '12:00', '12:00 PM'],
  ['2026-05-19 08:05:00', '昨天 08:05', '昨天'],
  ['2026-05-17 01:00:00', '5月17日 01:00', '周日'],
  ['2026-05-03 08:05:00', '5月3日 08:05', '05/03'],
  ['2026-05-22 08:05:00', '5月22日 08:05', '05/22'],
  ['2025-12-31 23:59:00', '2025年12月31日 23:59', '2025/12/31'],
  ['some time last year', 'time last y', 'some time last year'],
  ['', '', ''],
])('writes %s as "%s" in a chat and "%s" in the hub', (date, inChat, inHub) => {
  const now = Date.parse('2026-05-20T15:00:00+08:00')
  expect([formatChatTime(date, now), formatConversationTime(date, now)]).toEqual([inChat, inHub])
})

test('a time stands after a pause of more than five minutes', () => {
  // Exactly five minutes is not yet a pause, and a date that can't be read shows its time.
  expect(
    ['2026-05-20 10:05:00', '2026-05-20 10:05:01', '?'].map(date => shouldShowTime(date, '2026-05-20 10:00:00')),
  ).toEqual([false, true, true])
})

// The menu goes 8 below the row, 160 + 8 = 168, or above it if there is no room, 700 − 8 − 300 =
// 392. If neither fits it ends 10 above the lower edge, 844 − 300 − 10 = 534. It does not begin
// higher than 96.
test.each([
  [100, 160, 168],
  [700, 760, 392],
  [20, 800, 534],
  [0, 40, 96],
])('the menu of a row from %i to %i begins at %i', (top, bottom, wanted) => {
  expect(placeMenu({ left: 0, top, bottom }, { width: 300, height: 300 }, { width: 390, height: 844 }, true)).toEqual({
    left: 74,
    top: wanted,
  })
})

/**
 * The given fields come last, so they replace both the defaults for the session type and the
 * amount of 1.
 */
const packet = (given: Partial<PacketForm>) => ({
  ...newPacketForm(given.sessionType ?? 'public'),
  amount: '1',
  ...given,
})
const targetUser = { uid: 7, user: '小满', avatar: '', qq: '', display_uid: '' }

test.each<[Partial<PacketForm>, string]>([
  ...['1.234', '.5', '5.', '0.00', ''].map((amount): [Partial<PacketForm>, string] => [{ amount }, '请输入正确金额']),
  ...['0', '101', 'x'].map((totalCount): [Partial<PacketForm>, string] => [{ totalCount }, '红包个数需为1-100']),
  [{ amount: '0.05', totalCount: '6' }, '总金额不足以分配给每个红包'],
  [{ exclusive: true }, '请选择专属领取人'],
  [{ sessionType: 'group' }, '群聊信息无效'],
  [{ sessionType: 'direct', exclusive: false }, '私聊用户无效'],
])('a packet with %o is refused: %s', (given, problem) => expect(problemOf(packet(given))).toBe(problem))

// A single amount is multiplied by the count, and 3.5 counts as 3: 1.50 × 3 = 4.50. An exclusive
// packet has one share whatever was typed, and a chosen user is passed on only if the packet is
// exclusive.
test.each<[Partial<PacketForm>, string, object]>([
  [{ amount: '0.06', totalCount: '6' }, '0.06', { packet_type: 'lucky', amount_mode: 'total', total_count: 6 }],
  [
    { amount: '1.50', totalCount: '3.5', packetType: 'normal' },
    '4.50',
    { amount: '1.50', amount_mode: 'single', total_count: 3 },
  ],
  [
    { amount: '007', totalCount: '', blessing: '', targetUser },
    '7.00',
    { total_count: 1, blessing: '恭喜发财，大吉大利', target_uid: undefined },
  ],
  [
    { exclusive: true, targetUser, totalCount: '500' },
    '1.00',
    { packet_type: 'normal', amount_mode: 'total', total_count: 1, target_uid: 7 },
  ],
  [
    { sessionType: 'direct', peerUid: 7, exclusive: false, targetUser },
    '1.00',
    { amount_mode: 'total', receiver_uid: 7, target_uid: undefined },
  ],
])('a packet with %o costs %s', (given, total, fields) => {
  expect([problemOf(packet(given)), previewAmount(packet(given))]).toEqual(['', total])
  expect(fieldsOf(packet(given))).toMatchObject(fields)
})

// Six fen for six people is the tightest split, leaving exactly one each. The shares are random,
// so only their number, sum and minimum can be checked.
test.each([
  [6, 6],
  [1000, 7],
  [5, 1],
])('the service splits %i fen into %i shares without losing one', (total, count) => {
  const shares = splitAtRandom(total, count)
  expect([shares.length, shares.reduce((sum, share) => sum + share), Math.min(...shares) >= 1]).toEqual([
    count,
    total,
    true,
  ])
})
