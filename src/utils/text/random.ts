import { INITIAL_PASSWORD } from '@/api/config'

/** A cryptographically random text, uniform over the alphabet. */
export function randomText(length: number, alphabet: string): string {
  // Skip bytes from here up, to avoid modulo bias.
  const limit = 256 - (256 % alphabet.length)
  let text = ''
  while (text.length < length) {
    for (const byte of crypto.getRandomValues(new Uint8Array(length - text.length)))
      if (byte < limit) text += alphabet.charAt(byte % alphabet.length)
  }
  return text
}

/** A new end user's or reseller's password. If it is random (`drawn`), show it: the developer has to pass it on. */
export const initialPassword = () => ({
  password: INITIAL_PASSWORD || randomText(6, '0123456789'),
  drawn: !INITIAL_PASSWORD,
})
