/*
 * Lets a developer change his names, contact data, password, signature, avatar and frame. What
 * others see (display name, signature, avatar) goes through submitForReview, which writes it to
 * the account at once, holds it back or rejects it; the rest is written directly. The answers
 * therefore tell the review's outcome, not merely that the request was accepted.
 */
import type { ProfileOperations } from '../../src/api/account/profile'
import { checkFreeEmail, checkNewPassword, checkQq } from '../accounts/registration'
import { endSessions } from '../security/sessions'
import { ok, refuse, type Area } from '../handlers'
import { framesOf, wardrobeOf, wornFrame } from './frames'
import { avatarFiles } from './pictures'
import { profileOf, submitForReview } from './reviews'

const MOODS = ['晚风', '山海', '星野', '青柠', '拾光', '云边']
const FIGURES = ['旅人', '工坊', '造物', '码农', '小鹿', '信使']

export const profile: Area<ProfileOperations> = world => ({
  // Changes the display name, while renameAccount below changes the one used to sign in.
  renameUser({ user }, { account }) {
    if (!/^[\u4E00-\u9FA5\w.-]{2,20}$/.test(user)) refuse('用户名为2-20位中文、字母、数字或 _-.')
    if (world.accounts.some(other => other !== account && other.name === user)) refuse('该用户名已被使用')
    const { status, reason } = submitForReview(world, account, 'name', user)
    const msg = { '': '修改成功', pending: '用户名已提交，待审核通过后生效', rejected: `用户名未通过审核：${reason}` }[
      status
    ]
    // While the new name is pending or rejected, account.name is still the old one, and that is
    // what the app gets.
    return ok(null, msg, { name: account.name, status })
  },

  renameAccount({ user }, { account, token }) {
    const own = profileOf(world, account)
    if (!/^[a-z\d]{1,20}$/i.test(user)) refuse('账号只能为英文或数字')
    // The account itself isn't left out, so "renaming" to the present name is refused too.
    if (world.accounts.some(other => other.user === user)) refuse('该账号已被使用')
    if (own.rename_cards < 1) refuse('改名卡不足，无法修改账号')
    // The card is spent only after all the refusals above, so a failed attempt costs nothing.
    own.rename_cards--
    account.user = user
    world.sessions.delete(token)
    // The session that asked was just deleted, so the app has to go on with this new token.
    return ok(null, '账号修改成功', { token: world.signIn(account) })
  },

  update_user({ qq, email, pwd, gxqm, sex, birthday }, { account }) {
    // The checks run while this object is being built, before anything is assigned: if the
    // password is refused, QQ and email stay unchanged as well. A field that is undefined is left
    // out and keeps its value.
    Object.assign(account, {
      qq: qq === '0' ? '' : checkQq(qq),
      ...(email !== undefined && { email: email && checkFreeEmail(world, email, account) }),
      ...(pwd !== undefined && { pass: checkNewPassword(pwd) }),
    })
    // Only a new password ends sessions; other changes don't.
    if (pwd !== undefined) endSessions(world, account)
    const own = profileOf(world, account)
    own.sex = Number(sex ?? own.sex)
    own.birthday = birthday ?? own.birthday
    // Without a signature in the request there is no review, and the answer carries no signature
    // status.
    if (gxqm === undefined) return ok(null, '保存成功', {})
    const { status, reason } = submitForReview(world, account, 'gxqm', gxqm)
    const signature_msg = {
      '': '',
      pending: '个性签名已提交，待审核通过后生效',
      rejected: `个性签名未通过审核：${reason}`,
    }[status]
    return ok(null, '保存成功', { signature_status: status, signature_msg })
  },

  chat_avatar_upload(_fields, { account, file }) {
    if (!file || !/^image\/(png|jpeg|webp|gif)$/.test(file.type)) return refuse('只支持 JPG、PNG、WEBP 或 GIF 图片')
    if (file.size > 2048 * 1024) refuse('图片不能超过 2048KB')
    // push returns the new length, so one less is the place in the list: the first picture gets
    // /files/avatars/0. The file is stored at once, but the account points to it only when the
    // review has passed.
    submitForReview(world, account, 'avatar', `/files/avatars/${avatarFiles(world).push(file) - 1}`)
    return ok(null, '头像已提交，审核通过后生效')
  },

  chat_avatar_reset(_fields, { account }) {
    // A new submission replaces the avatar's earlier review, so a picture still waiting is dropped
    // and can't appear later.
    submitForReview(world, account, 'avatar', '')
    return ok(null, '已恢复默认头像')
  },

  // Only proposes a name; the account doesn't change until renameUser is called with it.
  rand_display_name: () =>
    ok(null, '', { name: world.random.pick(MOODS) + world.random.pick(FIGURES) + world.random.between(10, 99) }),

  app_avatar_frame_list: (_fields, { account }) => ok({ list: framesOf(world, account), ...wornFrame(world, account) }),

  app_avatar_frame_wear({ code }, { account }) {
    // An expired frame counts as not owned. An empty code skips the test and takes the frame off.
    if (code && !framesOf(world, account).some(frame => frame.code === code && frame.owned)) refuse('未拥有该头像框')
    wardrobeOf(world, account).worn = code
    return ok(wornFrame(world, account), code ? '佩戴成功' : '已取消佩戴')
  },
})
