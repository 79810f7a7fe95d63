/*
 * Works through the pages for variables and cloud functions, from their lists to the editors, and
 * compares what is typed with what is sent to be saved. Tests put their own texts into the
 * service's store before the page opens. The main rule is that saving changes nothing but what the
 * user edited: line ends, spaces and markup arrive as they were. The editor draws its lines
 * separately from the field that takes the keys, so the drawn lines are checked too.
 */
import { cloudStore } from '../../../service/cloud'
import { expect, spell, test } from '../app'

test('adds, switches and deletes a variable', async ({ app }) => {
  await app.openSignedIn('/pages/variable-list/variable-list')
  await expect(app.cards).toHaveCount(10)
  // What is typed but not searched for doesn't change the further pages.
  await app.top.getByRole('searchbox').fill('还没搜')
  // The first page holds 10 of the 13 variables; the end of the list brings the rest, still
  // without the word in the search box.
  await app.scrollToEnd()
  await expect(app.top.getByText('已加载全部 13 条')).toBeVisible()
  await app.tap('搜索')
  await expect(app.top.getByText('没有找到相关变量')).toBeVisible()
  await app.tap('清除')
  await app.tap('批量工具箱')
  await expect(app.cards).toHaveCount(4)

  await app.tap('添加变量')
  await app.top.getByLabel('变量名称').fill(' greeting ')
  await app.top.getByLabel('变量值').fill(' 你好 ')
  // The second click must not add the variable twice: the expected list below has a single
  // request.
  await app.top.getByRole('button', { name: '添加变量' }).dblclick()
  await expect(app.cards).toHaveCount(5)
  // Spaces around the name are cut off, but those of the value belong to it and stay.
  expect(app.sent('app_variable_add')).toMatchObject([{ appid: '2', yhs_url: 'greeting', yhs_pass: ' 你好 ' }])

  const card = app.cards.filter({ hasText: 'greeting' })
  await card.getByRole('button', { name: '禁用' }).click()
  await expect(card).toContainText('已禁用')
  await card.getByRole('button', { name: '删除' }).click()
  await app.choose('删除')
  await expect(app.cards).toHaveCount(4)
})

test('a letter typed into a variable leaves its line ends as they were', async ({ app }) => {
  const [variable] = cloudStore(app.service.world).variables
  if (!variable) throw new Error('The demo world has no variable')
  // A text area turns \r\n into \n in its value, so the page has to restore the original line ends
  // when it saves.
  variable.value = '第一行\r\n第二行\r\n'
  await app.openSignedIn(`/pages/variable-list/variable-edit?id=${variable.id}`)
  const value = app.top.getByLabel('变量值')
  await expect(value).toHaveValue('第一行\n第二行\n')
  await value.press('ControlOrMeta+Home')
  await value.pressSequentially('新的\n')
  await app.tap('保存修改')
  // The line break that was just typed also becomes \r\n, like the rest of the text.
  await expect.poll(() => app.sent('app_variable_edit')[0]?.yhs_pass).toBe('新的\r\n第一行\r\n第二行\r\n')
})

test('a function that could not be read is not offered for saving; edited, it runs with real input', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/cloud-function/cloud-function')
  app.service.faults.set('app_cloud_function_get', { answer: 'error page', times: 1 })
  await app.cards.first().getByRole('button', { name: '编辑' }).click()
  await expect(app.top.getByText('加载失败')).toBeVisible()
  // Saving from a form that never got its code would overwrite the function with an empty one.
  await expect(app.top.getByRole('button', { name: '保存修改' })).toHaveCount(0)
  await app.tap('重新加载')
  const code = app.top.getByRole('textbox', { name: '函数代码' })
  await expect(code).toHaveValue(/买得越久/)
  await code.fill('return { twice: await input.value * 2 }')
  await app.tap('保存修改')

  await app.cards.first().getByRole('button', { name: '执行' }).click()
  const input = app.top.getByRole('textbox', { name: '输入参数' })
  // Not JSON, as the key has no quotation marks; the page has to say so instead of running the
  // function.
  await input.fill('{a:1}')
  await app.tap('执行函数')
  await expect(page.getByText('请输入有效的 JSON')).toBeVisible()
  // A bare number is valid JSON, but a function reads fields of an object. It is therefore wrapped
  // as { "value": 21 }, and 21 * 2 gives the 42 below.
  await input.fill('21')
  await app.tap('执行函数')
  await expect(app.top.getByRole('region', { name: '执行结果' })).toContainText('"twice": 42', { timeout: 30_000 })
  await expect(input).toHaveValue('{\n  "value": 21\n}')
  await expect(app.top.getByText('执行 18205 次')).toBeVisible()
})

test('a failed deletion keeps its dialog for another try', async ({ app, page }) => {
  await app.openSignedIn('/pages/cloud-function/cloud-function')
  app.service.faults.set('app_cloud_function_delete', { answer: 'nothing', times: 1 })
  await app.cards.first().getByRole('button', { name: '删除' }).click()
  await app.choose('确认删除')
  await expect(page.getByText('网络请求失败')).toBeVisible()
  // Confirmed again without pressing the card's button, which works only if the dialog stayed
  // open.
  await app.choose('确认删除')
  await expect(app.cards).toHaveCount(3)
})

test('the editor keeps its letters under the caret through ten thousand lines, and shows what is being composed', async ({
  app,
  page,
}) => {
  // Each seventh line is a comment with a tab, wide characters and up to ten repeated words, so
  // some lines wrap and others do not.
  const lines = Array.from({ length: 10_000 }, (_, line) =>
    line % 7 ? `let a${line} = ${line};` : `\t// 第 ${line} 行，“很长”的注释：${'say("word") '.repeat(line % 11)}`,
  )
  // The stored function itself is changed, so the page loads this text.
  const func = Object.assign(cloudStore(app.service.world).functions[0] ?? {}, { function_content: lines.join('\r\n') })
  await app.openSignedIn('/pages/cloud-function/cloud-function-edit?id=40')
  const code = app.top.getByRole('textbox', { name: '函数代码' })
  await code.press('Control+End')
  await page.keyboard.press('Enter')
  const session = await page.context().newCDPSession(page)
  await spell(session, 'nihao')
  // Lines are counted from 1, so the one added after 10,000 is 10001. The letters show there
  // before the word is settled.
  await expect(app.top.locator('[data-line="10001"]')).toHaveText('nihao')
  await session.send('Input.insertText', { text: '你好' })
  // Only a part of the lines may exist as elements, or a long text would slow each key.
  expect(await app.top.locator('.code-line').count()).toBeLessThan(300)

  // At height 0 the scroll height is that of the text alone. Compared with the height given to the
  // field, it shows whether typed and painted lines wrap alike; a difference would push the
  // letters away from the caret.
  const drift = await code.evaluate(field => {
    const painted = field.clientHeight
    field.style.height = '0'
    const typed = field.scrollHeight
    field.style.height = ''
    return typed - painted
  })
  expect(Math.abs(drift)).toBeLessThan(2)
  await app.tap('保存修改')
  await expect
    .poll(() => app.sent('app_cloud_function_edit')[0]?.function_content === `${func.function_content}\r\n你好`)
    .toBe(true)
})

for (const count of [3, 1000])
  test(`a text of ${count} lines is saved as it was typed, pasted and undone`, async ({ app, page, context }) => {
    await context.grantPermissions(['clipboard-read', 'clipboard-write'])
    // The tags and the entity have to stay plain text; taken as markup, they would vanish from the
    // painted lines.
    const middle = '\n<b>&amp;</b>'.repeat(count)
    Object.assign(cloudStore(app.service.world).functions[0] ?? {}, { function_content: `first${middle}` })
    await app.openSignedIn('/pages/cloud-function/cloud-function-edit?id=40')
    const code = app.top.getByRole('textbox', { name: '函数代码' })
    const press = async (...keys: string[]) => {
      for (const key of keys) await code.press(key)
    }
    const painted = () => app.top.locator('.code-lines').textContent()
    // The page must have the focus before it may write to the clipboard.
    await code.focus()
    await page.evaluate(() => navigator.clipboard.writeText('p\n\n\t q\n'))

    // Enter at the very start leaves the caret before "first", so the spaces, the "a" and the
    // first paste land there. At the end, one of two new lines is taken back, and of the pastes
    // after "z" one is undone.
    await press(
      'Control+Home',
      'Enter',
      'Space',
      'Space',
      'a',
      'Control+V',
      'Control+End',
      'Enter',
      'Enter',
      'Backspace',
      'z',
      'Control+V',
      'Control+Z',
      'Control+V',
    )
    await page.keyboard.insertText('x\n\ny\n')
    await press('Enter', 'k')
    // A painted text has one more line end than the text itself, so an emptied field shows a
    // single one.
    expect(await painted()).toBe(`\n  ap\n\n\t q\nfirst${middle}\nzp\n\n\t q\nx\n\ny\n\nk\n`)
    await press('Control+A', 'Backspace')
    expect(await painted()).toBe('\n')
    await press('Control+V', 'b', 'Enter')
    await app.tap('保存修改')
    // The saved text lacks that extra line end; the last one here comes from the Enter.
    await expect.poll(() => app.sent('app_cloud_function_edit')[0]?.function_content).toBe('p\n\n\t q\nb\n')
  })
