/*
 * Finds a receiver by UID and holds him until the sender has proved that he knows the account.
 * `confirmReceiver` and `fill` both go through `lookUp`, which alone sets `confirmedReceiver`. Any
 * change of the UID drops that receiver and the typed account, so the two never belong to
 * different UIDs.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { callApi } from '@/api/request'
import { readTransferReceiver, type TransferReceiver } from '@/api/wallet/transfers'
import { showToast } from '@/platform/dialogs'
import { mindSignIn } from '@/utils/account/mind-sign-in'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'

/** Who gets the money: looked up by his UID, then confirmed by typing his account. */
export function useReceiver() {
  const uid = ref('')
  const account = ref('')
  const confirmedReceiver = shallowRef<TransferReceiver>()
  // False while no receiver is confirmed, even for an empty account, since '' is not undefined.
  const receiverUidMatched = computed(() => account.value.trim() === confirmedReceiver.value?.username)
  const { running, once } = useOnce()

  function clearReceiver() {
    confirmedReceiver.value = undefined
    account.value = ''
  }
  // Must be synchronous: `lookUp` changes the UID and then sets the receiver. A deferred watcher
  // would run after both and wipe the receiver just found.
  watch(uid, clearReceiver, { flush: 'sync' })

  async function lookUp(network: string) {
    const receiver_uid = uid.value.trim()
    const reply = await attempt(mindSignIn(callApi('app_transfer_receiver', { receiver_uid })), {
      refused: '请求失败',
      network,
    })
    // Ignore the reply if the UID was edited meanwhile.
    if (!reply || receiver_uid !== uid.value.trim()) return undefined
    const receiver = readTransferReceiver(reply.data)
    if (!receiver.uid || !receiver.username) return void showToast({ title: '请求失败' })
    // Comes before the receiver is set, because this assignment may trigger `clearReceiver`.
    uid.value = receiver.uid
    // The watcher stays silent if the UID didn't change, so the account is emptied here as well.
    account.value = ''
    return (confirmedReceiver.value = receiver)
  }

  return reactive({
    uid,
    account,
    confirmedReceiver,
    receiverUidMatched,
    checkingReceiver: computed(() => running.size > 0),
    confirmReceiver: () =>
      once('typed', async () => {
        if (!uid.value.trim()) showToast({ title: '请输入收款人UID' })
        else if (await lookUp('网络错误')) showToast({ title: '请继续输入收款账号' })
      }),
    /** Fills in a recent receiver without typing. */
    fill: (knownUid: string, filled: () => void) =>
      once('recent', async () => {
        uid.value = knownUid
        // Needed when `knownUid` equals the present UID, as the watcher doesn't fire then.
        clearReceiver()
        const receiver = await lookUp('快速填写失败')
        if (!receiver) return
        account.value = receiver.username
        // Reached only after a successful lookup, with the account already filled in.
        filled()
        showToast({ title: '已填入收款人信息' })
      }),
  })
}
