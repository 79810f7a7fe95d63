/*
 * Shows and edits what the assistant remembers, with the service as the source of truth. Each
 * operation goes through `requestMemoryAction`, which returns data on success and otherwise
 * undefined, after showing any error itself; callers then simply stop. Local values change only
 * after a successful reply, apart from the list, which is also emptied when the store changes.
 */
import { reactive, ref, shallowRef, watch } from 'vue'
import { askAssistantApi, type AssistantOperations } from '@/api/assistant/assistant'
import { readMemory, type AiMemoryItem } from '@/api/assistant/assistant-control'
import type { FieldsOf } from '@/api/operations'
import { readFields, readList, readNumber } from '@/api/read'
import { confirmOperation, dangerQuestion, showFailure, showToast } from '@/platform/dialogs'
import { isLogin } from '@/utils/account/session'
import { useOnce } from '@/utils/request/once'
import { store } from '../store'

/** Returns the reply's data, or shows the error; silent without a `failure` text. */
async function requestMemoryAction<Name extends keyof AssistantOperations>(
  action: Name,
  fields: FieldsOf<Name>,
  failure = '',
) {
  // Compared after the wait: a reply to the previous account's request is dropped without a
  // message, so it can't fill the new account's list.
  const asker = store.value
  const reply = isLogin()
    ? await askAssistantApi(action, fields).catch(() => undefined)
    : { code: 1, msg: '请先登录', data: null }
  if (asker !== store.value) return undefined
  if (reply?.code === 0) return readFields(reply.data)
  // With a reply its own `msg` is shown, or a general text if that is empty; `failure` itself
  // appears only when no reply came.
  if (failure) showFailure(reply ? reply.msg || '操作失败' : failure)
}

/** What the assistant remembers from one conversation to the next. */
export function useMemory() {
  const memoryEnabled = ref(true)
  const memoryReviewRequired = ref(true)
  const memories = shallowRef<AiMemoryItem[]>([])
  /** The last load failed: an empty list then doesn't mean that there are none. */
  const failed = ref(false)
  const { busy: memoryLoading, once } = useOnce()
  watch(store, () => (memories.value = []))

  // Loading and both switches pass the same key to `once`, so they share one slot and one
  // `memoryLoading`.
  const load = ({ quiet = false } = {}) =>
    once('memory', async () => {
      const data = await requestMemoryAction('ai_chat/memory_list', {}, quiet ? '' : '加载记忆失败')
      failed.value = !data
      // A failed load leaves the switches and the list as they were.
      if (!data) return
      memoryEnabled.value = readNumber(data.enabled) === 1
      memoryReviewRequired.value = readNumber(data.review_required) === 1
      memories.value = readList(data.memories, readMemory)
    })

  const toggleMemoryEnabled = (on: boolean) =>
    once('memory', async () => {
      const data = await requestMemoryAction('ai_chat/memory_toggle', { enabled: Number(on) }, '设置失败')
      if (!data) return
      // Taken from the reply and not from `on`, so the switch and the toast show what the service
      // reports. After a failure the old value stays.
      memoryEnabled.value = readNumber(data.enabled) === 1
      showToast({ title: memoryEnabled.value ? '记忆已开启' : '记忆已关闭' })
    })

  const toggleMemoryReview = (on: boolean) =>
    once('memory', async () => {
      // As with the other switch, the boolean is sent as 1 or 0, and only a 1 in the reply counts
      // as on.
      const data = await requestMemoryAction(
        'ai_chat/memory_review_toggle',
        { review_required: Number(on) },
        '设置失败',
      )
      if (!data) return
      memoryReviewRequired.value = readNumber(data.review_required) === 1
      showToast({ title: memoryReviewRequired.value ? '保存前将请求确认' : '记忆将自动保存' })
    })

  async function deleteMemory({ id, title }: AiMemoryItem) {
    // An item without an id can't be named to the service, so it returns before the user is asked.
    if (
      !id ||
      !(await confirmOperation(
        dangerQuestion('删除这条记忆？', `${title || '未命名记忆'}\n删除后，AI 将不再在后续对话中使用它。`),
      ))
    )
      return
    if (!(await requestMemoryAction('ai_chat/memory_delete', { memory_id: id }, '删除失败'))) return
    // Reached only once the service has confirmed. A new array is assigned because a `shallowRef`
    // doesn't notice changes made inside the old one.
    memories.value = memories.value.filter(memory => memory.id !== id)
    showToast({ title: '已删除', icon: 'success' })
  }

  return reactive({
    memoryEnabled,
    memoryReviewRequired,
    memoryLoading,
    memories,
    failed,
    load,
    toggleMemoryEnabled,
    toggleMemoryReview,
    deleteMemory,
  })
}

export type Memory = ReturnType<typeof useMemory>
