/*
 * Saves changes to one application by reading its current record, turning that into the form's
 * fields and laying the changes over them. `saveApp` shows the loading text around `send`, which
 * makes both requests in turn and resolves to true only if the second succeeds.
 */
import { readApp, type AppEditFields, type AppRecord } from '@/api/apps/apps'
import { readFields, readList } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { showToast, whileLoading } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { reloading } from '@/utils/request/reloading'

/**
 * Turns the record's truthy or falsy `switch` and `active` into 'y' or 'n', and an empty
 * `Trial_mode` into 'close'. The other fields pass through unchanged.
 */
export function editFieldsOf(app: AppRecord): AppEditFields {
  const {
    name,
    img,
    version,
    appgg,
    note,
    version_info,
    template,
    diy_template,
    qq,
    groupchat,
    trial_kami,
    background,
  } = app
  return {
    name,
    img,
    version,
    appgg,
    note,
    version_info,
    switchauth: app.switch ? 'y' : 'n',
    active: app.active ? 'y' : 'n',
    template,
    diy_template,
    qq,
    groupchat,
    Trial_mode: app.Trial_mode || 'close',
    trial_kami,
    background,
  }
}

const TEXTS = { refused: '保存失败', network: '网络错误' }

async function send(id: number, changes: Partial<AppEditFields>, reload: () => unknown) {
  const found = await attempt(
    queryGet('app_list', { page: 1, pagesize: 5, kw: String(id), search_type: 1, search_method: 2 }),
    TEXTS,
  )
  if (!found) return false
  // Only a row with exactly this id counts. Taking any other row that the search returns would
  // write that application's fields into this one.
  const present = readList(readFields(found.data).list, readApp).find(app => app.id === id)
  if (!present) showToast({ title: '应用不存在或已被删除' })
  return Boolean(
    present &&
    (await attempt(reloading(formPost, reload)('app_edit', { id, ...editFieldsOf(present), ...changes }), TEXTS)),
  )
}

/**
 * The service takes only whole records, so reload the other fields just before saving: a stale copy could restart an
 * application that was stopped elsewhere.
 */
export const saveApp = (...change: Parameters<typeof send>) => whileLoading(send(...change), '保存中...')
