import { cipherOf, keyFieldOf, type CryptoType, type SafeConfig } from '@/api/apps/ciphers'
import { drawAppKeys } from '@/utils/apps/cipher-keys'

/**
 * The settings with another cipher switched on. Existing keys stay and missing ones are generated; undefined if that
 * isn't possible.
 */
export function withCipher(
  config: SafeConfig,
  catalogue: readonly CryptoType[],
  type: number | undefined,
  appId: number,
): SafeConfig | undefined {
  if (type === undefined) return undefined
  const cipher = cipherOf(catalogue, type)
  if (!catalogue.includes(cipher)) return undefined
  const drawn = drawAppKeys(cipher, appId)
  const switched = {
    ...config,
    mi_state: 'y',
    mi_type: type,
    rc4_key: config.rc4_key || drawn.rc4_key || '',
    aes_key: config.aes_key || drawn.aes_key || '',
    aes_iv: config.aes_iv || drawn.aes_iv || '',
  }
  const field = keyFieldOf(cipher)
  const needed =
    cipher.key_field === 'rsa' ? [config.rsa_public_key, config.rsa_private_key] : field ? [switched[field]] : []
  return needed.every(Boolean) ? switched : undefined
}
