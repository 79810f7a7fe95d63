import { Capacitor, registerPlugin } from '@capacitor/core'

/** The credentials that the provider's app returns; field names vary by provider. */
export interface Authorisation {
  openid?: string
  unionid?: string
  access_token?: string
  accessToken?: string
}

interface OAuthPlugin {
  getServices: () => Promise<{ services: string[] }>
  signIn: (options: { service: string }) => Promise<Authorisation>
}
const plugin = registerPlugin<OAuthPlugin>('OAuth')

/** False in a browser, and on a phone without the native plugin. */
export const hasOAuth = () => Capacitor.isPluginAvailable('OAuth')

/** The sign-in providers available on this phone, such as "qq". */
export const oauthServices = async () => (await plugin.getServices()).services

/** Opens the provider's app and waits for the user's consent. */
export const authorise = (service: string) => plugin.signIn({ service })
