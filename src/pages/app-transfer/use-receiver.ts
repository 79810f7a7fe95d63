/*
 * Holds the receiver part of the transfer form and checks it against the service. Typing a UID
 * discards the confirmed receiver and the account name; `lookUp` then fetches the receiver, and
 * `matched` becomes true once the typed account equals the fetched username. `confirmReceiver`
 * leaves that typing to the user, while `fillFrom` does it for a recent transfer.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { readAppReceiver, type AppTransferReceiver, type RecentAppTransfer } from '@/api/apps/app-transfers'
import { callApiOrNull } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'
import { apiError } from './api-error'

/** The receiver: looked up by UID, then confirmed by typing the account name. `onChange` is called on every edit. */
export function useReceiver(onChange: () => void) {
  const uid = ref('')
  const confirmed = shallowRef<AppTransferReceiver>()
  const account = ref('')
  const matched = computed(() => confirmed.value !== undefined && account.value.trim() === confirmed.value.username)

  /** The current lookup; a reply that arrives after the UID has changed is ignored. */
  const awaited = shallowRef<Promise<unknown>>()
  // With no lookup awaited, a reply that comes after the page has gone shows neither an error nor
  // a message.
  onUnload(() => (awaited.value = undefined))

  function typeUid(text: string) {
    uid.value = text
    // Clearing `awaited` is what makes a running lookup outdated, and it also ends `checking`.
    confirmed.value = awaited.value = undefined
    typeAccount('')
  }

  function typeAccount(text: string) {
    account.value = text
    onChange()
  }

  async function lookUp(refused: string, network: string) {
    // The promise itself serves as the lookup's identity: after the wait, `awaited` still holds it
    // only if nothing has replaced or cleared it.
    const request = (awaited.value = callApiOrNull('app_application_transfer_receiver', {
      receiver_uid: uid.value.trim(),
    }))
    const reply = await request
    if (awaited.value !== request) return undefined
    awaited.value = undefined
    const found = readAppReceiver(reply?.data)
    if (reply?.code !== 0 || !found.username) {
      // Without a reply the network text is shown. With a code other than 0 the service's message
      // comes first; a code of 0 without a username gets the `refused` text.
      apiError(reply ? (reply.code !== 0 && reply.msg) || refused : network)
      return undefined
    }
    // Shows the UID as the service returned it. This has to precede the assignment below, because
    // `typeUid` clears `confirmed`.
    typeUid(String(found.uid))
    return (confirmed.value = found)
  }

  async function confirmReceiver() {
    if (awaited.value) return
    if (!uid.value.trim()) return apiError('请输入接收方UID')
    if (await lookUp('确认失败', '网络错误')) showToast({ title: '请继续输入接收方账号' })
  }

  /** Tells whether the form is filled. */
  async function fillFrom({ receiver_uid }: RecentAppTransfer) {
    typeUid(String(receiver_uid))
    const found = await lookUp('快速填写失败', '快速填写失败')
    if (!found) return false
    // Fills in the very name that `matched` compares with, so the user needn't type it.
    typeAccount(found.username)
    showToast({ title: '已填入上次转让信息' })
    return true
  }

  return reactive({
    uid,
    confirmed,
    account,
    matched,
    checking: computed(() => awaited.value !== undefined),
    typeUid,
    typeAccount,
    confirmReceiver,
    fillFrom,
  })
}

export type Receiver = ReturnType<typeof useReceiver>
