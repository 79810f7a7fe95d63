import type { ChatKind } from '../../src/api/community/chat'
import type { ChatNotice, CommunityProfile, GroupSearchMode, PresenceState } from '../../src/api/community/community'
import type { Fen } from '../../src/api/money'
import { refuse } from '../handlers'
import { neighbours } from '../wallet/people'
import type { Account, World } from '../world'

/** A developer's account, or one of the regulars, who can't sign in. */
export type Person = Pick<Account, 'uid' | 'name' | 'qq' | 'avatar' | 'power' | 'gxqm'>

export interface Packet {
  no: string
  lucky: boolean
  blessing: string
  /** The only one who may claim it. */
  target?: Person
  /** What is still in it. */
  shares: Fen[]
  claims: Map<Person, Fen>
}

export interface Message {
  /** Rising across all chats. */
  id: number
  from: Person
  time: number
  content: string
  quote?: Message
  image?: string
  sticker?: boolean
  /** An announcement's title; `content` is its text. */
  notice?: string
  packet?: Packet
  /** A line of the service, such as who joined. */
  system?: boolean
  recalledBy?: Person
  /** What was recalled has been sent again. */
  rewritten?: boolean
  reactions?: Map<string, Set<Person>>
}

/** Where one person stands in one chat. The numbers are ids of messages. */
export interface Marks {
  read: number
  mentionsRead: number
  hidden: number
  pinned: boolean
  markedUnread: boolean
}

export class Chat {
  messages: Message[] = []
  notices: ChatNotice[] = []
  /** The members of a group and the two of a direct chat; of the room only those with a role. 2 owns or rules it, 1 administers it. */
  readonly roles = new Map<Person, number>()
  private readonly marks = new Map<Person, Marks>()

  constructor(readonly kind: ChatKind) {}

  roleOf = (person: Person) => this.roles.get(person) ?? 0
  admits = (person: Person) => this.kind === 'public' || this.roles.has(person)

  /** Who looks in for the first time has missed nothing. */
  marksOf(person: Person) {
    const newest = this.messages.at(-1)?.id ?? 0
    const marks = this.marks.get(person) ?? {
      read: newest,
      mentionsRead: newest,
      hidden: 0,
      pinned: false,
      markedUnread: false,
    }
    this.marks.set(person, marks)
    return marks
  }

  add(person: Person, role = 0) {
    this.roles.set(person, role)
    this.marksOf(person)
  }

  unreadOf(person: Person) {
    const { read } = this.marksOf(person)
    return this.messages.filter(
      ({ id, from, system, recalledBy }) => id > read && from !== person && !system && !recalledBy,
    )
  }
}

export class Room extends Chat {
  /** Until when, in milliseconds. */
  readonly muted = new Map<Person, number>()
  /** Seconds that somebody must wait between two messages. */
  readonly intervals = new Map<Person, number>()
  /** The same for all but administrators; `all_mute_until` in Unix seconds. */
  readonly control = { interval_seconds: 0, all_mute_until: 0 }
}

export class Group extends Chat {
  recommend_enabled = 1
  search_mode: GroupSearchMode = 2

  constructor(
    readonly id: number,
    public name: string,
  ) {
    super('group')
  }
}

export interface Interaction {
  id: number
  type: string
  to: Person
  from: Person
  time: number
  content: string
  read: boolean
}

/** What the community knows of a person beyond his account. */
export interface Standing {
  presence: PresenceState
  /** Until when he counts as online. */
  onlineUntil: number
  follows: Set<Person>
  profile: Partial<CommunityProfile>
}

export const EVERYBODY = '全体成员'

export class Community {
  readonly regulars: Person[] = []
  readonly room = new Room('public')
  readonly groups: Group[] = []
  readonly directs: Chat[] = []
  readonly interactions: Interaction[] = []
  private readonly standings = new Map<Person, Standing>()
  private lastId = 0

  constructor(private readonly world: World) {}

  get people(): Person[] {
    return [...this.world.accounts, ...this.regulars]
  }

  get chats() {
    return [this.room, ...this.groups, ...this.directs]
  }

  nextId = () => ++this.lastId
  person = (uid: unknown): Person =>
    [...this.people, ...neighbours(this.world)].find(person => person.uid === Number(uid)) ?? refuse('用户不存在')
  group = (id: unknown) => this.groups.find(group => group.id === Number(id)) ?? refuse('群聊不存在或已解散')

  /** A group, for its members only. */
  groupOf(member: Person, id: unknown) {
    const group = this.group(id)
    return group.admits(member) ? group : refuse('你还不是该群成员')
  }

  direct(one: Person, other: Person) {
    if (one === other) refuse('不能和自己私聊')
    const known = this.directs.find(chat => chat.admits(one) && chat.admits(other))
    if (known) return known
    const chat = new Chat('direct')
    for (const person of [one, other]) chat.add(person)
    this.directs.push(chat)
    return chat
  }

  standing(person: Person) {
    const standing = this.standings.get(person) ?? {
      presence: { mood: '开心', status: 'online', status_text: '', recommend_enabled: 1 },
      onlineUntil: 0,
      follows: new Set(),
      profile: {},
    }
    this.standings.set(person, standing)
    return standing
  }

  isOnline(person: Person) {
    const { onlineUntil, presence } = this.standing(person)
    return onlineUntil > Date.now() && presence.status !== 'hidden'
  }

  follows = (one: Person, other: Person) => this.standing(one).follows.has(other)

  follow(one: Person, other: Person, time = Date.now()) {
    this.standing(one).follows.add(other)
    this.tell(other, { type: 'follow', from: one, time })
  }

  tell(to: Person, what: Pick<Interaction, 'type' | 'from'> & Partial<Interaction>) {
    this.interactions.push({ id: this.nextId(), to, time: Date.now(), content: '', read: false, ...what })
  }

  say(chat: Chat, from: Person, content: string, more: Partial<Message> = {}) {
    const message: Message = { id: this.nextId(), from, time: Date.now(), content, ...more }
    chat.messages.push(message)
    if (chat === this.room && content.includes('@')) {
      for (const person of this.people)
        if (mentions(message, person)) this.tell(person, { type: 'mention', from, content, time: message.time })
    }
    return message
  }

  createGroup(owner: Person, name: string) {
    const group = new Group(20_001 + this.groups.length, name)
    group.add(owner, 2)
    this.groups.push(group)
    return group
  }

  join(group: Group, person: Person, time = Date.now()) {
    if (group.admits(person)) return
    group.add(person)
    this.say(group, person, `${person.name} 加入了群聊`, { system: true, time })
  }
}

export const mentions = ({ from, content, recalledBy }: Message, person: Person) =>
  from !== person && !recalledBy && (content.includes(`@${person.name}`) || content.includes(`@${EVERYBODY}`))
