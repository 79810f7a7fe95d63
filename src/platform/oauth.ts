import { Capacitor, registerPlugin } from '@capacitor/core'

/** What another app on the phone vouches with; the names differ from one to the next. */
export interface Authorisation { openid?: string, unionid?: string, access_token?: string, accessToken?: string }

interface OAuthPlugin {
  getServices: () => Promise<{ services: string[] }>
  signIn: (options: { service: string }) => Promise<Authorisation>
}
const plugin = registerPlugin<OAuthPlugin>('OAuth')

/** A browser has none, nor has a phone without the native side. */
export const hasOAuth = () => Capacitor.isPluginAvailable('OAuth')

/** The services by which people can sign in on this phone, such as "qq". */
export const oauthServices = async () => (await plugin.getServices()).services

/** Opens the service's app and waits for its user's consent. */
export const authorise = (service: string) => plugin.signIn({ service })
