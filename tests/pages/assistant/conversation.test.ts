/*
 * Plays whole conversations with the assistant: asking, failing, stopping, editing, quoting,
 * regenerating, sharing and merging with the cloud. Each test opens the page through the shared
 * helpers, sets faults on the service to delay or break a certain request, and then looks at the
 * cards, the requests sent and the snapshot the service keeps. Leaving for about:blank and coming
 * back starts the app anew, so what is seen afterwards comes from storage or the cloud. Faults
 * have to be set before the step that sends the request they are meant for.
 */
import { connect, expect, spell, test } from '../app'
import { drum } from '../finger'
import { ask, ASSISTANT, composer, desk, dialog, openAssistant, openConversation, press, said } from './words'

test('a handed question is answered from its beginning, named, saved, and found again without a network', async ({
  app,
  page,
}) => {
  // The low screen makes question and answer too tall to fit together, so the two viewport checks
  // below can tell the start of the answer from its end.
  await page.setViewportSize({ width: 390, height: 640 })
  await app.openSignedIn(ASSISTANT, { ai_pending_question: '如何安全地接入验证接口？' })
  await expect(app.top.getByRole('region', { name: 'lua 代码' })).toContainText('os.time()')
  await expect(app.cards.first()).not.toBeInViewport({ ratio: 1 })
  await expect(app.top.getByText('安全接入的关键是')).toBeInViewport()
  expect(JSON.parse(app.sent('ai_chat/')[0]?.messages ?? '')).toEqual([
    { role: 'user', content: '如何安全地接入验证接口？', quote: '' },
  ])
  await expect.poll(() => desk(app).snapshot?.conversations[0]?.title).toBe('验证接口接入建议')

  // With every request unanswered, the two cards can only come from what the browser has stored.
  app.service.faults.set('*', { answer: 'nothing' })
  // A change of the hash alone would not load the document again, so the way leads over an empty
  // page.
  await page.goto('about:blank')
  await page.goto(`/#${ASSISTANT}`)
  await said(app, '离线')
  await expect(app.cards).toHaveCount(2)
  // Still one request: the handed question was not asked again at the second start.
  expect(app.sent('ai_chat/')).toHaveLength(1)
})

test('a hasty finger on the send button does not stop the answer', async ({ app, page }) => {
  await openAssistant(app)
  // The delay keeps the answer pending while the finger drums. A tap that counted as a stop would
  // leave the question alone, one card instead of two.
  app.service.faults.set('ai_chat/', { delay: 2000, times: 1 })
  await composer(app).fill('我的余额是多少？')
  await drum(page, app.top.getByRole('button', { name: '发送' }))
  await expect(app.cards).toHaveCount(2)
})

test('a question fails, is sent again, stopped, and edited', async ({ app, page }) => {
  await openAssistant(app)
  app.service.faults.set('ai_chat/', { answer: 'nothing', times: 1 })
  await ask(app, '我的余额是多少？')
  await said(app, '网络连接失败，请检查网络后重试')
  await expect
    .poll(async () => {
      // Both boxes are measured together, and again until they fit. With a button at y 500 and 40
      // high, the toast has to start at 540 or lower; a box that is still missing counts as not
      // yet.
      const [toast, button] = await Promise.all(
        [page.locator('.toast'), app.top.getByRole('button', { name: '重新发送' })].map(one => one.boundingBox()),
      )
      return toast && button && toast.y >= button.y + button.height
    })
    .toBe(true)
  // Long enough that the drag and the stop surely come before the answer.
  app.service.faults.set('ai_chat/', { delay: 20_000, times: 1 })
  await app.tap('重新发送')
  await expect(composer(app)).toBeDisabled()
  // A drag of the thinking bubble leaves the tab alone.
  await app.top.getByRole('status', { name: '正在思考' }).evaluate(target => {
    // One finger goes 200 pixels to the right at the same height, without leaving the bubble's
    // event path.
    for (const [type, clientX] of [
      ['touchstart', 40],
      ['touchend', 240],
    ] as const) {
      const touches = [new Touch({ identifier: 1, target, clientX, clientY: 200 })]
      target.dispatchEvent(new TouchEvent(type, { touches, changedTouches: touches, bubbles: true }))
    }
  })
  await app.tap('停止回答')
  await said(app, /服务端已收到停止请求/)
  await expect(app.cards).toHaveCount(1)

  await app.tap('编辑')
  await dialog(app, '编辑消息').getByRole('textbox').fill('我有哪些应用？')
  // Going back with changed text asks first, and the text has to survive that question, as it is
  // what gets sent next.
  await page.goBack()
  await app.choose('继续编辑')
  await app.choose('保存并重新发送')
  await expect(app.top.locator('.ai-data-card').first()).toContainText('影音助手 Pro')
  await expect(app.cards).toHaveCount(2)
  // The failed question, its repetition and the edited one each need an id of their own; a reused
  // id would make the set smaller than 3.
  expect(new Set(app.sent('ai_chat/').map(({ request_id }) => request_id)).size).toBe(3)
})

test('an answer is quoted by a drag, made anew in versions, and deleted with its question', async ({ app }) => {
  await openAssistant(app)
  await ask(app, '我的余额是多少？')
  await composer(app).fill('还没写完')
  // In one go: on a busy machine a slow drag would become a long press.
  await app.cards.nth(1).evaluate(row => {
    // The finger moves 50 pixels to the left, which is enough to quote; the draft typed before has
    // to stay in the composer.
    for (const [type, clientX] of [
      ['pointerdown', 250],
      ['pointermove', 200],
      ['pointerup', 200],
    ] as const)
      row.dispatchEvent(
        new PointerEvent(type, { clientX, clientY: 200, isPrimary: true, buttons: 1, pointerType: 'touch' }),
      )
  })
  await said(app, '正在引用追问')
  await expect(composer(app)).toHaveValue('还没写完')
  await ask(app, '那账户呢')
  await expect(app.cards).toHaveCount(4)
  // Index 2 is the follow-up: 0 is the first question and 1 its answer, from which the quote is
  // taken.
  expect(JSON.parse(app.sent('ai_chat/')[1]?.messages ?? '')[2].quote).toContain('可提现余额')

  await app.top.getByRole('button', { name: '重新回答' }).first().click()
  // Of four cards the first answer is regenerated, so the second question and its answer, 4 - 2,
  // would go.
  await said(app, '将删除后续 2 条内容')
  await app.choose('确认重新生成')
  await expect(app.cards.last()).toContainText('2/2')
  // From 2/2 the next version is the first again. That one is on show when the regeneration below
  // fails, hence the 1/2 expected afterwards.
  await app.tap('下一个版本')
  await expect(app.cards.last()).not.toContainText('我又核对了一遍')
  // Without a number of times the fault stays for all further questions.
  app.service.faults.set('ai_chat/', { answer: 'error page' })
  await app.tap('重新回答')
  await said(app, '重新生成失败，原回答已保留')
  await expect(app.cards.last()).toContainText('1/2')

  await press(app, app.cards.first(), '删除')
  await app.choose('确认删除')
  // Deleting the question took its answer along, so the page is back at its greeting.
  await said(app, '今天想解决什么问题？')
})

test('a merge leaves what is being typed, and official cards lead on', async ({ app, page }) => {
  await openAssistant(app)
  // The cloud's version moves on behind the page's back, so its next save meets a newer one and
  // has to merge.
  desk(app).version++
  // The delay leaves time to start spelling a word before the outcome of the save arrives.
  app.service.faults.set('ai_chat/conversation_save', { delay: 1500, times: 1 })
  await ask(app, '我的余额是多少？')
  await composer(app).fill('还没')
  const keyboard = await page.context().newCDPSession(page)
  await spell(keyboard, 'xie wan')
  await said(app, '检测到云端更新，已合并本地修改')
  // This ends the composition. Had the merge written to the field in between, the spelled letters
  // would stay or the new word would be lost.
  await keyboard.send('Input.insertText', { text: '写完' })
  await expect(composer(app)).toHaveValue('还没写完')

  await openConversation(app, /^卡密登录失败排查/)
  await app.tap('去看看')
  await expect(app.top).toHaveAttribute('data-route', 'pages/settings/account-security')
  await app.tap('返回')
  await said(app, /已确认于/)
})

test('a handed question that goes out late leaves the word being spelled', async ({ app, page }) => {
  let release = () => {}
  // The promise runs its function at once, so release is the real one before any request can wait
  // for it.
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route('**/ai_chat.php', async route => {
    // Only the loading of conversations waits; other requests pass.
    if (route.request().postData()?.includes('conversation_load')) await released
    await route.fallback()
  })
  await app.openSignedIn(ASSISTANT, { ai_pending_question: '我的余额是多少？' })
  await composer(app).fill('还没')
  const keyboard = await page.context().newCDPSession(page)
  await spell(keyboard, 'xie wan')
  // Set before the load is let go, since the handed question goes out after it and has to find the
  // delay in place.
  app.service.faults.set('ai_chat/', { delay: 300 })
  release()
  await expect(app.cards).toHaveCount(2)
  await keyboard.send('Input.insertText', { text: '写完' })
  await expect(composer(app)).toHaveValue('还没写完')
})

test("two tabs keep each other's unsaved questions, and a starter question leaves what is typed", async ({
  app,
  page,
  context,
}) => {
  await openAssistant(app)
  // As no save succeeds, the questions of both tabs exist only in the storage that pages of one
  // context share.
  app.service.faults.set('ai_chat/conversation_save', { answer: 'nothing' })
  app.service.faults.set('ai_chat/title_generate', { answer: 'nothing' })
  const other = await connect(await context.newPage(), app.service)
  await other.open(ASSISTANT)
  await openConversation(other, /^我的应用概览/)
  await ask(other, '我的余额是多少？')
  await expect(other.cards).toHaveCount(4)

  await composer(app).fill('还没写完')
  await app.tap(/如何创建并配置一个应用/)
  await expect(app.cards).toHaveCount(2)
  await expect(composer(app)).toHaveValue('还没写完')
  // Both pages are gone before the faults are cleared, so neither can save its own question late;
  // the reopened page has to find both in storage.
  await other.page.close()
  await page.goto('about:blank')
  app.service.faults.clear()
  await page.goto(`/#${ASSISTANT}`)
  await expect.poll(() => JSON.stringify(desk(app).snapshot)).toMatch(/如何创建并配置一个应用.*我的余额是多少/)
})

test('a share hides secrets in its posters, and says that its link cannot', async ({ app, page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await openAssistant(app)
  await openConversation(app, /^卡密登录失败排查/)
  await app.tap('分享')
  const sharing = dialog(app, '分享这段对话')
  await expect(sharing).toContainText(/已自动隐藏 2 处.*链接页面由服务端按原文生成/s)
  await expect(sharing).not.toContainText(/NV8K2M7QX4|值班工程师/)
  await app.choose('生成图片')
  await expect(dialog(app, '图片预览').getByRole('img').first()).toHaveJSProperty('naturalWidth', 750)
  await page.goBack()

  await app.choose('生成链接')
  await said(app, '链接已复制')
  const url = await page.evaluate(() => navigator.clipboard.readText())
  // The link is fetched straight from the service, so the status shows whether the share exists
  // there: 200 now, 404 once it is revoked.
  expect((await app.service.fetch(new Request(url))).status).toBe(200)
  await app.choose('撤销')
  await app.choose('确认撤销')
  await said(app, '分享图已生成')
  expect((await app.service.fetch(new Request(url))).status).toBe(404)
})

test('a link that the browser will not copy after the request is shown, and copied by another tap', async ({
  app,
  page,
}) => {
  await openAssistant(app)
  await openConversation(app, /^卡密登录失败排查/)
  await page.evaluate(() => {
    // The first write fails and the older way of copying reports failure too, so the page has to
    // show the link. The second write, made by a tap of its own, succeeds.
    let tries = 0
    navigator.clipboard.writeText = async () => {
      if (!tries++) throw new Error('not allowed')
    }
    document.execCommand = () => false
  })
  await app.tap('分享')
  await app.choose('生成链接')
  await expect(dialog(app, '复制链接')).toContainText('?share=')
  await expect(page.getByText(/^复制失败/)).toHaveCount(0)
  await app.choose('复制')
  await said(app, '链接已复制')
})

test("chosen messages are shared alone, and the system's back leaves the choice", async ({ app, page }) => {
  await openAssistant(app)
  await ask(app, '我的余额是多少？')
  await press(app, app.cards.nth(1), '选择分享')
  await app.tap('全选')
  await said(app, '已选择 2 条')
  await page.goBack()
  await press(app, app.cards.nth(1), '选择分享')
  await app.tap('分享所选对话')
  // One row, although two messages were chosen before: going back must have dropped that choice.
  await expect(app.top.locator('.ai-share-row')).toHaveCount(1)
})

test("the reseller's cache clearing keeps the developer's unsaved question, also in a run that never opened the assistant", async ({
  app,
  page,
}) => {
  await openAssistant(app)
  app.service.faults.set('ai_chat/conversation_save', { answer: 'nothing' })
  await ask(app, '我的余额是多少？')
  await expect(app.cards).toHaveCount(2)
  // Reads the database itself, so it also works on pages that know nothing of the assistant.
  const kept = () =>
    page.evaluate(
      () =>
        new Promise<string>(resolve => {
          const opening = indexedDB.open('norv')
          opening.onsuccess = () => {
            const all = opening.result.transaction('values').objectStore('values').getAll()
            all.onsuccess = () => resolve(JSON.stringify(all.result))
          }
        }),
    )
  // Leaving before the answer is written would lose it for a reason that has nothing to do with
  // the cache.
  await expect.poll(kept).toContain('可提现余额')

  const { token, ...profile } = await (
    await app.service.fetch(new Request('http://service/app/api/index.php?act=agent_login&user=agent&pass=agent1234'))
  ).json()
  // Values are stored as JSON, the form in which the page reads them, so a token keeps its
  // quotation marks.
  await page.evaluate(
    values => Object.entries(values).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
    { agent_token: token, agent_profile: profile },
  )
  // The fresh start gives a run in which the assistant's code has not opened its conversations
  // before the cache is cleared.
  await page.goto('about:blank')
  await page.goto('/#/pages/agent/settings')
  await app.tap(/缓存/)
  await app.choose(/^(确定|确认|清)/)
  await said(app, '已清除')
  expect(await kept()).toMatch(/可提现余额.*卡密登录失败排查/)
})

test('the way to the documentation asks for an application, instead of ending on an empty page', async ({ app }) => {
  await openAssistant(app)
  await ask(app, '打开文档')
  await app.choose('批量工具箱')
  await expect(app.top).toHaveAttribute('data-route', 'pages/jklist/jklist')
  await expect.poll(() => app.sent('jklist_get').length).toBeGreaterThan(0)
})
