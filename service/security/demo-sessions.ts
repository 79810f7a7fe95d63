/*
 * Builds the past sign-ins that fill the demo account's device lists, one list for the app and one
 * for the web. Times are given as hours before now, so the records keep the same age whenever the
 * service starts. The session store completes them with its defaults as it adds them.
 */
import type { LoginSession } from '../../src/api/account/login-sessions'
import { writeServiceTime } from '../../src/api/time'

/**
 * Takes fractions: 0.6 hours is 2,160,000 milliseconds, or 36 minutes ago.
 */
const hoursAgo = (hours: number) => writeServiceTime(Date.now() - hours * 3_600_000)

/**
 * Partial because an entry names just what sets it apart. One without a status gets 1 from the
 * session store and counts as signed in, while status 0 marks an ended one.
 */
type Demo = Partial<LoginSession>
/**
 * Both numbers count back from now, so since must be the larger. given is spread last and can
 * replace the other fields.
 */
const seen = (since: number, until: number, login_ip: string, given: Demo): Demo => ({
  created_at: hoursAgo(since),
  last_active_at: hoursAgo(until),
  login_ip,
  ...given,
})

/** The demo account's other phones and browsers, oldest first. The addresses are from the ranges kept for examples. */
export const demoSessions = (): Record<'app' | 'web', Demo[]> => ({
  app: [
    seen(1130.4, 902.7, '198.51.100.9 (四川成都)', {
      status: 0,
      platform: 'Android',
      device_id: 'c41f7e09b2d85a36',
      user_agent: 'Redmi K60 · Android 13 · Norv云验证 1.6.8',
    }),
    seen(507.2, 506.3, '203.0.113.140 (上海)', {
      status: 0,
      platform: '微信小程序',
      user_agent:
        'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148 MicroMessenger/8.0.60',
    }),
    seen(291.6, 49.3, '198.51.100.72 (广东深圳)', {
      platform: 'Android',
      device_id: '8d02a6f1e97c43b0',
      user_agent: 'HUAWEI MatePad Pro · Android 12 · Norv云验证 1.7.20',
    }),
    seen(77.9, 2.4, '203.0.113.58 (浙江杭州)', {
      platform: 'iOS',
      device_id: '5F3A9C1E-72B4-4D08-A6E3',
      user_agent: 'iPhone 16 Pro · iOS 19.1 · Norv云验证 1.7.23',
    }),
  ],
  web: [
    seen(640.8, 633.1, '198.51.100.201 (北京)', {
      status: 0,
      device_name: 'Firefox · Ubuntu',
      user_agent: 'Mozilla/5.0 (X11; Ubuntu; Linux x86_64; rv:140.0) Gecko/20100101 Firefox/140.0',
    }),
    seen(121.3, 27.6, '203.0.113.58 (浙江杭州)', {
      device_name: 'Safari · macOS',
      user_agent: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Version/19.0 Safari/605.1.15',
    }),
    seen(6.7, 0.6, '203.0.113.21 (浙江杭州)', {
      device_name: 'Chrome · Windows',
      user_agent: 'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 Chrome/143.0.0.0 Safari/537.36',
    }),
  ],
})
