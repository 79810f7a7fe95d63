/*
 * Drives the login and registration pages through both captcha kinds: 4 is a puzzle in a dialog, 6
 * a typed code with a slider in the form. The tests read the solution from the simulated service's
 * state, through `home` and `asked`, so they first wait until the slider is enabled or a new
 * challenge has arrived. Faults delay or drop single replies, and `app.sent` shows which requests
 * really went out.
 */
import { captchas } from '../../../service/captcha'
import { expect, test, type App } from '../app'
import { asked, home, slide } from './captcha'
import { expectRoute, expectText, fill } from './phone'

/** The login page of a service that wants a captcha, with account and password filled in. */
async function openGuarded(app: App, open: 4 | 6, { login = 1 } = {}) {
  // The same object goes to the service and into the phone's storage, so the page and the service
  // agree from the start. With `login` at 0 the captcha is shown but optional.
  const captcha_config = (app.service.world.config.captcha = { open, login, reg: 1, czpass: 1 })
  // The phone knows them from an earlier start.
  await app.open('/pages/login/login', { captcha_config })
  const { top } = app
  await top.getByLabel('账号', { exact: true }).fill('demo')
  await top.getByLabel('密码', { exact: true }).fill('demo1234')
  await top.getByRole('checkbox', { name: '我已阅读并同意' }).click()
  // Locators are resolved on use, so `slider` can be handed out before the puzzle's dialog exists.
  return { slider: app.page.getByRole('slider'), signIn: top.getByRole('button', { name: '登录', exact: true }) }
}

/** An answered challenge is gone; another takes its place. */
const expectNewChallenge = (app: App) => expect.poll(() => captchas(app.service.world).asked.size).toBe(1)

test('a puzzle dropped in the wrong place brings another; solved, it signs in by itself', async ({ app, page }) => {
  const { slider, signIn } = await openGuarded(app, 4)
  await signIn.click()
  const box = page.getByRole('dialog', { name: '安全验证' })
  await expect(slider).toHaveAttribute('aria-disabled', 'false')
  // The tap has only opened the puzzle; the sign-in waits for its solution.
  expect(app.sent('login')).toHaveLength(0)

  // Hardly moved: nothing is sent.
  await slide(page, slider, 0.02)
  await expect(box).toContainText('请拖动滑块完成拼图')

  // Keeps the drop at least 0.3 away from the right place: a home of 0.7 gets 0.2, a home of 0.3
  // gets 0.9.
  await slide(page, slider, home(app) > 0.5 ? 0.2 : 0.9)
  await expect(box).toContainText('拼图位置不正确，请重试')
  // Without this wait, `home` below could still read the answered challenge.
  await expectNewChallenge(app)

  // An answer that gets lost leaves the puzzle as it is.
  app.service.faults.set('local_captcha_verify', { answer: 'nothing', times: 1 })
  await slide(page, slider, home(app))
  await expect(box).toContainText('网络错误，请重试')

  await slide(page, slider, home(app))
  await expect(page.getByRole('dialog', { name: '登录成功' })).toBeVisible()
  // The wrong, the lost and the right answer; the slide that hardly moved isn't among them.
  expect(app.sent('local_captcha_verify')).toHaveLength(3)
  expect(app.sent('login')).toMatchObject([{ user: 'demo', local_captcha_token: expect.stringMatching(/\w{32}/) }])
})

test('the puzzle is solved by keyboard too, on a picture that never arrived', async ({ app, page }) => {
  // Without `times` the fault lasts for the whole test, so the picture is missing throughout.
  app.service.faults.set('random_image', { answer: 'nothing' })
  const { slider, signIn } = await openGuarded(app, 4)
  await signIn.click()
  await expect(slider).toHaveAttribute('aria-disabled', 'false')
  await slider.focus()
  // A home of 0.47 becomes 47 hundredths: four presses of PageUp for the tens, then seven of
  // ArrowRight.
  const hundredths = Math.round(home(app) * 100)
  for (let step = 0; step < Math.floor(hundredths / 10); step++) await page.keyboard.press('PageUp')
  for (let step = 0; step < hundredths % 10; step++) await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('dialog', { name: '登录成功' })).toBeVisible()
})

test('only the newest puzzle counts, and closing the box forgets it', async ({ app, page }) => {
  const { slider, signIn } = await openGuarded(app, 4)
  // Only the first challenge is slow, so the one requested by the refresh overtakes it.
  app.service.faults.set('local_captcha_challenge', { delay: 1200, times: 1 })
  await signIn.click()
  const box = page.getByRole('dialog', { name: '安全验证' })
  await box.getByRole('button', { name: '刷新' }).click()
  await expect(slider).toHaveAttribute('aria-disabled', 'false')
  const shown = await box.locator('img').getAttribute('src')
  // Both challenges exist at the service now, the late one included.
  await expect.poll(() => captchas(app.service.world).asked.size).toBe(2)
  // Gives the late reply time to reach the page; otherwise the comparison could pass before it had
  // a chance to change the picture.
  await page.waitForTimeout(150)
  expect(await box.locator('img').getAttribute('src')).toBe(shown)

  await box.getByRole('button', { name: '关闭' }).click()
  await expect(box).toBeHidden()
  expect(app.sent('login')).toHaveLength(0)
})

test('the graphic code is typed and slid home; then the button signs in', async ({ app, page }) => {
  // Keeps the challenge loading long enough for the early taps below to meet it.
  app.service.faults.set('local_captcha_challenge', { delay: 1000, times: 1 })
  const { slider, signIn } = await openGuarded(app, 6)
  await signIn.click()
  await expect(page.getByText('请先完成图形验证')).toBeVisible()
  // `force` skips Playwright's checks, which might otherwise hold the tap back until the slider is
  // ready.
  await slider.tap({ force: true })
  await expect(page.locator('.toast').getByText('验证码加载中')).toBeVisible()
  const field = app.top.getByRole('textbox', { name: /^请输入(验证码|答案)$/ })

  // Released too early, the slider springs back to 0 and nothing is checked.
  await slide(page, slider, 0.6)
  await expect(slider).toHaveAttribute('aria-valuenow', '0')
  // A full slide with an empty field asks for the text instead of sending an answer.
  await slide(page, slider, 1)
  await expect(slider).toContainText(/请输入(验证码|答案)/)
  expect(app.sent('local_captcha_verify')).toHaveLength(0)

  await field.fill('0000')
  await slide(page, slider, 0.95)
  await expect(slider).toContainText('验证码错误')
  // The next solution may be read only after the replacement has come.
  await expectNewChallenge(app)
  await expect(field).toHaveValue('')

  // The leading space and the lower case show that neither spoils a right answer.
  await field.fill(` ${asked(app).solution.toLowerCase()}`)
  await slide(page, slider, 0.95)
  await expect(slider).toContainText('验证成功')
  const [answer] = app.sent('local_captcha_verify').slice(-1)
  // The slider was released at 0.95, yet the answer reports the full track.
  expect(answer?.move_x).toBe(answer?.track_max)

  // Unlike the puzzle, a solved graphic code doesn't sign in by itself.
  expect(app.sent('login')).toHaveLength(0)
  await signIn.click()
  await expect(page.getByRole('dialog', { name: '登录成功' })).toBeVisible()
})

test('the keyboard signs in past a captcha that is optional', async ({ app, page }) => {
  const { slider } = await openGuarded(app, 6, { login: 0 })
  await expect(slider).toBeVisible()
  await app.top.getByLabel('密码', { exact: true }).press('Enter')
  await expect(page.getByRole('dialog', { name: '登录成功' })).toBeVisible()
})

test('the service can ask for a captcha at any time, and change its kind', async ({ app, page }) => {
  const { slider, signIn } = await openGuarded(app, 4)
  const { config } = app.service.world
  await signIn.click()
  await expect(slider).toHaveAttribute('aria-disabled', 'false')

  // Changed while the puzzle is open, so the page learns of it only from the next challenge.
  config.captcha = { ...config.captcha, open: 6 }
  await page.getByRole('button', { name: '刷新' }).click()
  await expect(page.getByRole('dialog', { name: '安全验证' })).toBeHidden()
  // The puzzle's own question was of the other kind already; the form asks for another.
  await expect(slider).toHaveAttribute('aria-disabled', 'false')
  await app.top.getByRole('textbox', { name: /^请输入(验证码|答案)$/ }).fill(asked(app).solution)
  await slide(page, slider, 1)
  await expect(slider).toContainText('验证成功')

  // What was passed is worth nothing any more.
  captchas(app.service.world).passed.clear()
  config.captcha = { ...config.captcha, open: 4 }
  // Slows every challenge from here on, so the old slider could be mistaken for the new one
  // without the wait below.
  app.service.faults.set('local_captcha_challenge', { delay: 700 })
  await signIn.click()
  // The solution can be read only once the new puzzle has come.
  await expect(page.getByRole('dialog', { name: '安全验证' }).getByRole('slider')).toHaveAttribute(
    'aria-disabled',
    'false',
  )
  await slide(page, slider, home(app))
  await expect(page.getByRole('dialog', { name: '登录成功' })).toBeVisible()
})

for (const open of [4, 6])
  test(`a registration passes the captcha of kind ${open} that the service asks for`, async ({ app, page }) => {
    await app.open('/pages/register/register')
    await fill(app, { 账号: 'newcomer', 密码: 'secret', QQ: '123456789', 邮箱: 'new@norv.test' })
    await app.tap('获取')
    await expect(app.top.getByLabel('验证码')).toBeFocused()
    await fill(app, { 验证码: '123456' })
    await app.top.getByRole('checkbox').click()
    // Switched on only after the form is filled in, so the first registration goes out without a
    // token.
    app.service.world.config.captcha = { open, reg: 1 }
    await app.tap('注册')

    const slider = page.getByRole('slider')
    await expect(slider).toHaveAttribute('aria-disabled', 'false')
    // The solved puzzle sends the registration again by itself; the graphic code needs a second
    // tap.
    if (open === 4) await slide(page, slider, home(app))
    else {
      await app.top.locator('.graphic input').fill(asked(app).solution)
      await slider.scrollIntoViewIfNeeded()
      await slide(page, slider, 1)
      await expect(slider).toContainText('验证成功')
      expect(app.sent('register')).toHaveLength(1)
      await app.tap('注册')
    }
    await expectRoute(app, 'pages/mine/mine')
    await expectText(app, '共 0 个应用')
    // Holds for both kinds: one attempt without a token, then one with it.
    expect(app.sent('register').map(fields => 'local_captcha_token' in fields)).toEqual([false, true])
  })
