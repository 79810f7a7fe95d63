import { Hono } from 'hono'
import { confirmNewestQrCode } from '../accounts'
import type { World } from '../world'
import { demoConfig, demoStates, isDemoState } from './config'

/** What only the demo service has: an address that puts it into another state, such as /app/api/demo?state=maintain. */
export const demoRoutes = (world: World) =>
  new Hono()
    .get('/app/api/demo', ({ req, text }) => {
      const state = req.query('state') ?? ''
      if (!isDemoState(state)) return text(`可选状态：${Object.keys(demoStates).join('、')}`, 400)
      Object.assign(world.config, demoConfig(state))
      return text(`演示服务当前状态：${state}`)
    })
    // Another phone's part in a sign-in by QR code.
    .get('/app/api/demo/scan', ({ text }) =>
      text(confirmNewestQrCode(world) ? '已确认，登录页即将进入个人中心' : '没有等待确认的登录二维码'),
    )
