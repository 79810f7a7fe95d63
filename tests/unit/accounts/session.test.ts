import { beforeEach, describe, expect, test, vi } from 'vitest'
import { send, type HttpRequest } from '@/platform/http'
import { storage } from '@/platform/storage'
import { useEmailLogin } from '@/pages/login/use-email-login'
import { useOutcome } from '@/pages/login/use-outcome'
import { usePasswordLogin } from '@/pages/login/use-password-login'
import { useQqLogin } from '@/pages/login/use-qq-login'
import { useCaptchaGate } from '@/utils/sign-in/captcha-gate'
import {
  addLoginHistory,
  buildLoginDeviceData,
  EMAIL_PATTERN,
  isLogin,
  readLoginHistory,
} from '@/utils/account/session'
import { onPage } from '../page'

vi.mock('@/platform/http', async original => ({ ...(await original<object>()), send: vi.fn() }))
vi.mock('@/platform/oauth', () => ({
  hasOAuth: () => true,
  oauthServices: async () => ['qq'],
  authorise: async () => ({ unionid: 'OPENID', accessToken: 'consent' }),
}))

beforeEach(() => localStorage.clear())

test.each([
  ['demo@norv.test', true],
  ['a.b-c_1@mail.example.com', true],
  ['odd^`name@norv.test', true],
  ['demo@localhost', false],
  ['de mo@norv.test', false],
  [' demo@norv.test', false],
  ['demo@norv.test\n', false],
  ['demo+tag@norv.test', false],
  ['demo@@norv.test', false],
  ['demo', false],
])('%j is an address: %s', (text, is) => expect(EMAIL_PATTERN.test(text)).toBe(is))

describe('the remembered accounts', () => {
  const emails = () => readLoginHistory().map(({ email }) => email)

  test('the newest ten stay, each once', () => {
    for (let i = 1; i <= 11; i++) addLoginHistory({ email: `n${i}@norv.test`, account: `n${i}` })
    expect(emails()).toHaveLength(10)
    expect(emails()).not.toContain('n1@norv.test')
    addLoginHistory({ email: 'n5@norv.test', userName: '林小北' })
    expect(emails().slice(0, 2)).toEqual(['n5@norv.test', 'n11@norv.test'])
    expect(readLoginHistory()[0]).toEqual({ email: 'n5@norv.test', userName: '林小北', account: '', qq: '' })
    expect(emails()).toHaveLength(10)
  })

  test('odd entries are left out or read as texts', () => {
    localStorage.setItem('login_history', '[null, 7, {}, {"email": "a@norv.test", "userName": 8}]')
    addLoginHistory({ email: 'b@norv.test' })
    expect(readLoginHistory().map(({ email, userName }) => [email, userName])).toEqual([
      ['b@norv.test', ''],
      ['a@norv.test', '8'],
    ])
  })

  test('what is no address is not remembered, and a broken list counts as none', () => {
    localStorage.setItem('login_history', '{"broken"')
    addLoginHistory({ email: 'uid_7' })
    expect(readLoginHistory()).toEqual([])
  })
})

/** What each road leaves on the phone. */
describe('a sign-in', () => {
  const reply = {
    code: 0,
    msg: '',
    token: 'T',
    uid: 7,
    name: '林小北',
    user: 'demo',
    email: 'demo@norv.test',
    qq: '10001',
    avatar: '',
  }
  const bare = { ...reply, name: '', user: '', email: '', qq: '' }
  const entry = { email: 'demo@norv.test', userName: '林小北', account: 'demo', qq: '10001' }
  const roads = {
    password(typed: string) {
      const { road } = open((gate, outcome) => usePasswordLogin(gate, outcome))
      Object.assign(road.form, { user: typed, pass: 'demo1234' })
      return road.doLogin()
    },
    email(typed: string) {
      const { road } = open((gate, outcome) => useEmailLogin(gate, outcome))
      Object.assign(road.form, { email: typed, code: '123456' })
      return road.doEmailLogin()
    },
    qq: () => open((_gate, outcome) => useQqLogin(outcome, () => true)).road.handleQQQuickLogin(),
  }

  function open<Road>(make: (gate: ReturnType<typeof useCaptchaGate>, outcome: ReturnType<typeof useOutcome>) => Road) {
    return onPage(() => ({ road: make(useCaptchaGate({ flag: 'login', scene: 'user_login' }), useOutcome()) })).result
  }

  test.each([
    { road: 'password', typed: ' demo ', answer: reply, key: 'demo@norv.test', name: '林小北', history: [entry] },
    { road: 'password', typed: ' demo ', answer: { ...bare, user: 'demo' }, key: 'demo', name: 'demo', history: [] },
    { road: 'password', typed: ' demo ', answer: bare, key: 'demo', name: 'demo', history: [] },
    {
      road: 'email',
      typed: ' demo@norv.test ',
      answer: reply,
      key: 'demo@norv.test',
      name: '林小北',
      history: [entry],
    },
    {
      road: 'email',
      typed: 'demo@norv.test',
      answer: bare,
      key: 'demo@norv.test',
      name: 'demo@norv.test',
      history: [{ email: 'demo@norv.test', userName: '', account: 'demo@norv.test', qq: '' }],
    },
    { road: 'qq', typed: '', answer: reply, key: 'demo@norv.test', name: '林小北', history: [entry] },
    {
      road: 'qq',
      typed: '',
      answer: { ...bare, name: 2026, email: false, user: {} },
      key: 'OPENID',
      name: '2026',
      history: [],
    },
    { road: 'qq', typed: '', answer: bare, key: 'OPENID', name: 'OPENID', history: [] },
  ] as const)('by $road, filed under $key', async ({ road, typed, answer, key, name, history }) => {
    vi.mocked(send).mockResolvedValue({ status: 200, body: JSON.stringify(answer) } as never)
    // The account before this one.
    storage.set('last_login_email', 'before@norv.test')
    storage.set('manual_logout', '1')
    for (const left of ['mine_user_cache', 'user_sec_pwd_status', 'user_account', 'user_qq', 'user_email'])
      localStorage.setItem(left, '"before"')

    await roads[road](typed)

    expect(isLogin()).toBe(true)
    expect(storage.get('user_uid')).toBe(7)
    expect(storage.get('user_name')).toBe(name)
    expect(storage.get('last_login_email')).toBe(key)
    expect(storage.get(`user_token_${key}`)).toBe('T')
    expect(readLoginHistory()).toEqual(history)
    expect(Object.values(localStorage)).not.toContain('"before"')
  })
})

test("a captcha that is asked for in between doesn't cost the mailed code", async () => {
  const answers = [{ code: -3, email: 'de***@norv.test' }, { code: 2, type: 4 }, { code: 1 }]
  const sent: URLSearchParams[] = []
  vi.mocked(send).mockImplementation((async ({ body }: HttpRequest) => {
    sent.push(new URLSearchParams(String(body)))
    return { status: 200, body: JSON.stringify(answers[sent.length - 1]) }
  }) as never)
  const {
    result: { gate, password },
  } = onPage(() => {
    const gate = useCaptchaGate({ flag: 'login', scene: 'user_login', submit: () => password.doLogin() })
    const password = usePasswordLogin(gate, useOutcome())
    return { gate, password }
  })
  Object.assign(password.form, { user: 'device', pass: 'demo1234' })
  await password.doLogin()
  password.form.code = '123456'
  await password.doLogin()
  gate.puzzle.onSuccess('passed')
  expect(Object.fromEntries(sent[2] ?? [])).toMatchObject({ code: '123456', local_captcha_token: 'passed' })
})

test('a phone without an id of its own keeps the one that it was given', async () => {
  const first = await buildLoginDeviceData()
  expect(first.device_id).toMatch(/^app-[0-9a-z]+-[0-9a-z]{8}$/)
  expect(await buildLoginDeviceData()).toEqual(first)
})
