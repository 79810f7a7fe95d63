import type { Operation } from '../operations'
import { choiceReader, readList, readNumber, readText, recordReader } from '../read'

/** One cipher of the service's catalogue. Its lengths count characters. */
export const readCryptoType = recordReader({
  value: 0,
  label: '',
  key_field: choiceReader('none', 'rc4_key', 'aes_key', 'rsa'),
  key_label: '',
  key_placeholder: '',
  key_hint: '',
  key_len: 0,
  need_iv: false,
  iv_len: 0,
})
export type CryptoType = ReturnType<typeof readCryptoType>

/** The cipher that works with a pair of keys. */
export const RSA_TYPE = 13

export const readCryptoTypes = (value: unknown) => readList(value, readCryptoType)

/** A type missing from the catalogue has no label, key or IV. */
export const cipherOf = (catalogue: readonly CryptoType[], type: number) =>
  catalogue.find(({ value }) => value === type) ?? readCryptoType({ value: type })

/** The field that holds a cipher's secret key; undefined for an RSA pair. */
export const keyFieldOf = ({ key_field }: CryptoType) =>
  key_field === 'rc4_key' || key_field === 'aes_key' ? key_field : undefined

/** The service has several ways to send "empty", the number 0 among them. */
const text =
  (fallback = '') =>
  (value: unknown) =>
    readText(value || '', fallback)

/** How an application's traffic is protected. The fields are sent in this order; switches are "y" and "n". */
export const readSafeConfig = recordReader({
  mi_state: text('n'),
  mi_type: 0,
  rc4_key: text(),
  aes_key: text(),
  aes_iv: text(),
  mi_sign: text('n'),
  /** The signature is sent inside the encrypted data. */
  mi_sign_in: text('n'),
  /** Seconds, as typed. */
  mi_time: text('0'),
  print_sign: text('n'),
  aes_key_size: value => readNumber(value) || 32,
  rsa_public_key: text(),
  rsa_private_key: text(),
})
export type SafeConfig = ReturnType<typeof readSafeConfig>

export type CipherKeys = Pick<SafeConfig, 'rc4_key' | 'aes_key' | 'aes_iv' | 'rsa_public_key' | 'rsa_private_key'>

/** Seconds. A save without it leaves it as it is. */
export interface Heartbeat {
  heartbeat_timeout: string
}

export interface CipherOperations {
  /** With only the id it loads; with more fields it saves. */
  app_safe_config: Operation<
    { id: number } & Partial<SafeConfig & Heartbeat>,
    (SafeConfig & Heartbeat & { crypto_types: CryptoType[] }) | null
  >
  /** Has its own URL, and needs no sign-in. */
  generateRSAKeyPair: Operation<object, null, { public_key: string; private_key: string }>
}
