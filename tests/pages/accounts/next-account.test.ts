/*
 * Checks that nothing of one account is left on the screen when the next one signs in on the same
 * phone. Each entry of `WAYS_OUT` leaves the first account and must end on the quick login page,
 * from where `byTap` or `byPassword` signs the second one in. From that point requests fail, so
 * whatever shows comes from the phone itself and is searched for the pattern `HIS`.
 */
import { expect, test, type App } from '../app'
import { expectRoute, expectText, fill } from './phone'

/** The first account's name, balance, keys, bindings and level. */
const HIS = /林小北|账号：demo|1286|3000|10086|10001|de\*\*\*|钻石会员/

/**
 * Has to start where the settings entry shows. It leaves the settings page underneath in the
 * history, which the two steps back in the test rely on.
 */
async function openSecurity(app: App) {
  await app.tap('设置')
  await app.tap(/^账号与安全/)
}

const WAYS_OUT: Record<string, (app: App) => Promise<unknown>> = {
  async 'a switch'(app) {
    await openSecurity(app)
    await app.tap('切换账号')
  },
  async 'a sign-out'(app) {
    await app.tap('退出登录')
    await app.choose('确定')
    await app.tap('立即登录')
  },
  async 'an ended sign-in'(app) {
    app.service.faults.set('login_sessions', { answer: 'signed out' })
    await openSecurity(app)
    await app.tap('设备管理')
    await app.choose(/登录/)
  },
}

/**
 * Uses the token kept for the second account. The check of that token needs a reply, so the
 * service may fall silent only after it.
 */
async function byTap(app: App) {
  await app.tap(/^南风工作室/)
  await app.top.getByRole('button', { name: /^南风工作室.*当前账号/ }).waitFor()
  // From now on the service says nothing: all that shows is what the phone has kept.
  app.service.faults.set('*', { answer: 'nothing' })
  await app.tap('一键登录')
}

async function byPassword(app: App) {
  await app.tap('使用其他账号登录')
  await expectRoute(app, 'pages/login/login')
  await fill(app, { 账号: 'second', 密码: 'demo1234' })
  await app.top.getByRole('checkbox', { name: '我已阅读并同意' }).click()
  // Aborts all calls of `index.php` except those whose address ends in `?act=login`:
  // `?act=get_info` fails, the sign-in passes.
  await app.page.route(/index\.php(?!\?act=login$)/, route => route.abort())
  await app.tap('登录')
}

for (const [way, leave] of Object.entries(WAYS_OUT))
  test(`after ${way} nothing of one account shows for the next`, async ({ app, page }) => {
    const { world } = app.service
    await app.openSignedIn('/pages/mine/mine', {
      login_history: [{ email: 'second@norv.test', userName: '南风工作室' }],
      'user_token_second@norv.test': world.signIn(world.accounts[1]!),
      mine_function_keys: ['logout'],
    })
    const unread = app.top.locator('.tab-unread')
    await expectText(app, '共 3000 个卡密')
    await expect(unread).toBeVisible()
    // This visit fills the security page with the first account's state, which could then be
    // carried over.
    await openSecurity(app)
    await expectText(app, '未设置二次密码，账号存在重大安全隐患')
    await page.goBack()
    await expectRoute(app, 'pages/settings/settings')
    await page.goBack()

    await leave(app)
    await expectRoute(app, 'pages/quick-login/quick-login')
    await (way === 'a sign-out' ? byPassword : byTap)(app)
    await expectRoute(app, 'pages/mine/mine')
    await expect(app.top).toContainText('南风工作室')
    await expect(app.top).not.toContainText(HIS)
    await expect(unread).toBeHidden()
    for (const [tab, route] of [
      ['发现', 'discover'],
      ['首页', 'index'],
      ['我的', 'mine'],
    ] as const) {
      await app.tap(tab)
      await expectRoute(app, `pages/${route}/${route}`)
      await expect(app.top).not.toContainText(HIS)
    }
    await openSecurity(app)
    // With no reply the page stays at checking; a finished verdict here would be the previous
    // account's.
    await expectText(app, '正在检测账号安全状态...')
    await expect(app.top).not.toContainText(HIS)
  })
