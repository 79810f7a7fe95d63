/*
 * Makes the demo's regulars react and act without any timer: things happen only when goOn is
 * called, which visit does in a lively world. A call first gives each chat a chance of an answer,
 * then takes at most one turn, whose number decides what is done. After a long pause, missed turns
 * are not made up for.
 */
import { seeded } from '../world'
import { Group, type Chat, type Community, type Message, type Person } from './model'
import { ANSWERS, SMALL_TALK, demoPacket, photo } from './words'

const ANSWER_MS = 3000

/** What the regulars do by themselves in the demo: they answer, talk, join, give and take packets, and recall. */
export class Life {
  private readonly random = seeded(88)
  /**
   * Weak, so that remembering an answer doesn't keep a message alive once its chat has dropped it.
   */
  private readonly answered = new WeakSet<Message>()
  /**
   * Older messages get no answer, which leaves the prepared conversations as they are.
   */
  private readonly since = Date.now()
  private nextTurn = Date.now() + 12_000
  private turn = 0

  constructor(private readonly community: Community) {}

  goOn() {
    for (const chat of this.community.chats) this.answer(chat)
    if (Date.now() < this.nextTurn) return
    // Ever more rarely, so that the demo doesn't ring all day.
    this.nextTurn = Date.now() + 15_000 + 3000 * this.turn
    // The gap grows with the turn: 15 seconds after turn 0, 45 after turn 10.
    this.act(this.turn++)
  }

  private speakerIn(chat: Chat): Person | undefined {
    const { regulars, room } = this.community
    // A mute in the room silences a regular there only; groups and direct conversations ignore it.
    return this.random.pick(
      regulars.filter(person => chat.admits(person) && (chat !== room || (room.muted.get(person) ?? 0) < Date.now())),
    )
  }

  private answer(chat: Chat) {
    const { community, random } = this
    const last = chat.messages.at(-1)
    if (!last || last.system || last.recalledBy || community.regulars.includes(last.from) || this.answered.has(last))
      return
    // Too recent a message isn't noted as answered, so a later call comes back to it.
    if (last.time < this.since || Date.now() - last.time < ANSWER_MS) return
    // Noted before a speaker is sought, so a message that nobody can answer isn't tried again.
    this.answered.add(last)
    const { packet } = last
    // A packet meant for one person is left to that person; if it isn't a regular, nothing
    // happens.
    const speaker = packet?.target ?? this.speakerIn(chat)
    if (!speaker || !community.regulars.includes(speaker)) return
    const share = packet?.shares.pop()
    if (share) packet?.claims.set(speaker, share)
    if (packet) community.say(chat, speaker, '谢谢老板 [emoji:money]')
    else if (last.image) last.reactions = new Map([...(last.reactions ?? []), ['awesome', new Set([speaker])]])
    else community.say(chat, speaker, random.pick(ANSWERS), chat.kind === 'direct' ? {} : { quote: last })
  }

  private act(turn: number) {
    const { community, random } = this
    // Even turns fall in the room and odd ones in a group, so joining happens on turns 3, 7 and
    // 11, and recalls, packets, pictures and mentions appear in the room.
    const chat = turn % 2 ? random.pick(community.groups) : community.room
    const speaker = this.speakerIn(chat)
    if (!speaker) return
    const newcomer = community.regulars.find(person => !chat.admits(person))
    const last = chat.messages.at(-1)
    // A case whose conditions fail goes on to small talk at the end, as on turn 2 when the last
    // message isn't a regular's.
    if (turn % 4 === 3 && newcomer && chat instanceof Group) community.join(chat, newcomer)
    else if (turn % 10 === 2 && last && !last.packet && community.regulars.includes(last.from))
      last.recalledBy = last.from
    else if (turn % 10 === 4)
      community.say(chat, speaker, '', { packet: demoPacket(community, '出单了，沾沾喜气', 888, 5) })
    else if (turn % 10 === 6) community.say(chat, speaker, '', { image: photo(turn) })
    else if (turn % 10 === 8) community.say(chat, speaker, `@${community.people[0]?.name} 有空帮忙看看这个报错吗`)
    else community.say(chat, speaker, random.pick(SMALL_TALK))
  }
}
