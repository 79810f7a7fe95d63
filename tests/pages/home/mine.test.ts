/*
 * Drives the profile page, its editor and its code scanner in a browser, against a service whose
 * state the tests can read and change. A test opens a page signed in, optionally with stored
 * values, acts through labels the user sees, then checks the screen, the stored values or the
 * requests sent. Faults stay in force for the requests that follow, so they are set just before
 * the step they are meant to hit. Saving runs on after a tap, which is why stored values are
 * polled after a drag.
 */
import sharp from 'sharp'
import { renderSVG } from 'uqr'
import { qrCodes } from '../../../service/accounts'
import { expect, test } from '../app'
import { isAt, middleOf, pickFile, stored, touch } from './hand'

/**
 * Turns a text into a PNG of its QR code, since the album and the camera picture both need pixels
 * rather than SVG. The border of 4 modules is the quiet zone that readers need to find the code.
 */
const codeOf = (text: string) =>
  sharp(Buffer.from(renderSVG(text, { border: 4 })))
    .png()
    .toBuffer()

test('the account stands there at once, also when the service is away', async ({ app, page }) => {
  await app.openSignedIn('/pages/mine/mine')
  // This wait lets the first answer arrive before the service is cut off. Without it the reload
  // might have nothing kept from an earlier visit to show.
  await expect(app.top).toContainText('共 3000 个卡密')
  app.service.faults.set('*', { answer: 'error page' })
  await page.reload()
  await app.tap(/账户余额/)
  // The total must agree with its two parts: 286.50 + 1000.00 = 1286.50.
  await expect(page.getByRole('dialog')).toContainText(/合计 ¥ 1286\.50.*¥ 286\.50.*¥ 1000\.00/)
})

test('cards are dragged by a finger, removed, added and restyled, and stay so', async ({ app, page }) => {
  await app.openSignedIn('/pages/mine/mine', { mine_function_keys: ['wallet', 'kami', 'app', 'shop'] })
  await expect(app.top).toContainText('钻石会员')
  const card = (name: string) => app.top.getByRole('button', { name, exact: true })
  // The first long touch only switches to editing, which 完成 reveals. A second touch is needed to
  // pick the card up.
  const first = await touch(card('我的钱包'))
  await expect(card('完成')).toBeVisible()
  await first.lift()

  const second = await touch(card('我的钱包'))
  await expect(page.locator('.is-floating')).toBeVisible()
  await second.moveTo(await middleOf(card('小卖铺')))
  await second.lift()
  // Dropped on the last card, wallet goes behind it: wallet, kami, app, shop becomes kami, app,
  // shop, wallet. The key admin-gifts was not in the seeded list and is added at the end.
  await expect.poll(() => stored(app, 'mine_function_keys')).toEqual(['kami', 'app', 'shop', 'wallet', 'admin-gifts'])

  await app.tap('移除我的礼品')
  await app.tap('小卖铺的样式')
  await page.getByRole('radio', { name: /横向/ }).click()
  await app.choose('完成')
  await app.tap('添加功能')
  await app.choose('开心农场')
  await app.choose('完成')
  await page.reload()
  // Read after a reload, so removal, addition and order must all come from what was saved.
  await expect(app.top.locator('[data-key]')).toHaveText(['卡密管理', '应用管理', '小卖铺', '我的钱包', '开心农场'])
  await expect(app.top.locator('[data-key=shop]')).toHaveAttribute('data-size', 'wide')
  await app.tap('卡密管理')
  await isAt(app, 'pages/kami/kami')
})

test('among cards of two widths a card lands where it is dropped, and the order shown is saved', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/mine/mine')
  await expect(app.top).toContainText('钻石会员')
  await app.tap('长按编辑')
  const card = (key: string) => app.top.locator(`[data-key=${key}]`)
  // Reads the keys as the eye does, by row and then from left to right, because the order in the
  // DOM need not be the order on screen. The sort reorders just the array handed over, not the
  // cards themselves.
  const shown = () =>
    app.top.locator('[data-key]').evaluateAll((cards: HTMLElement[]) =>
      cards
        .sort((one, other) => one.offsetTop - other.offsetTop || one.offsetLeft - other.offsetLeft)
        .map(({ dataset }) => dataset.key)
        .join(' '),
    )

  // The rounds build on one another: each starts from the order the previous one left. In the
  // third, wallet wanders over two cards and returns to its own place, so nothing changes. In the
  // last, setting is dropped on recharge yet ends behind record too, so the outcome depends on
  // where cards fit, not simply on the target's index.
  for (const [key, way, order] of [
    ['wallet', ['sponsor'], 'sponsor wallet invite admin-gifts transfer setting recharge record'],
    ['transfer', ['sponsor'], 'transfer sponsor invite wallet admin-gifts setting recharge record'],
    ['wallet', ['invite', 'record', 'wallet'], 'transfer sponsor invite wallet admin-gifts setting recharge record'],
    ['invite', ['sponsor'], 'invite transfer sponsor wallet admin-gifts setting recharge record'],
    ['setting', ['recharge'], 'invite transfer sponsor wallet admin-gifts recharge record setting'],
  ] as const) {
    // Cards still sliding from the round before would be measured at a passing position.
    await expect(app.top.locator('.fn-move')).toHaveCount(0)
    const finger = await touch(card(key))
    await expect(page.locator('.is-floating')).toBeVisible()
    // All points are measured before the finger first moves, because the cards make way under it
    // and later measurements would differ.
    for (const point of await Promise.all(way.map(other => middleOf(card(other))))) await finger.moveTo(point)
    await finger.lift()
    await expect.poll(shown).toBe(order)
    await expect.poll(() => stored(app, 'mine_function_keys')).toEqual(order.split(' '))
  }
})

test('a rejected name keeps the dialog open, a good one shows; signing out keeps the way back in', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/mine/mine', { mine_function_keys: ['rename', 'logout'], user_qq: '10001' })
  await app.tap('自助改名')
  // The first name is the current one with blanks around it, so it has to be trimmed before the
  // comparison. The dialog is opened once for all three rounds; a rejection that closed it would
  // make the next fill fail.
  for (const [name, answer] of [
    [' 林小北 ', '新用户名不能与当前相同'],
    ['官方小北', '用户名未通过审核'],
    ['北北', '修改成功'],
  ] as const) {
    await page.getByLabel('新用户名').fill(name)
    await app.choose('免费修改')
    await expect(page.getByText(answer)).toBeVisible()
  }
  await expect(app.top.getByRole('heading', { name: '北北' })).toBeVisible()
  await app.tap('退出登录')
  await app.choose('确定')
  await expect(app.top).toContainText('登录后解锁完整个人中心')
  // Signing out clears the cached profile but leaves user_qq and a token in storage. A stored
  // token is therefore no proof of being signed in, and the scan below must still ask for it.
  expect(await Promise.all(['mine_user_cache', 'user_qq', 'user_token'].map(key => stored(app, key)))).toEqual([
    null,
    '10001',
    expect.any(String),
  ])
  await app.tap('扫一扫')
  await expect(page.getByRole('dialog', { name: '还未登录' })).toBeVisible()
})

test('an owned frame is worn, another one leads to the shop', async ({ app, page }) => {
  await app.openSignedIn('/pages/mine/mine')
  await app.tap('选择头像框')
  // Starts watching before the click and is awaited after it, so a toast that shows briefly can't
  // be missed. While either element is absent the check yields undefined and is tried again.
  const toastBelowFrame = page.waitForFunction(() => {
    const [frame, toast] = ['.frames-head .framed-frame', '.toast'].map(selector =>
      document.querySelector(selector)?.getBoundingClientRect(),
    )
    return frame && toast && toast.top >= frame.bottom
  })
  await page.getByRole('radio', { name: /金色桂冠/ }).click()
  await toastBelowFrame
  await expect(app.top.locator('.mine-face .framed-frame')).toHaveAttribute('src', /laurel/)
  await page.getByRole('radio', { name: /不使用/ }).click()
  await expect(page.getByText('无框')).toBeVisible()
  await page.getByRole('radio', { name: /橘猫/ }).click()
  await app.choose('去购买')
  await isAt(app, 'pages/shop/shop')
  // Taking the frame off is sent as an empty code. The frame that isn't owned causes no request at
  // all.
  expect(app.sent('app_avatar_frame_wear')).toMatchObject([{ code: 'laurel' }, { code: '' }])
})

test('without a camera a code is read from the album', async ({ app, page }) => {
  const token = 'ab'.repeat(16)
  // Registered in lower case and without an end, so the code can't expire while the other scans
  // run.
  qrCodes(app.service.world).shown.set(token, { state: 'waiting', expires: Infinity })
  const scan = async (text: string) => {
    await app.tap('扫一扫')
    // A message left by an earlier scan would make the locator ambiguous, and strict matching
    // would then fail; `last()` settles on one.
    await expect(page.getByText('无法使用相机').last()).toBeVisible()
    await pickFile(app, () => app.choose('从相册选择'), await codeOf(text))
  }
  await app.openSignedIn('/pages/mine/mine')
  await scan('https://norv.test')
  await expect(page.getByText('不是有效的登录二维码')).toBeVisible()
  app.service.faults.set('group_join', { answer: 'nothing' })
  await scan('NORVGROUP://12')
  await expect(page.getByText('网络错误，请重试')).toBeVisible()
  // The token is shown in upper case here, yet the request must carry the lower-case form under
  // which the service knows it.
  await scan(`norvappqrlogin://${token.toUpperCase()}`)
  await isAt(app, 'pages/login/qr-confirm')
  expect(app.sent('app_qr_scan')).toEqual([{ token, login_token: await stored(app, 'user_token') }])
})

test('the camera reads a card and is switched off again', async ({ app, page }) => {
  await app.openSignedIn('/pages/mine/mine')
  // Replaces the camera by the stream of a canvas. The handle keeps both, so later steps can draw
  // into the same picture and look at the same stream.
  const camera = await page.evaluateHandle(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 400 })
    const sight = { canvas, stream: canvas.captureStream() }
    navigator.mediaDevices.getUserMedia = async () => sight.stream
    return sight
  })
  await app.tap('扫一扫')
  await expect(page.getByText('将二维码放入框内')).toBeVisible()
  await camera.evaluate(
    ({ canvas }, picture) => {
      const code = Object.assign(new Image(), { src: `data:image/png;base64,${picture}` })
      // The image loads asynchronously, and drawing it before then has no effect. Repeating the
      // drawing covers that and keeps new frames coming into the stream.
      setInterval(() => canvas.getContext('2d')?.drawImage(code, 0, 0, 400, 400), 50)
    },
    (await codeOf('norvuser://10087')).toString('base64'),
  )
  await isAt(app, 'pages/chat/user')
  // A stream turns inactive once all its tracks have ended, so leaving the page must stop them
  // explicitly.
  expect(await camera.evaluate(({ stream }) => stream.active)).toBe(false)
})

test('a save that fails halfway sends only the rest again, with the new sign-in', async ({ app, page }) => {
  await app.openSignedIn('/pages/mine/edit-profile')
  const before = await stored(app, 'user_token')
  await page.getByLabel('用户名').fill('北北')
  // This account name is taken, so the first save stops after the rename has already gone through.
  await page.getByLabel('账号').fill('second')
  await page.getByRole('radio', { name: '♀ 女' }).click()
  await app.tap('保存资料')
  await expect(page.getByText('该账号已被使用')).toBeVisible()
  await page.getByLabel('账号').fill('beibei')
  await app.tap('保存资料')
  await isAt(app, 'pages/mine/mine')
  await expect(app.top).toContainText('账号：beibei')
  const token = await stored(app, 'user_token')
  expect(token).not.toBe(before)
  // The token is stored twice, the second time under a key of the account. Both must change, or
  // the copy would keep the replaced token.
  expect(await stored(app, 'user_token_demo@norv.test')).toBe(token)
  // One rename in two saves shows that the finished part isn't repeated. The remaining fields go
  // out once, after the account change, because they carry the token which that change produced.
  expect([app.sent('renameUser').length, app.sent('update_user')]).toEqual([1, [{ token, qq: '10001', sex: '2' }]])
})

test('the editor waits for its record, keeps what is typed over a new avatar, and tells of a rejection', async ({
  app,
  page,
}) => {
  // Fails the first request for the record. Until one has arrived, saving stays disabled, so an
  // empty form can't overwrite the real profile.
  app.service.faults.set('get_info', { answer: 'nothing', times: 1 })
  await app.openSignedIn('/pages/mine/edit-profile')
  await expect(app.top.getByRole('button', { name: '保存资料' })).toBeDisabled()
  await app.tap('重新加载')
  await app.tap('随机')
  await expect(page.getByLabel('用户名')).toHaveValue(/\d\d$/)
  // Serves twice: it must survive the avatar upload below, and it is a text the service rejects
  // when it is finally saved.
  await page.getByLabel('个性签名').fill('官方客服')
  await app.tap('更换头像')
  await app.choose('上传自定义头像')
  await pickFile(app, () => app.choose('从相册选择'), await codeOf('me'))
  await expect(app.top).toContainText('新头像审核中')
  await expect(page.getByLabel('个性签名')).toHaveValue('官方客服')
  await app.tap('保存资料')
  await expect(page.getByText('个性签名未通过审核：不能冒充官方身份')).toBeVisible()
})
