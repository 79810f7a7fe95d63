import { keyFieldOf, type CipherKeys, type CryptoType } from '@/api/apps/ciphers'
import { randomText } from '@/utils/text/random'

const LETTERS_AND_DIGITS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789'

/** A random key for a cipher, and an IV if it needs one. Skips those whose length the catalogue doesn't give. */
export function drawKeys(cipher: CryptoType, alphabet: string, suffix = ''): Partial<CipherKeys> {
  const field = keyFieldOf(cipher)
  return {
    ...(field && cipher.key_len > 0 && { [field]: randomText(cipher.key_len, alphabet) + suffix }),
    ...(cipher.need_iv && cipher.iv_len > 0 && { aes_iv: randomText(cipher.iv_len, alphabet) }),
  }
}

/** `drawKeys` for an application, whose RC4 keys end in its id. */
export const drawAppKeys = (cipher: CryptoType, appId: number) =>
  drawKeys(cipher, LETTERS_AND_DIGITS, cipher.value === 1 || cipher.value === 3 ? String(appId) : '')

/** Blanks the keys that a cipher doesn't use. */
export function unusedKeys({ key_field, need_iv }: CryptoType): Partial<CipherKeys> {
  return {
    ...(key_field !== 'rc4_key' && { rc4_key: '' }),
    ...(key_field !== 'aes_key' && { aes_key: '' }),
    ...((key_field !== 'aes_key' || !need_iv) && { aes_iv: '' }),
    ...(key_field !== 'rsa' && { rsa_public_key: '', rsa_private_key: '' }),
  }
}
