/** The app's only built-in settings. */
export const CONFIG = {
  APP_NAME: 'Norv云验证',
  /** Both are set in package.json. */
  VERSION: __VERSION__,
  VERSION_CODE: __VERSION_CODE__,
  /** Without `SERVICE_HOST` the app talks to the origin that it was loaded from. */
  PROTOCOL: __SERVICE_HOST__ ? 'https://' : `${location.protocol}//`,
  DOMAIN: __SERVICE_HOST__ || location.host,
  get API_BASE() {
    return this.PROTOCOL + this.DOMAIN
  },
}

/** Requested to tell "no internet" from "service down". */
export const INTERNET_PROBE = 'https://www.baidu.com/'

/** Where the pictures of QQ numbers come from; without it there are none. */
export const QQ_AVATAR_HOST = __QQ_AVATAR_HOST__

/** The picture beside the platform's own notices. */
export const OFFICIAL_AVATAR = '/static/res/ip/norvpelo.webp'

/** Six digits that new end users and resellers start with; without it each gets random ones. */
export const INITIAL_PASSWORD = __INITIAL_PASSWORD__
