import type { ChatWindow, WindowFields } from '../../src/api/community/chat'
import type { Received } from '../handlers'
import type { Chat, Person } from './model'
import { messageRecord } from './records'

const WINDOW_SIZE = { public: 120, direct: 120, group: 1000 }
/** A window that is being read grows by so many; what comes later is "newer". */
const GROWTH = 100
/** Stand before the first unread message. */
const LEAD = 10
/** Without a selector: enough for a preview. */
const PREVIEW = 1

/** The window that a request asks for. A read mark is noted, and answered with a preview. */
export function windowOf(chat: Chat, viewer: Person, fields: Received<WindowFields>): ChatWindow {
  const { messages } = chat
  const marks = chat.marksOf(viewer)
  if (fields.read_until_id)
    Object.assign(marks, { read: Math.max(marks.read, Number(fields.read_until_id) || 0), markedUnread: false })

  const unread = chat.unreadOf(viewer)
  const size = WINDOW_SIZE[chat.kind]
  const from = (id = Infinity) => messages.filter(message => message.id < id).length
  let start = messages.length - PREVIEW
  if (fields.latest_window) start = messages.length - size
  else if (fields.initial_position) start = Math.min(messages.length - size, from(unread[0]?.id) - LEAD)
  else if (fields.window_start_id) start = from(Number(fields.window_start_id))
  start = Math.max(0, start)

  const shown = messages.slice(start, start + size + GROWTH)
  return {
    messages: shown.map(message => messageRecord(chat, message, viewer)),
    unread_count: unread.length,
    has_newer: start + shown.length < messages.length,
    window_start_id: shown[0]?.id ?? 0,
  }
}
