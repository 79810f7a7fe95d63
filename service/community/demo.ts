/*
 * Fills a fresh community with regulars, follows, a busy room, groups and direct conversations.
 * Random choices come from one seeded source and uids from a running count, so adding or moving a
 * call shifts what comes after it. Within a chat, messages must be said oldest first, because the
 * last one in the array is taken as the newest. What the demo account has unread depends on where
 * catchUp stands among them.
 */
import { writeServiceTime } from '../../src/api/time'
import { seeded, type World } from '../world'
import { Community, type Chat, type Message, type Person } from './model'
import { SMALL_TALK, demoPacket, photo } from './words'

/**
 * Times in this code are counted in minutes, so DAY is 1440, and ago(90) lies 5,400,000 ms back.
 */
const HOUR = 60
const DAY = 24 * HOUR
const ago = (minutes: number) => Date.now() - minutes * 60_000

/** The demo account rules the room, owns group 20002 and has five messages and one notice unread. Group 20001 holds a thousand messages. */
export function demoCommunity(world: World) {
  const community = new Community(world)
  const { room } = community
  const random = seeded(15)
  const [me] = world.accounts
  // Without an account there is nobody to build the demo around, and the community stays empty.
  if (!me) return community

  function regular(name: string, power: number, gxqm: string, online: boolean): Person {
    // Taken from the count before the push: the first regular gets 30001 and face 0, the second
    // 30002 and face 1.
    const uid = 30_001 + community.regulars.length
    const person = { uid, name, power, gxqm, qq: '', avatar: `/files/faces/${community.regulars.length}.svg` }
    community.regulars.push(person)
    // Infinity keeps a regular online for good, and 0 is long past. Sex follows the uid: 30001
    // gives 2, 30002 gives 1.
    Object.assign(community.standing(person), {
      onlineUntil: online ? Infinity : 0,
      profile: {
        sex: 1 + (uid % 2),
        age: random.between(21, 36),
        ip_location: random.pick(['浙江', '广东', '四川', '北京', '湖北']),
        member_days: random.between(40, 900),
        like_count: random.between(20, 16_000),
        favorite_count: random.between(3, 400),
      },
    })
    return person
  }
  const tang = regular('唐小满', 4, '写代码，也写生活', true)
  const zhou = regular('老周', 5, '十年桌面开发，有问必答', true)
  const lu = regular('鹿鸣', 2, '独立开发第三年', false)
  const kai = regular('Kevin', 1, '', true)
  const xia = regular('半夏', 3, '今天也在认真发卡', true)
  const he = regular('何以解忧', 0, '', false)
  const mo = regular('墨白', 2, '少即是多', true)
  regular('阿泽', 0, '刚入行，请多关照', true)
  Object.assign(community.standing(me).profile, {
    member_days: 412,
    ip_location: '浙江',
    like_count: 1286,
    favorite_count: 73,
  })

  const say = (chat: Chat, minutes: number, from: Person, content: string, more: Partial<Message> = {}) =>
    community.say(chat, from, content, { time: ago(minutes), ...more })
  // Sets both marks to the newest message. What is said in the chat after this call is unread.
  const catchUp = (chat: Chat) =>
    Object.assign(chat.marksOf(me), { read: chat.messages.at(-1)?.id, mentionsRead: chat.messages.at(-1)?.id })

  function chatter(chat: Chat, speakers: Person[], count: number, until: number) {
    for (let left = count; left > 0; left--) {
      // Makes bursts of eight, a minute apart, with 46 minutes between them. For 60 messages until
      // 180, the first is 180 + 60 + 45 * 7 = 555 minutes old; 56 left gives 551, 55 left gives
      // 505. The age falls with each step, so the order stays right.
      const minutes = until + left + 45 * Math.floor(left / 8)
      // Every 47th message, counted from the end, is a picture: among 60 that is one, with 47
      // left.
      if (left % 47) say(chat, minutes, random.pick(speakers), SMALL_TALK[(left * 7) % SMALL_TALK.length] ?? '')
      else say(chat, minutes, random.pick(speakers), '', { image: photo(left) })
    }
  }

  // Writes the notice as published already and posts its message with the same time, the pair that
  // publishing by hand also leaves.
  function announce(chat: Chat, minutes: number, from: Person, title: string, content: string) {
    const time = writeServiceTime(ago(minutes))
    chat.notices.push({ id: community.nextId(), title, content, published_at: time, updated_at: time })
    say(chat, minutes, from, content, { notice: title })
  }

  function group(name: string, owner: Person, members: Person[]) {
    const made = community.createGroup(owner, name)
    // The first member listed gets role 1, the others 0, so the order of the list matters.
    members.forEach((member, place) => made.add(member, Number(place === 0)))
    return made
  }

  // Follows in both directions, which is what group_create asks of people to be invited.
  for (const friend of [tang, zhou, lu]) {
    community.follow(me, friend, ago(9 * DAY))
    community.follow(friend, me, ago(random.between(2 * DAY, 8 * DAY)))
  }
  community.tell(me, {
    type: 'signature',
    from: { ...me, uid: 0, name: '系统通知' },
    content: '你的个性签名已通过审核',
    time: ago(DAY),
  })
  community.follow(xia, me, ago(3 * HOUR))
  // Covers only the interactions created so far; later ones keep their own state.
  for (const interaction of community.interactions) interaction.read = true

  room.add(me, 2)
  room.add(zhou, 1)
  // Its newest message is 181 minutes old, so the announcement at 95 still follows in order.
  chatter(room, [...community.regulars, me], 60, 3 * HOUR)
  announce(room, 95, zhou, '聊天室公约', '友善交流，不发广告。\n请勿在公开场合发送卡密、密钥等敏感信息。')
  say(room, 62, lu, '', {
    image: photo('dusk'),
    reactions: new Map([
      ['heart', new Set([tang, xia, me])],
      ['awesome', new Set([kai])],
    ]),
  })
  say(room, 61, lu, '下班路上拍的，今天不加班 [emoji:relaxed]')
  say(room, 60, xia, '', { image: '/static/res/ip/emoji/p1.webp', sticker: true })
  say(room, 34, he, '发错了', { recalledBy: he })
  const question = say(room, 33, kai, '请教一下，卡密到期之后客户端多久会掉线？')
  say(room, 32, me, '下一次心跳就会掉，间隔可以在应用配置里改', {
    quote: question,
    reactions: new Map([['strong', new Set([kai, mo])]]),
  })
  // The two messages below stay unread. With two in the big group and one from tang, that makes
  // the five.
  catchUp(room)
  say(room, 4, zhou, '', { packet: demoPacket(community, '新版本上线啦', 1888, 8) })
  say(room, 3, tang, `@${me.name} 你上次说的离线验证方案能再讲讲吗 [emoji:shy]`)

  const big = group('独立开发者联盟', zhou, [tang, me, lu, kai, xia, mo])
  // The two lines after catchUp bring these 998 to a thousand. The oldest lies 120 + 998 + 45 *
  // 124 = 6698 minutes back, over four days.
  chatter(big, [...big.roles.keys()], 998, 2 * HOUR)
  catchUp(big)
  say(big, 26, mo, '有没有推荐的安装包制作工具？')
  say(big, 25, zhou, '群公告里整理过一份，可以先看看')

  const own = group('影音助手内测群', me, [lu, tang, kai])
  announce(own, 3 * DAY, me, '内测须知', '每周五发布内测版，遇到问题请附上日志和截图。')
  // Must stand between the notice of three days ago and the packet of a day and a half hour ago to
  // keep the group in order.
  community.join(own, he, ago(2 * DAY))
  say(own, DAY + 30, kai, '', { packet: demoPacket(community, '给群主加个鸡腿', 666, 1, { target: me }) })
  say(own, DAY + 20, me, '3.2 内测版已经上传，大家帮忙试试字幕同步')
  say(own, DAY, lu, '试过了，很流畅')
  catchUp(own)

  // The demo account is in neither of these two groups, which leaves it some to find and join.
  chatter(group('易语言交流', lu, [kai, he, mo]), [lu, kai, he, mo], 24, HOUR)
  chatter(group('安卓安全研究', mo, [zhou, xia]), [mo, zhou, xia], 16, 5 * HOUR)

  const withTang = community.direct(me, tang)
  say(withTang, 50, tang, '在吗？想请教一下代理分成怎么设置')
  say(withTang, 48, me, '在的，代理配置里可以按应用单独定价')
  catchUp(withTang)
  say(withTang, 12, tang, '搞定了，太感谢啦')

  const withXia = community.direct(me, xia)
  say(withXia, 3 * DAY, xia, '你好，看到你的影音助手了，做得真不错')
  say(withXia, 3 * DAY - 2, me, '谢谢，有建议随时告诉我')
  catchUp(withXia)
  return community
}
