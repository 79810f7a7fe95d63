import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { send, type HttpRequest } from '@/platform/http'
import { useOutcome } from '@/pages/login/use-outcome'
import { useQrLogin } from '@/pages/login/use-qr-login'
import { isLogin } from '@/utils/account/session'
import { onPage } from '../page'

vi.mock('@/platform/http', async original => ({ ...(await original<object>()), send: vi.fn() }))

const asked = { app_qr_create: [] as Answer[], app_qr_status: [] as Answer[] }
type Answer = (data: object) => Promise<unknown>

/** The service answers when the test lets it. */
beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  asked.app_qr_create = []
  asked.app_qr_status = []
  vi.mocked(send).mockImplementation(
    (({ body }: HttpRequest) =>
      new Promise(resolve => {
        const act = new URLSearchParams(String(body)).get('act') as keyof typeof asked
        asked[act].push(data => {
          resolve({ status: 200, body: JSON.stringify({ code: 0, data }) })
          return vi.advanceTimersByTimeAsync(0)
        })
      })) as never,
  )
})
afterEach(() => vi.useRealTimers())

const open = () => {
  const { result: qr, ...rest } = onPage(() => useQrLogin(useOutcome(), () => true))
  return { qr, ...rest }
}
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const confirmed = { status_code: 1, login: { token: 'T', uid: 7 } }

test('a code lives for 180 seconds and is asked after every 2, one question at a time', async () => {
  const { qr, page } = open()
  void qr.startQrLogin()
  await asked.app_qr_create[0]?.({ token: 'a' })
  expect(qr.statusText).toBe('请在网页端扫码确认（180s）')

  await pass(9)
  expect(asked.app_qr_status).toHaveLength(1)
  await asked.app_qr_status[0]?.({ status: 'waiting' })
  await pass(0.5)
  expect(asked.app_qr_status).toHaveLength(2)
  await asked.app_qr_status[1]?.({ status_code: 5 })
  expect(qr.statusText).toMatch(/^等待确认（17\ds）$/)
  await pass(1)
  expect(asked.app_qr_status).toHaveLength(2)

  // Nobody asks from the background, where no clock ticks either.
  page.hide()
  await pass(30)
  expect(asked.app_qr_status).toHaveLength(2)
  vi.setSystemTime(Date.now() + 180_000)
  page.show()
  await pass(0.3)
  expect(qr.statusText).toBe('二维码已过期，请刷新')
  expect(qr.image).not.toBe('')
  await asked.app_qr_status[2]?.({ status: 'waiting' })
  await pass(10)
  expect(asked.app_qr_status).toHaveLength(3)
})

test('answers for a code that was replaced or stopped are dropped', async () => {
  const { qr } = open()
  void qr.startQrLogin()
  void qr.startQrLogin()
  await asked.app_qr_create[1]?.({ token: 'new', expire_in: 60 })
  await asked.app_qr_create[0]?.({ token: 'old', expire_in: 90 })
  expect(qr.statusText).toContain('（60s）')

  await pass(1)
  qr.stopQrLogin()
  await asked.app_qr_status[0]?.(confirmed)
  expect(isLogin()).toBe(false)
})

test.each([
  ['too long', 'x'.repeat(9000), '二维码生成失败'],
  ['a number', 12345, '请在网页端扫码确认（180s）'],
  ['a record', { url: 'a' }, '请在网页端扫码确认（180s）'],
])('a code whose content is %s leaves nobody waiting', async (_what, qr_content, statusText) => {
  const { qr } = open()
  void qr.startQrLogin()
  await asked.app_qr_create[0]?.({ token: 'a', qr_content })
  expect(qr.statusText).toBe(statusText)
})

test('a confirmation signs in, unless it carries no sign-in', async () => {
  const { qr, page } = open()
  void qr.startQrLogin()
  await asked.app_qr_create[0]?.({ token: 'a' })
  await pass(1)
  await asked.app_qr_status[0]?.({ status: 'confirmed', login: { uid: 7 } })
  expect(qr.statusText).toBe('登录凭证无效，请刷新重试')
  expect(isLogin()).toBe(false)

  // Whoever confirms may take the time of a locked phone.
  void qr.startQrLogin()
  await asked.app_qr_create[1]?.({ token: 'b' })
  page.hide()
  await pass(200)
  page.show()
  await pass(0.3)
  await asked.app_qr_status[1]?.(confirmed)
  expect(isLogin()).toBe(true)
  expect(localStorage.getItem('last_login_email')).toBe('"uid_7"')
})
