/*
 * Opens pages whose record the service answers with `[]` or `null`, and checks that they show
 * usable defaults. Each case names the `act` to answer emptily, the page to open and what must
 * then be seen; the loop at the end turns every case into a test. Other requests go to the usual
 * service, so some cases can also save a change and check what was sent.
 */
import { ASSISTANT } from '../assistant/words'
import { drag } from '../community/community'
import { expect, test, type App } from '../app'

/** PHP sends a record that was never saved as an empty list, or as nothing. */
const CASES: { act: string; data: [] | null; url: string; shows: (app: App) => Promise<void> }[] = [
  {
    act: 'app_user_config_get',
    data: [],
    url: '/pages/app-user/user-config',
    shows: app => expect(app.top.getByLabel('注册赠送账号有效期')).toHaveValue('0'),
  },
  {
    act: 'ai_app_permissions_get',
    data: [],
    url: ASSISTANT,
    async shows(app) {
      await app.tap(/^小诺 /)
      await app.page.getByRole('switch', { name: 'AI 应用管理' }).click()
      // The switch is clicked without setting it first, so a sent '1' also proves that the missing
      // record counted as off.
      await expect.poll(() => app.sent('ai_app_permissions_set')).toMatchObject([{ ai_app_manage_enabled: '1' }])
    },
  },
  {
    act: 'app_email_security_notice_info',
    data: [],
    url: '/pages/settings/account-security',
    async shows(app) {
      const notices = app.top.getByRole('switch', { name: '邮箱安全通知' })
      await expect(notices).not.toBeChecked()
      await notices.click()
      await expect.poll(() => app.sent('app_email_security_notice_set')).toMatchObject([{ enabled: '1' }])
    },
  },
  {
    act: 'app_qq_bind_info',
    data: [],
    url: '/pages/mine/qq-bind',
    shows: app => expect(app.top.getByText('账号尚未填写 QQ 号码')).toBeVisible(),
  },
  {
    act: 'chat_info',
    data: [],
    url: '/pages/chat/profile',
    shows: app => expect(app.top.getByText('仅管理员可编辑公告和管理成员')).toBeVisible(),
  },
  {
    act: 'chat_presence',
    data: null,
    url: '/pages/discover/discover',
    async shows(app) {
      await expect(app.cards.first()).toBeVisible()
      await drag(app, { x: 200, y: 300 }, 0, 120)
      await app.tap(/我的状态/)
      // Here the default is on, unlike the switches above, so a missing record must not simply be
      // read as false.
      await expect(app.page.getByRole('switch', { name: '允许被推荐' })).toBeChecked()
    },
  },
]

for (const { act, data, url, shows } of CASES)
  test(`${act} without a record opens on its defaults`, async ({ app, page }) => {
    // The route has to stand before the page opens, or the first request would get the real
    // record.
    await page.route('**/app/api/index.php*', route => {
      const request = route.request()
      // `act` may travel in the form body or in the address, so the query is read when there is no
      // body.
      const sent = new URLSearchParams(request.postData() ?? new URL(request.url()).search)
      return sent.get('act') === act ? route.fulfill({ json: { code: 0, data } }) : route.fallback()
    })
    await app.openSignedIn(url)
    await shows(app)
  })
