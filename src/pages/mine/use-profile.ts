/*
 * Loads the signed-in user's profile, holds the edits to it and saves just what changed. `record`
 * mirrors the loaded data, `form` takes the typing, and `origin` is the baseline that both the
 * check and the list of changes are worked out against. A submit runs up to three requests in
 * order, for name, account and details, and stops at the first that fails. Each step that succeeds
 * updates `origin` and `record` itself, so they stay right even when a later step fails.
 */
import { reactive, ref } from 'vue'
import { readUserInfo } from '@/api/account/accounts'
import { CONFIG } from '@/api/config'
import { RANDOM_NAME_PATH } from '@/api/account/profile'
import { isRecord, readText } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { showFailure, showToast } from '@/platform/dialogs'
import { useLater } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { loadUserInfo } from '@/utils/account/account'
import { renameUser, reviewMessage } from '@/utils/account/rename'
import { isLogin, saveAccountToken } from '@/utils/account/session'
import { renewWidgetToken } from '@/utils/app/widget'
import { attempt, attemptCarefully } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { changesOf, findFault, formOf, type ProfileForm } from './profile-rules'

export const SAVING = { refused: '保存失败', network: '网络错误' }

/** The profile as it was loaded, the form that changes it, and the requests that save it. */
export function useProfile(leave: () => void) {
  const record = reactive(readUserInfo({}))
  const form = reactive(formOf(record))
  // Kept apart from `form` and not reactive: typing must not move the baseline.
  let origin = formOf(record)
  /** Only a record that was loaded can be edited, and only until it is saved. */
  const state = ref<'loading' | 'failed' | 'editing' | 'saved'>('loading')
  const { running, once } = useOnce<'load' | 'save' | 'random'>()
  const later = useLater()

  const loadCurrentInfo = () =>
    once('load', async () => {
      const first = state.value === 'loading' || state.value === 'failed'
      if (first) state.value = 'loading'
      const reply = isLogin()
        ? await attempt(queryGet('get_info', {}), { refused: '加载失败', network: '网络错误' })
        : showToast({ title: '请先登录' })
      // A failed first load shows the failed state; a failed later one leaves the state and the
      // edits as they were.
      if (!reply || !isRecord(reply.data)) return first && (state.value = 'failed')
      const loaded = readUserInfo(reply.data)
      // Later loads update only the avatar, so that typed edits stay.
      if (!first)
        return Object.assign(
          record,
          Object.fromEntries(Object.entries(loaded).filter(([field]) => field.startsWith('avatar'))),
        )
      Object.assign(record, loaded)
      // The fields are copied into `form`, so `origin` remains an object of its own.
      Object.assign(form, (origin = formOf(loaded)))
      state.value = 'editing'
    })

  const randomName = () =>
    once('random', async () => {
      const request = queryGet('rand_display_name', {}, { url: CONFIG.API_BASE + RANDOM_NAME_PATH, token: false })
      const reply = await attempt(request, { refused: '获取失败', network: '网络错误' })
      if (reply && !readText(reply.name)) showFailure(reply.msg || '获取失败')
      // Without a name in the reply, the present one is passed as the fallback and the field keeps
      // its text.
      form.name = readText(reply?.name, form.name)
    })

  // Each step resolves to its review message, an empty text when there is none, or undefined when it failed.

  async function saveName(name: string) {
    const outcome = await renameUser(name, SAVING)
    if (!outcome) return undefined
    Object.assign(record, { display_name_status: outcome.status, display_name_reason: '' })
    // A rejected name leaves the baseline alone, so the typed name still differs from it.
    if (outcome.status !== 'rejected') origin.name = name
    return outcome.review
  }

  async function saveAccount(user: string) {
    // Both are read before the request, because the user may switch accounts while it runs; the
    // new token is then filed under the account that asked for it.
    const [before, accountKey] = [storage.get('user_token'), readText(storage.get('last_login_email'))]
    const reply = await attemptCarefully(formPost, 'renameAccount', { user }, SAVING)
    if (!reply) return undefined
    const token = readText(reply.token)
    saveAccountToken(accountKey, token)
    // The active token is replaced only if it is still the one from before the request; otherwise
    // another session would be overwritten.
    if (token && before === storage.get('user_token')) {
      storage.set('user_token', token)
      void renewWidgetToken()
    }
    origin.user = user
    record.rename_cards = Math.max(0, record.rename_cards - 1)
    return ''
  }

  async function saveDetails(details: Partial<Omit<ProfileForm, 'name' | 'user'>>) {
    const reply = await attempt(formPost('update_user', { qq: record.qq.trim(), ...details }), SAVING)
    if (!reply) return undefined
    const { gxqm, ...others } = details
    Object.assign(origin, others)
    if (gxqm === undefined) return ''
    Object.assign(record, { signature_status: readText(reply.signature_status), signature_reason: '' })
    const review = reviewMessage('个性签名', record.signature_status, readText(reply.signature_msg) || reply.msg)
    // A signature with a review message isn't in force yet, so the baseline keeps the old one,
    // while the other details were taken over above.
    if (!review) origin.gxqm = gxqm
    return review
  }

  const doSubmit = () =>
    state.value === 'editing' &&
    once('save', async () => {
      const fault = findFault(form, origin, record)
      if (fault) return showToast({ title: fault })
      const { name, user, ...details } = changesOf(form, origin)
      const uid = storage.get('user_uid')
      const steps = [
        name && (() => saveName(name)),
        user && (() => saveAccount(user)),
        Object.keys(details).length > 0 && (() => saveDetails(details)),
      ]
      const reviews: string[] = []
      for (const step of steps) {
        if (!step) continue
        // The user is compared before each step, so the remaining changes can't reach an account
        // switched to meanwhile. An undefined review ends the submit with the state still
        // `editing`, which allows another try.
        const review = uid === storage.get('user_uid') ? await step() : undefined
        if (review === undefined) return
        if (review) reviews.push(review)
      }
      // A rejected name must be reported, whatever the signature's review says.
      const nameRejected = name && record.display_name_status === 'rejected'
      const rejected = nameRejected || ('gxqm' in details && record.signature_status === 'rejected')
      // The name step runs first, so its message is the first in the list. With a rejected name
      // and a signature under review, the list holds two texts and the first is shown; otherwise
      // the last one is.
      const review = nameRejected ? reviews[0] : reviews.at(-1)
      state.value = 'saved'
      showToast(
        review
          ? { title: review, icon: rejected ? 'error' : 'none', duration: 2500 }
          : { title: '保存成功', icon: 'success' },
      )
      later(review ? 2000 : 800, leave)
      void loadUserInfo({ quiet: true })
    })

  return { record, form, state, running, loadCurrentInfo, randomName, doSubmit }
}
