const PLACES = [
  /"auth_code"\s*:\s*"([\w-]{5,64})"/i,
  /(?:auth_code|认证码|code)[:：=\s]+([\w-]{5,64})/i,
  /^([\w-]{5,64})$/,
]

/** The auth code in a scanned text: in JSON, behind a label, or by itself. */
export const extractAuthCode = (text: string) => PLACES.map(place => place.exec(text.trim())?.[1]).find(Boolean)
