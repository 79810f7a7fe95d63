import { ref, shallowRef, watch } from 'vue'
import type { ChatMessage } from '@/api/community/chat'
import { wentUnanswered } from '@/api/request'
import { readServiceTime } from '@/api/time'
import { showToast } from '@/platform/dialogs'
import { emit } from '@/platform/events'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { useExpiry } from '../expiry'
import type { Session } from './session'
import type { ChatWindowModel } from './use-chat-window'

export type Draft = ReturnType<typeof useDraft>

export const MAX_LENGTH = 500
/** How far the phone's clock may be ahead of the service's. */
const CLOCK_SLACK_MS = 120_000
export const greetingSuggestions = ['你好，很高兴认识你', '嗨，在忙什么呢？', '来聊聊天吧'] as const

/** The text after an edit: deleting into a trailing mention removes all of it. */
export function afterEdit(before: string, after: string) {
  const mention = /@[^\s@]+$/.exec(before)
  return mention && after.length < before.length && before.startsWith(after) ? after.slice(0, mention.index) : after
}

/** The message that is being written, and its sending. */
export function useDraft(
  session: Session,
  { messages, state, initialPositioned, loadMessages }: ChatWindowModel,
  focusComposer: () => void,
) {
  const { mindExpiry } = useExpiry()
  const { busy: sending, once } = useOnce()
  const content = ref('')
  const quoteMessage = shallowRef<ChatMessage>()
  let editRecallId = 0
  /** An input method is spelling a word, which any change to the field would break. */
  const composing = ref(false)
  /** The text last sent, while it is still unchanged at the start of the field. */
  let standing = ''
  /** That text was delivered, and is removed once the composition ends. */
  let cutDue = false
  watch(content, text => (standing = text.startsWith(standing) ? standing : ''), { flush: 'sync' })

  function cutSentWords() {
    if (!cutDue) return
    cutDue = composing.value = false
    const { length } = standing
    standing = ''
    content.value = content.value.slice(length)
  }

  function type(text: string, isComposing = false) {
    content.value = text
    composing.value = isComposing
    if (!isComposing) cutSentWords()
  }

  function replace(text: string) {
    standing = ''
    type(text)
  }

  /** Applies the length limit to inserted text; the field itself limits only typing. */
  function write(text: string) {
    if (text.length > MAX_LENGTH) showToast({ title: `最多输入 ${MAX_LENGTH} 个字` })
    else type(text)
  }

  function addMention(name: string) {
    write(`${content.value}${/\S$/.test(content.value) ? ' ' : ''}@${name} `)
  }

  function startQuote(message: ChatMessage) {
    quoteMessage.value = message
    if (session.isPublicChat && !message.mine && message.user && !content.value.includes(`@${message.user} `))
      addMention(message.user)
    focusComposer()
  }

  function editRecalledMessage({ id, edit_content }: ChatMessage) {
    replace(edit_content)
    quoteMessage.value = undefined
    editRecallId = id
    showToast({ title: '已恢复到输入框' })
  }

  const snapshot = () => ({
    text: content.value,
    quote: quoteMessage.value,
    editRecallId,
    afterId: messages.value.at(-1)?.id ?? 0,
    // Without the newest window, only the time tells a new message from an old one with the same text.
    since: initialPositioned.value && !state.value.has_newer ? 0 : Date.now() - CLOCK_SLACK_MS,
  })
  type Sent = ReturnType<typeof snapshot>

  /** Messages sent since the window last grew. */
  let delivered: Sent[] = []

  function isShown({ text, afterId, since }: Sent) {
    const words = text.trim()
    const shown = messages.value.filter(
      ({ id, mine, content, date }) =>
        mine && id > afterId && content === words && (readServiceTime(date) ?? 0) >= since,
    )
    return shown.length > delivered.filter(other => other.afterId === afterId && other.text.trim() === words).length
  }

  /** Removes the sent text from the composer; what was typed or quoted meanwhile stays. */
  function clear(sent: Sent) {
    cutDue = standing !== ''
    // Some keyboards still compose the last word that was sent: that one need not be spared.
    if (!composing.value || content.value === standing) cutSentWords()
    if (quoteMessage.value === sent.quote) quoteMessage.value = undefined
    if (editRecallId === sent.editRecallId) editRecallId = 0
    emit('chatConversationChanged')
  }

  /** A message that got no reply; the next window shows whether it was delivered. */
  let doubtful: Sent | undefined
  function settleDoubt() {
    const sent = doubtful
    if (!sent || !isShown(sent)) return
    doubtful = undefined
    clear(sent)
    showToast({ title: '消息已发送', icon: 'success' })
  }
  watch(messages, settleDoubt, { flush: 'sync' })

  const sendMessage = () =>
    once('send', async () => {
      cutSentWords()
      const sent = snapshot()
      if (!sent.text.trim()) return
      if (doubtful?.text.trim() === sent.text.trim()) standing = sent.text
      // Don't resend the same text until the newest window has shown that it wasn't delivered.
      if (doubtful && standing && (!(await loadMessages(false, true)) || !doubtful)) return
      doubtful = undefined
      standing = content.value.startsWith(sent.text) ? sent.text : ''

      const request = mindExpiry(
        session.sendText({
          content: sent.text.trim(),
          quote_id: sent.quote?.id ?? 0,
          edit_recall_id: sent.editRecallId,
        }),
      )
      if (await attempt(request, { refused: '发送失败', network: '网络错误' })) {
        delivered = [...delivered.filter(({ afterId }) => afterId === sent.afterId), sent]
        clear(sent)
        void loadMessages(false, true)
      } else if (await wentUnanswered(request)) {
        doubtful = sent
        settleDoubt()
        await loadMessages(true, true)
      }
    })

  function sendGreeting(text: string) {
    if (sending.value) return
    replace(text)
    void sendMessage()
  }

  function useDirectGreeting() {
    replace(greetingSuggestions[0])
    focusComposer()
  }

  return {
    content,
    composing,
    quoteMessage,
    sending,
    once,
    type,
    write,
    addMention,
    startQuote,
    editRecalledMessage,
    sendMessage,
    sendGreeting,
    useDirectGreeting,
  }
}
