import { keysHeldBy, resellerStore, signInReseller } from '../../../service/resellers/store'
import type { App } from '../app'

/** A reseller as the service keeps him. */
export function resellerOf(app: App, name = 'agent') {
  const reseller = resellerStore(app.service.world).resellers.find(({ user }) => user === name)
  if (!reseller) throw new Error(`No reseller is called ${name}`)
  return reseller
}

export const heldKeys = (app: App, name?: string) => keysHeldBy(app.service.world, resellerOf(app, name))

/** What a phone has stored once he has signed in. */
export const agentSession = (app: App) => ({
  norv_app_mode: 'agent',
  agent_token: signInReseller(app.service.world, resellerOf(app)),
  agent_uid: 20001,
  agent_profile: { user: 'agent', name: '旧名字' },
})

export const stored = (app: App, key: string) =>
  app.page.evaluate(name => JSON.parse(localStorage.getItem(name) ?? 'null'), key)

export const unfold = (app: App, text: string) =>
  app.cards.filter({ hasText: text }).getByRole('button', { expanded: false }).click()
