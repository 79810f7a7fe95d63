import { INITIAL_PASSWORD } from '@/api/config'

/** A text that nobody can guess, with every letter of the alphabet as likely as any other. */
export function randomText(length: number, alphabet: string): string {
  // Bytes from here on would favour the alphabet's first letters.
  const limit = 256 - 256 % alphabet.length
  let text = ''
  while (text.length < length) {
    for (const byte of crypto.getRandomValues(new Uint8Array(length - text.length))) if (byte < limit) text += alphabet.charAt(byte % alphabet.length)
  }
  return text
}

/** What a new end user or reseller starts with. One that was `drawn` must be shown: the developer has to pass it on. */
export const initialPassword = () => ({ password: INITIAL_PASSWORD || randomText(6, '0123456789'), drawn: !INITIAL_PASSWORD })
