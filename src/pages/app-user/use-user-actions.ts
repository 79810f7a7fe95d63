/*
 * Carries out actions on a single user and keeps that user's card in step with the service. Most
 * go through `doAction`, which posts the action and shows the result; `setFigure` first reads the
 * present record, because it has to send a difference. The `once` calls are keyed by UID, so work
 * on one user doesn't block another. `actionsSent` is shared by all users and tells `lookAgain`
 * whether the record it fetched may be out of date.
 */
import type { EndUserRecord, UserAction, UserActionFields, UserCheck, UserFigure } from '@/api/apps/end-users'
import { readFen, writeYuan } from '@/api/money'
import { confirmOperation, dangerQuestion, showToast } from '@/platform/dialogs'
import type { PagedList } from '@/utils/list/paged-list'
import { attempt, attemptCarefully } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'
import { post, presentRecord, succeeded } from './requests'

/** Points as they are, the balance in fen. */
export const figureOf = (user: EndUserRecord, field: UserFigure) =>
  field === 'fen' ? Math.trunc(user.fen) : (readFen(user.rmb) ?? 0)
/**
 * Turns what `figureOf` gives back into text: points as a plain number, the balance from fen into
 * yuan.
 */
export const writeFigure = (figure: number, field: UserFigure) => (field === 'fen' ? String(figure) : writeYuan(figure))

/** The actions on one user, one at a time per user. */
export function useUserActions(users: PagedList<EndUserRecord>) {
  const { running, once } = useOnce<number>()

  async function alone(user: EndUserRecord, task: () => Promise<boolean>) {
    // Stays false unless the task itself reports success, so also when `once` doesn't run it.
    let done = false
    await once(user.uid, async () => (done = await task()))
    return done
  }

  let actionsSent = 0

  /** An action without a reply may have worked. Reload the card, or the developer might give twice. */
  async function lookAgain(user: EndUserRecord) {
    const sent = actionsSent
    const present = await presentRecord(user, () => {})
    // An action sent during the fetch may be missing from the fetched record, which would then
    // undo a newer change on the card. Errors of this fetch are kept silent.
    if (present && sent === actionsSent) users.change(user, present)
  }

  async function doAction(user: EndUserRecord, action: UserAction, extra?: Pick<UserActionFields, 'value' | 'pwd'>) {
    // Counted before the request goes out, so that a `lookAgain` already running notices it.
    actionsSent++
    const send = reloading(post, () => lookAgain(user))
    return succeeded(await attempt(send('appuser_action', { uid: user.uid, appid: user.appid, action, ...extra })))
  }

  const toggleStatus = (user: EndUserRecord) =>
    once(user.uid, async () => {
      const bans = user.status === 'y'
      // The card changes only after success, unlike in `toggleCheck`, which flips it first.
      if (await doAction(user, bans ? 'deactivate' : 'activate')) users.change(user, { status: bans ? 'n' : 'y' })
    })

  const toggleCheck = (user: EndUserRecord, field: UserCheck) =>
    once(user.uid, async () => {
      const old = user[field]
      // Flips the value at once so that the control responds without waiting; the next line puts
      // the old value back if the action fails.
      const value = (user[field] = old === 'y' ? 'n' : 'y')
      if (!(await doAction(user, field, { value }))) return (user[field] = old)
      users.change(user, { [field]: value })
      showToast({ title: '保存成功', icon: 'success' })
    })

  async function deleteUser(user: EndUserRecord) {
    const { uid, appid } = user
    if (
      !(await confirmOperation(
        dangerQuestion('删除用户', `确定永久删除用户"${user.name || user.user}"？此操作不可恢复。`),
      ))
    )
      return
    // Entered only after the confirmation, so an open question doesn't hold up other actions on
    // this user.
    await once(uid, async () => {
      const request = reloading(post, users.loadList)('appuser_action', { uid, appid, action: 'delete' })
      if (succeeded(await attempt(request))) await users.loadList()
    })
  }

  /**
   * The service takes a difference to the present value. That is read last, since an earlier try may have changed it while
   * the developer was asked about that one.
   */
  const setFigure = (user: EndUserRecord, field: UserFigure, wanted: number) =>
    alone(user, async () => {
      // Works out the request anew on each call. If 80 points are wanted and the record has 100,
      // the difference is -20, so it posts `fen_sub` with 20. If they are equal, nothing is posted
      // and code 0 stands for success. If the record can't be read, code 1 carries the reason on
      // as a refusal.
      async function send(act: 'appuser_action', fields: UserActionFields) {
        let msg = ''
        const present = await presentRecord(user, trouble => (msg = trouble))
        if (!present) return { code: 1, msg }
        users.change(user, present)
        const difference = wanted - figureOf(present, field)
        const amount = writeFigure(Math.abs(difference), field)
        return difference
          ? post(act, { ...fields, action: `${field}_${difference > 0 ? 'add' : 'sub'}`, amount })
          : { code: 0, msg: '' }
      }

      // After a lost reply the card may show that it is done.
      if (figureOf(users.present(user) ?? user, field) === wanted) return true
      actionsSent++
      // `action` and `amount` are only provisional here: `send` replaces both before posting. The
      // wanted figure itself must not go out as the amount, because the service would add it.
      const fields = { uid: user.uid, appid: user.appid, action: `${field}_add`, amount: String(wanted) } as const
      const reload = () => lookAgain(user)
      if (!succeeded(await attemptCarefully(send, 'appuser_action', fields, { reload }))) return false
      // Points are stored as a number and the balance as yuan text, so each is written back in its
      // own form.
      users.change(user, field === 'fen' ? { fen: wanted } : { rmb: writeYuan(wanted) })
      return true
    })

  const resetPassword = (user: EndUserRecord, pwd: string) =>
    alone(user, () => doAction(user, 'reset_password', { pwd }))

  return { running, toggleStatus, toggleCheck, deleteUser, setFigure, resetPassword }
}

export type UserActions = ReturnType<typeof useUserActions>
