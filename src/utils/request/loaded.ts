import { reactive, ref } from 'vue'
import { readFields } from '@/api/read'
import { showFailure } from '@/platform/dialogs'

interface Reply {
  code: number
  msg: string
  data?: unknown
}

/**
 * Turns a success with empty `data` into a failure: a form would otherwise open on its defaults and save them over the
 * real record.
 */
export const needsRecord = <Answer extends Reply>(reply: Answer): Answer =>
  reply.code === 0 && !Object.keys(readFields(reply.data)).length ? { ...reply, code: 1, msg: '' } : reply

/**
 * Takes an empty `data` for an empty record: PHP sends one as `[]`. Only for records in which every field has a
 * default that may be saved.
 */
export const orEmpty = <Answer extends Reply>(reply: Answer): Answer =>
  Object.keys(reply.data ?? {}).length ? reply : { ...reply, data: {} }

/**
 * Loads a record that a page or form needs before it can show. Until `ready`, `<LoadedView>` shows a placeholder, or
 * the error with a retry, so nothing can be saved over an unread record. Only the newest load is applied.
 *
 *     const record = useLoaded(() => queryGet('app_variable_get', { id }).then(needsRecord), ({ data }) => Object.assign(form, readVariable(data)))
 */
export function useLoaded<Answer extends Reply>(
  request: () => Promise<Answer>,
  take: (reply: Answer) => unknown,
  { refused = '操作失败', network = '网络请求失败', say = showFailure } = {},
) {
  const ready = ref(false)
  const failure = ref('')
  let newest = 0

  async function load() {
    const mine = ++newest
    ready.value = false
    failure.value = ''
    const reply = await request().catch(() => undefined)
    if (mine !== newest) return
    if (reply?.code === 0) take(reply)
    else failure.value = reply ? reply.msg || refused : network
    ready.value = !failure.value
    if (failure.value) say(failure.value)
  }

  return reactive({ ready, failure, load })
}

export type Loaded = ReturnType<typeof useLoaded>
