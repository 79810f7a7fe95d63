import { computed, reactive, shallowRef, watch } from 'vue'
import { keyState, restingState, type CardKeyRecord } from '@/api/keys/card-keys'
import type { ApiReply } from '@/api/operations'
import { wentUnanswered } from '@/api/request'
import type { FieldEdit } from '@/components/form/field-editor.vue'
import { showToast, type ToastIcon } from '@/platform/dialogs'
import { needsFlip } from '@/utils/list/flip'
import type { PagedList } from '@/utils/list/paged-list'
import { attempt, type AttemptTexts } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { typedCount } from '@/utils/text/typed-number'

/** A page's default options for its requests; each request can override them. */
export interface RequestManner extends AttemptTexts {
  icon?: ToastIcon
  /** Reload the list afterwards, because the service decides the key's new state. */
  reloads?: boolean
}

export interface KeyRequest<Value = void> extends RequestManner {
  ask?: (key: CardKeyRecord) => Promise<boolean>
  send: (key: CardKeyRecord, value: Value) => Promise<ApiReply>
  /** Shown on success, instead of the service's message. */
  done?: string
  /** The request names no state: the service flips the ban. */
  flips?: boolean
}

type EditedRequest<Value> = KeyRequest<Value> & { editor?: Partial<Omit<FieldEdit, 'save' | 'value'>> }

/** The operations that a page allows on one key, and their requests. A card offers only these. */
export interface KeyRequests {
  toggle: KeyRequest
  unbind: KeyRequest
  kick?: KeyRequest
  pause?: KeyRequest<0 | 1>
  note: EditedRequest<string>
  user_nickname?: EditedRequest<string>
  bind_mac?: EditedRequest<string>
  uns?: EditedRequest<number> & { least: number; tooFew: string }
  private?: KeyRequest<string> & { tidy?: (texts: string[]) => string[] }
  /** The page sends it from an `EndTimeSheet` of its own. */
  endtime?: true
}

const EDITORS = {
  note: { title: '修改备注', placeholder: '请输入备注内容', maxlength: 500, textarea: true },
  user_nickname: { title: '修改使用者昵称', placeholder: '请输入使用者昵称', maxlength: 50 },
  bind_mac: { title: '修改绑定设备码', placeholder: '留空即清除绑定', maxlength: 100 },
  uns: { title: '修改允许绑定设备数', placeholder: '请输入设备数', inputType: 'number' },
} as const

/** What can be edited on a card. */
export type KeyField = keyof typeof EDITORS | 'private' | 'endtime'

/** The operations on a key's card. The card shows the new value at once. */
export function useKeyOperations(
  keys: PagedList<CardKeyRecord>,
  edit: (edit: FieldEdit) => void,
  requests: KeyRequests,
  manner: RequestManner = {},
) {
  const { running, once } = useOnce<number>()
  /** The key whose sheet is open, and the page that it is on. */
  const inSheet = shallowRef<{ key: CardKeyRecord; field: KeyField; page: number }>()
  const sheetKey = (field: KeyField) => computed(() => (inSheet.value?.field === field ? inSheet.value.key : undefined))

  // The expiry sheet shows the key's present time. It closes when its page is reloaded without the key.
  watch(
    () => keys.list,
    () => {
      const sheet = inSheet.value
      if (sheet?.field !== 'endtime') return
      const key = keys.present(sheet.key)
      if (key) inSheet.value = { ...sheet, key, page: keys.page }
      else if (keys.page === sheet.page) inSheet.value = undefined
    },
  )

  async function carryOut<Value>(
    request: KeyRequest<Value> | undefined,
    key: CardKeyRecord,
    value: Value,
    change: Partial<CardKeyRecord>,
  ) {
    if (!request) return false
    const { ask, send, done, icon, reloads, flips, ...texts } = { ...manner, ...request }
    if (ask && !(await ask(key))) return false
    if (flips && !(await needsFlip(keys, key, ({ status }) => status === 'banned'))) return false
    const sent = send(key, value)
    const reply = await attempt(sent, texts)
    if (reply) {
      showToast({ title: done ?? reply.msg, icon })
      keys.change(key, change)
      if (reloads) void keys.loadList()
    } else if (await wentUnanswered(sent)) void keys.loadList()
    return reply !== undefined
  }

  async function saveUns(key: CardKeyRecord, text: string) {
    const uns = typedCount(text)
    if (uns !== undefined && uns >= (requests.uns?.least ?? 0)) return carryOut(requests.uns, key, uns, { uns })
    showToast({ title: requests.uns?.tooFew })
    return false
  }

  function editField(key: CardKeyRecord, field: KeyField) {
    if (field === 'private' || field === 'endtime') {
      inSheet.value = { key, field, page: keys.page }
      return
    }
    const editor = { ...EDITORS[field], ...requests[field]?.editor }
    if (field === 'uns')
      edit({ ...editor, value: String(Math.max(key.uns, requests.uns?.least ?? 0)), save: text => saveUns(key, text) })
    else edit({ ...editor, value: key[field], save: text => carryOut(requests[field], key, text, { [field]: text }) })
  }

  return reactive({
    running,
    editField,
    offers: (name: keyof KeyRequests) => name in requests,
    editedEndTime: sheetKey('endtime'),
    editedPrivate: sheetKey('private'),
    closeSheet: () => (inSheet.value = undefined),
    toggleStatus: (key: CardKeyRecord) =>
      once(key.id, () =>
        carryOut(requests.toggle, key, undefined, key.status === 'banned' ? restingState(key) : keyState('banned')),
      ),
    unbindDevice: (key: CardKeyRecord) => once(key.id, () => carryOut(requests.unbind, key, undefined, { mac: '' })),
    kickOnline: (key: CardKeyRecord) => once(key.id, () => carryOut(requests.kick, key, undefined, { mac: '' })),
    togglePause(key: CardKeyRecord) {
      const action = key.pause_status === 1 ? 0 : 1
      return once(key.id, () => carryOut(requests.pause, key, action, { pause_status: action }))
    },
    savePrivate(key: CardKeyRecord, texts: string[]) {
      const json = JSON.stringify(requests.private?.tidy?.(texts) ?? texts)
      return carryOut(requests.private, key, json, { private: json })
    },
  })
}

export type KeyOperations = ReturnType<typeof useKeyOperations>
