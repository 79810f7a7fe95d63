import { reactive, ref } from 'vue'
import type { ApiReply, FieldsOf, OperationName } from '@/api/operations'
import { isRecord } from '@/api/read'
import { formPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { signedInOrTold } from '@/utils/account/ensure-login'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'
import { useAppList } from '../context'

type Send<Name extends OperationName> = () => Promise<ApiReply<Name>>

/** Loads a record, or shows the error. An empty one, `{}` or `[]`, counts only with `mayBeEmpty`. */
export async function loadRecord<Name extends OperationName>(
  send: Send<Name>,
  { loading = '加载中...', refused = '加载失败', mayBeEmpty = false } = {},
) {
  const reply = signedInOrTold() && (await attempt(send(), { loading, refused, network: '网络错误' }))
  if (!reply) return undefined
  const data: unknown = reply.data
  if (isRecord(data) && Object.keys(data).length) return data
  if (mayBeEmpty && data && typeof data === 'object' && !Object.keys(data).length) return {}
  showToast({ title: refused })
}

export const saveRecord = async <Name extends OperationName>(
  act: Name,
  fields: FieldsOf<Name>,
  reload: () => unknown,
  network = '网络错误',
) =>
  signedInOrTold() &&
  (await attempt(reloading(formPost, reload)(act, fields), { loading: '保存中...', refused: '保存失败', network })) !==
    undefined

/** A sheet's state. One that loads a record opens only once it has arrived, so that defaults can't be saved over it. */
export function useSheet<Name extends OperationName>(
  load?: Send<Name>,
  fill?: (data: Record<string, unknown>) => unknown,
  { mayBeEmpty = false } = {},
) {
  const { apps } = useAppList()
  const open = ref(!load)
  const { busy, once } = useOnce()

  if (load)
    void loadRecord(load, { mayBeEmpty }).then(data => {
      if (data) fill?.(data)
      open.value = data !== undefined
    })

  /** If `task` succeeds, the sheet closes and the list reloads; otherwise the input stays. */
  const submit = (task: () => Promise<unknown>, { done = '保存成功', page }: { done?: string; page?: number } = {}) =>
    once('save', async () => {
      if (!(await task())) return
      showToast({ title: done, icon: 'success' })
      open.value = false
      void apps.loadList(page)
    })

  const save = <Saved extends OperationName>(act: Saved, fields: FieldsOf<Saved>, network?: string) =>
    submit(() => saveRecord(act, fields, apps.loadList, network))

  return reactive({ open, busy, submit, save, close: () => (open.value = false) })
}

export type Sheet = ReturnType<typeof useSheet>
