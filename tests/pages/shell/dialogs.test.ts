/*
 * Drives the app's dialogs from the workshop, whose row 最近的回答 shows the latest answer and so
 * serves as the result to check. Each test opens a dialog by its button, answers or dismisses it
 * by touch, mouse, keys or the system's back, and then reads that row or the dialog itself. Two
 * tests also hold up or break the fetching of dialog code.
 */
import { expect, test } from '../app'

test.beforeEach(({ app }) => app.open('/pages/workshop/workshop'))

test("each question gets one answer, and the system's back says no", async ({ app, page }) => {
  const answer = app.top.locator('.row', { hasText: '最近的回答' })
  const ask = () => app.top.getByRole('button', { name: '连续确认' }).click()
  await ask()
  await page.getByRole('dialog', { name: '删除卡密' }).getByRole('button', { name: '确定' }).click()
  await page.getByRole('dialog', { name: '仍要继续？' }).getByRole('button', { name: '继续' }).click()
  await expect(answer).toContainText('已确认')

  await ask()
  // A click beside the dialog must not count as an answer: the first question still has to be
  // there for the next line to confirm it.
  await page.mouse.click(20, 400)
  await page.getByRole('dialog', { name: '删除卡密' }).getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('dialog', { name: '仍要继续？' })).toBeVisible()
  // Back answers the second question with no, which makes the whole chain 已取消 although the first
  // question was confirmed.
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(answer).toContainText('已取消')

  await app.top.getByRole('button', { name: '输入名称' }).click()
  await page.getByRole('textbox', { name: '修改名称' }).fill('小助手')
  await page.keyboard.press('Enter')
  await expect(answer).toContainText('小助手')

  await app.top.getByRole('button', { name: '选择排序' }).click()
  await page.getByRole('button', { name: '按状态排序' }).click()
  await expect(answer).toContainText('按状态排序')
})

test('the wheels of the date picker turn by keys and by scrolling', async ({ app, page }) => {
  await app.top.getByRole('button', { name: '选择日期' }).click()
  const wheel = (name: string) => page.getByRole('spinbutton', { name })
  await wheel('月').press('ArrowUp')
  await expect(wheel('日')).toHaveAttribute('aria-valuetext', '29 日')
  // A fifth of the wheel's height is one row, so this moves the year by a single step.
  await wheel('年').evaluate(wheel => wheel.scrollBy(0, -wheel.clientHeight / 5))
  await expect(wheel('年')).toHaveAttribute('aria-valuetext', '2099 年')
  // What stands in the band counts, even if the wheel has not come to rest.
  await wheel('月').evaluate(wheel => wheel.scrollBy(0, wheel.clientHeight / 5))
  await page.getByRole('button', { name: '确定' }).click()
  // February 2099 has 28 days, so the 29 seen earlier can't stay. Going on to March keeps the 28
  // and doesn't bring the 29 back.
  await expect(app.top.locator('.row', { hasText: '最近的回答' })).toContainText('2099-03-28')
})

test("a picker that can't be fetched says so, and comes with the next try", async ({ app, page }) => {
  const code = /datetime-picker-.*\.js/
  // The picker's code is a file of its own, and aborting its request plays a lost connection. The
  // question must then end as cancelled instead of staying without an answer.
  await page.route(code, route => route.abort())
  await app.top.getByRole('button', { name: '选择日期' }).click()
  await expect(page.getByRole('alert')).toContainText('加载失败，请检查网络后重试')
  await expect(app.top.locator('.row', { hasText: '最近的回答' })).toContainText('已取消')
  await page.unroute(code)
  await app.top.getByRole('button', { name: '选择日期' }).click()
  await expect(page.getByRole('dialog', { name: '选择日期' })).toBeVisible()
})

test('what is fetched for later covers nothing', async ({ app, page }) => {
  const code = /(datetime-picker|picture-preview)-.*\.js/
  // A handler that neither answers nor aborts leaves the request pending for good. Waiting for
  // that request first makes sure that the sheet is opened while the fetch is still under way.
  await page.route(code, () => {})
  await page.waitForRequest(code)
  await app.top.getByRole('button', { name: '选择排序' }).click()
  await expect(page.getByRole('dialog', { name: '排序方式' })).toBeVisible()
})

test('a dangerous operation needs the whole slide, by finger or by keys', async ({ app, page }) => {
  const answer = app.top.locator('.row', { hasText: '最近的回答' })
  const slider = page.getByRole('slider', { name: '滑动确认' })
  const open = () => app.top.getByRole('button', { name: '滑动确认' }).click()
  // Drags from 20 px inside the rail over `part` of its width, in five moves. With `interrupted`,
  // a pointercancel arrives before the button is released, as when the system takes a touch away.
  const slide = async (part: number, interrupted = false) => {
    // Hovering waits until the slider has stopped moving, so the box measured next is its resting
    // place.
    await slider.hover()
    const way = await slider.locator('.slide-rail').boundingBox()
    if (!way) throw new Error('There is no way')
    const [x, y] = [way.x + 20, way.y + 20]
    await page.mouse.move(x, y)
    await page.mouse.down()
    await page.mouse.move(x + way.width * part, y, { steps: 5 })
    if (interrupted) await slider.dispatchEvent('pointercancel', { pointerId: 1 })
    await page.mouse.up()
  }
  await open()
  // 0.88 of the way springs back to 0 and 0.92 further down confirms, so the limit lies between
  // the two. The cancelled slide covers the full way and still must not confirm.
  await slide(0.88)
  await expect(slider).toHaveAttribute('aria-valuenow', '0')
  await slide(1, true)
  await expect(slider).toHaveAttribute('aria-valuenow', '0')
  await expect(answer).toContainText('还没有')
  await slide(0.92)
  await expect(answer).toContainText('已滑动确认')

  await open()
  await page.goBack()
  await expect(answer).toContainText('已取消')
  await open()
  await slider.press('End')
  await slider.press('Enter')
  await expect(answer).toContainText('已滑动确认')
})

test('an ended sign-in leaves one way on, whatever else was open', async ({ app, page }) => {
  await app.top.getByRole('button', { name: '登录失效' }).click()
  const dialog = page.getByRole('dialog', { name: '登录已失效' })
  await expect(dialog).toContainText('登录状态已失效，请重新登录')
  // Back, Escape and a click beside the dialog are the usual ways out. None may close this one, or
  // its button would be missing for the next click.
  await page.goBack()
  await page.keyboard.press('Escape')
  await page.mouse.click(20, 400)
  await dialog.getByRole('button', { name: '重新登录' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/quick-login/quick-login')
  await expect(dialog).toBeHidden()
})
