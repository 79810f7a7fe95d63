/*
 * Runs the chat of the active conversation: a question is put in the list, sent, and its answer is
 * added or becomes a new version of an old one, after which the answer's actions are applied. One
 * request runs at a time, held in `activeRequestFlow`, from which `loading` follows. Before each
 * send a repeat risk is stored for the question, and the outcome clears, restores or raises it.
 * Stopping, leaving the page or a change of store aborts the flow, and each step after a wait
 * checks for that.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { MAX_ANSWER_VERSIONS, type AiMessage } from '@/api/assistant/conversations'
import { showFailure, showToast } from '@/platform/dialogs'
import { onUnload, usePage } from '@/platform/pages'
import { handleForcedLogout } from '@/utils/account/forced-logout'
import { isLogin } from '@/utils/account/session'
import { applyAiClientActions, hasAutoExecuted, offerSignIn, type ActionHost } from '../actions/apply'
import { store } from '../store'
import { GUEST } from '../store/kept'
import { createRequestId, formatTime, makeMessage } from '../store/records'
import { confirmRepeat, repeatRiskOf, setRepeatRisk, type RepeatRisk } from './repeats'
import { askForAnswer, askToStop, historyUpTo } from './request'
import type { Info } from './use-info'

/** A pending answer and its actions. Once it is stopped, anything that arrives is ignored. */
interface AiRequestFlow {
  /**
   * The question's own request id. It is kept with the answer too, and `stopGenerating` names the
   * request to the service by it.
   */
  requestId: string
  regeneratingAnswerId?: string
  life: AbortController
}

interface ChatHost extends ActionHost {
  cancelAppActionConfirm: () => void
  /** The service is known to run no operation without a review card. */
  reviewsEverything: () => boolean
  scrollToBottom: () => void
  /** Called just before an answer is drawn. */
  revealAnswer: (id: string) => void
}

/**
 * The message with the id is included: at index 2 the slice ends at 3. An unknown id gives -1 + 1
 * = 0, which `|| undefined` turns into the whole list.
 */
const upTo = (messages: AiMessage[], id: string) =>
  messages.slice(0, messages.findIndex(message => message.id === id) + 1 || undefined)

function withVersion({ answerVersions: before }: AiMessage, content: string, requestId: string) {
  // Once the limit is reached, the oldest version falls out. The new one is last either way, so
  // `length - 1` is the version to show.
  const answerVersions = [...before, content].slice(-MAX_ANSWER_VERSIONS)
  return { content, requestId, answerVersions, activeAnswerVersion: answerVersions.length - 1, time: formatTime() }
}

/** Asking and answering in the active conversation. Messages are found by their ids: a merge may move them at any time. */
export function useChat(info: Info, host: ChatHost) {
  const page = usePage()
  const inputText = ref('')
  const followupQuote = ref('')
  const activeRequestFlow = shallowRef<AiRequestFlow>()
  const loading = computed(() => activeRequestFlow.value !== undefined)
  const regeneratingAnswerId = computed(() => activeRequestFlow.value?.regeneratingAnswerId)
  const conversationId = computed(() => store.value.local.active.value?.id ?? '')
  const messages = computed(() => store.value.local.active.value?.messages ?? [])
  const find = (id: string) => messages.value.find(message => message.id === id)

  async function answerQuestion(
    question: AiMessage,
    { requestId, regeneratingAnswerId, life: { signal } }: AiRequestFlow,
  ) {
    // Taken before the wait, so the answer goes to the conversation that asked, even if another is
    // active by then.
    const [{ local, titles }, id] = [store.value, conversationId.value]
    // Read before the mark below replaces it, so that a refused or signed-out request can put it
    // back.
    const earlierRisk = repeatRiskOf(question.id)
    const executedBefore = earlierRisk === 'executed'
    // Marked before it is sent: stopping, leaving the page or closing the app doesn't call the request back.
    if (!executedBefore) setRepeatRisk(question.id, 'unanswered')
    const outcome = await askForAnswer(requestId, historyUpTo(messages.value, question), signal)
    // After a stop the mark made before sending stays, and a retry asks the user first.
    if (signal.aborted) return
    // A failure that wasn't refused fits neither branch: its mark is left in place, because the
    // operation may have run. Once 'executed', a question stays so, even when a later answer runs
    // nothing.
    if ('content' in outcome)
      setRepeatRisk(question.id, executedBefore || hasAutoExecuted(outcome.actions) ? 'executed' : undefined)
    else if ('signedOut' in outcome || outcome.refused) setRepeatRisk(question.id, earlierRisk)

    if ('signedOut' in outcome) return handleForcedLogout(outcome.signedOut)
    if ('failure' in outcome) {
      // A failed regeneration doesn't mark the question, since its earlier answer still stands. A
      // failed question would also be left out of later histories.
      if (!regeneratingAnswerId) local.changeMessage(id, question.id, () => ({ failed: true }))
      return showFailure(regeneratingAnswerId && outcome.vague ? '重新生成失败，原回答已保留' : outcome.failure, 2600)
    }

    const answer = makeMessage('assistant', outcome.content, requestId)
    host.revealAnswer(regeneratingAnswerId ?? answer.id)
    if (regeneratingAnswerId)
      local.changeMessage(id, regeneratingAnswerId, old => withVersion(old, outcome.content, requestId))
    else local.changeMessages(id, earlier => [...earlier, answer])
    if (!regeneratingAnswerId && info.titleGenerationEnabled) void titles.generateConversationTitle(id)

    const { applied, failed, reviewedOperations } = await applyAiClientActions(outcome.actions, host, signal)
    // Stored before the check for a stop, so the mark is kept even if the flow was cancelled while
    // the actions were being applied.
    if (reviewedOperations) setRepeatRisk(question.id, 'executed')
    if (signal.aborted) return
    if (failed) showFailure('部分操作未完成', 2600)
    else if (applied) showToast({ title: applied > 1 ? '操作已完成' : '操作已生效' })
  }

  /** Sends a question that stands in the list; with an answer's id the reply becomes a new version of that. */
  async function requestReply(question: AiMessage, regeneratingAnswerId?: string) {
    const flow = { requestId: question.requestId, regeneratingAnswerId, life: new AbortController() }
    activeRequestFlow.value = flow
    host.scrollToBottom()
    try {
      await answerQuestion(question, flow)
    } finally {
      // A stop empties the ref at once, and a new request may have taken it before this one
      // settles. Without the comparison the old flow would end `loading` for the new one.
      if (activeRequestFlow.value === flow) activeRequestFlow.value = undefined
    }
  }

  /** Sends a question once more, and drops what follows the message `last`. */
  function askAgain(old: AiMessage, { last = '', answerId }: { last?: string; answerId?: string } = {}) {
    // The id stays, because the repeat risk is stored under it; only the request id is new for
    // this attempt.
    const question = { ...old, failed: false, requestId: createRequestId() }
    store.value.local.changeMessages(conversationId.value, all =>
      upTo(all, last).map(message => (message.id === question.id ? question : message)),
    )
    // Sent after the list is changed, since `historyUpTo` reads it. The answer being regenerated
    // stays in the list but isn't sent, as the history ends at the question.
    void requestReply(question, answerId)
  }

  function isTooLong(text: string) {
    const tooLong = text.length > info.userMessageLimit
    if (tooLong) showToast({ title: `提问不能超过 ${info.userMessageLimit} 个字符` })
    return tooLong
  }

  function isReady() {
    const { value: ready } = store.value.sync.ready
    if (!ready) showToast({ title: '正在同步对话记录' })
    return ready && !loading.value
  }

  /** Asks the user first when sending could run an operation a second time. */
  async function maySend(risk: RepeatRisk | undefined) {
    // The dialog may outlast the account, the page or the idle state, so all three are checked
    // again once it is answered.
    const asker = store.value
    if (risk && !host.reviewsEverything() && !(await confirmRepeat(risk))) return false
    return asker === store.value && !page.gone && isReady()
  }

  function ask(text: string, quote = '') {
    const question = makeMessage('user', text, createRequestId(), quote)
    store.value.local.changeMessages(conversationId.value, earlier => [...earlier, question])
    void requestReply(question)
  }

  /** Tells whether it was sent. */
  async function sendQuestion(text: string) {
    if (!isReady() || !text || isTooLong(text)) return false
    if (!isLogin()) {
      void offerSignIn('登录后即可使用 AI 助手。')
      return false
    }
    // Typing an unanswered question anew is a retry too.
    const same = messages.value.filter(({ role, content }) => role === 'user' && content === text).at(-1)
    // Only 'unanswered' is passed on. The same words typed again after an 'executed' answer count
    // as a new question, whereas retrying, editing and regenerating ask for both risks.
    if (!(await maySend(same && repeatRiskOf(same.id) === 'unanswered' ? 'unanswered' : undefined))) return false
    ask(text, followupQuote.value)
    followupQuote.value = ''
    return true
  }

  async function sendMessage() {
    // Text that wasn't sent stays in the input, so the user can shorten it or try again.
    if (await sendQuestion(inputText.value.trim())) inputText.value = ''
  }

  async function useSuggestion(text: string) {
    // A suggestion that couldn't be sent is offered in the input, but doesn't replace typed text.
    // During a running request it is dropped.
    if (!loading.value && !(await sendQuestion(text)) && !inputText.value.trim()) inputText.value = text
  }

  async function retryMessage(question: AiMessage) {
    if (isReady() && (await maySend(repeatRiskOf(question.id)))) askAgain(question)
  }

  /** Tells whether it was sent. */
  async function saveEditedMessage(id: string, text: string) {
    const content = text.trim()
    if (!content || !isReady() || isTooLong(content) || !(await maySend(repeatRiskOf(id)))) return false
    const old = find(id)
    // Another phone has deleted the message meanwhile: send the text as a new question.
    if (old) askAgain({ ...old, content, time: formatTime() }, { last: id })
    else ask(content)
    return true
  }

  function questionOf(answerId: string) {
    // Takes the nearest user message above the answer. `find` has to come first: for an unknown id
    // `upTo` returns the whole list, and the last question in it would be taken for the right one.
    const question =
      find(answerId) &&
      upTo(messages.value, answerId)
        .filter(({ role }) => role === 'user')
        .at(-1)
    if (!question) showToast({ title: '未找到对应问题' })
    return question
  }

  async function performRegenerate(answerId: string) {
    const question = isReady() && questionOf(answerId)
    // The answer is also `last`: messages after it are dropped, while it stays to receive the new
    // version.
    if (question && (await maySend(repeatRiskOf(question.id)))) askAgain(question, { last: answerId, answerId })
  }

  function switchAnswerVersion(id: string, step: 1 | -1) {
    store.value.local.changeMessage(
      conversationId.value,
      id,
      ({ answerVersions, activeAnswerVersion: shown, content }) => {
        // Adding the length keeps a step back from 0 positive: with three versions, (0 - 1 + 3) %
        // 3 is 2, and a step on from 2 gives 0.
        const activeAnswerVersion = (shown + step + answerVersions.length) % answerVersions.length
        return { activeAnswerVersion, content: answerVersions[activeAnswerVersion] ?? content }
      },
    )
  }

  function cancelActiveAiFlow() {
    activeRequestFlow.value?.life.abort()
    // Cleared here so that `loading` ends at once, without waiting for the aborted request to
    // settle.
    activeRequestFlow.value = undefined
    host.cancelAppActionConfirm()
  }

  async function stopGenerating() {
    // Read first, because cancelling empties the flow. The local stop doesn't wait for the
    // service, whose reply only decides the text of the toast.
    const requestId = activeRequestFlow.value?.requestId
    if (!requestId) return
    cancelActiveAiFlow()
    showToast({ title: await askToStop(requestId), duration: 3000 })
  }

  onUnload(cancelActiveAiFlow)
  // Runs synchronously with the change of store, so the old flow is aborted before later code can
  // work with the new store.
  watch(
    store,
    (_now, before) => {
      cancelActiveAiFlow()
      followupQuote.value = ''
      // A guest who had to sign in first keeps the typed question.
      if (before.owner !== GUEST) inputText.value = ''
    },
    { flush: 'sync' },
  )

  return reactive({
    inputText,
    followupQuote,
    loading,
    regeneratingAnswerId,
    conversationId,
    messages,
    ask,
    sendMessage,
    useSuggestion,
    retryMessage,
    saveEditedMessage,
    questionOf,
    performRegenerate,
    switchAnswerVersion,
    stopGenerating,
  })
}

export type Chat = ReturnType<typeof useChat>
