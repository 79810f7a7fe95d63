/*
 * Holds the rules of the user settings page: which ciphers it offers, which key inputs belong to
 * them, how loaded safety settings become form values, and what makes a form invalid.
 * `readUserSafety` produces the object that `safetyFault` checks. Both fault functions return the
 * first error's text, or undefined if the values may be sent.
 */
import { readSafeConfig, RSA_TYPE } from '@/api/apps/ciphers'
import type { UserConfig } from '@/api/apps/end-users'
import { readFields, readText } from '@/api/read'

/** The ciphers that this page offers, whatever the service's catalogue holds. */
export const cryptoTypes = (
  [
    [0, '不加密'],
    [1, 'RC4加密'],
    [2, 'BASE64加密'],
    [3, 'RC4加密-2'],
    [4, 'AES加密-GCM(ygg修改器)'],
    [5, 'AES加密-CBC(sig修改器)'],
    [6, 'AES-256-CBC加密(独立IV)'],
    [15, 'AES-256-CBC加密(动态IV)'],
    [11, 'AES-256-CBC加密'],
    [12, 'AES-256-ECB加密'],
    [16, 'AES-256-GCM加密(标准)'],
    [7, 'DES-ECB加密'],
    [8, 'DES-CBC加密'],
    [9, '3DES-ECB加密'],
    [10, '3DES-CBC加密'],
    [14, 'SM4对称加密'],
    [17, 'SM4-CBC加密(动态IV+SM3签名)'],
    [18, 'SM4-GCM加密(标准)'],
    [19, 'SM4-GCM加密(动态IV)'],
    [13, 'RSA非对称加密'],
  ] as const
).map(([value, label]): { value: number; label: string } => ({ value, label }))

/**
 * `types` lists the cipher numbers that a field belongs to. Type 6 has both a key and an IV, type
 * 15 only the key, and a type in none of the lists, such as 4, has no input here.
 */
export const KEY_FIELDS = [
  { field: 'rc4_key', label: 'RC4 密钥', placeholder: '请输入密钥', area: false, types: [1, 3] },
  { field: 'aes_key', label: 'AES 密钥', placeholder: '请输入密钥', area: false, types: [6, 15, 16] },
  { field: 'aes_iv', label: 'AES IV', placeholder: '请输入 IV', area: false, types: [6] },
  { field: 'rsa_public_key', label: 'RSA 公钥', placeholder: '请输入公钥', area: true, types: [RSA_TYPE] },
  { field: 'rsa_private_key', label: 'RSA 私钥', placeholder: '请输入私钥', area: true, types: [RSA_TYPE] },
] as const

/** Unknown fields are sent back unchanged, except the catalogue and those that would alter the request itself. */
export function readUserSafety(data: unknown) {
  const given = readFields(data)
  // `typeof null` is 'object' too, so null values are dropped along with arrays and nested
  // objects.
  const plain = Object.entries(given).filter(
    ([name, value]) => typeof value !== 'object' && !['id', 'act', 'token', 'crypto_types'].includes(name),
  )
  // Later entries win: the values from `readSafeConfig` replace the raw ones of the same name, and
  // the timeout, which the check needs as text, replaces both.
  return {
    ...Object.fromEntries(plain),
    ...readSafeConfig(given),
    heartbeat_timeout: readText(given.heartbeat_timeout, '0'),
  }
}

/**
 * Accepts digits with optional space around them, up to the largest signed 32-bit integer. "0" and
 * " 30 " pass; an empty text, "-1", "1.5" and "2147483648" don't.
 */
const isWhole = (text: string) => /^\d+$/.test(text.trim()) && Number(text) <= 2_147_483_647

/**
 * Zero is allowed for both amounts, and a notice of exactly 255 characters still passes.
 */
export function configFault({ zsvip, zsban, ban_notice }: UserConfig) {
  if (!isWhole(zsvip) || !isWhole(zsban)) return '赠送时间必须是非负整数'
  if (ban_notice.length > 255) return '到期提示不能超过255个字符'
}

export function safetyFault(safe: ReturnType<typeof readUserSafety>) {
  if (!isWhole(safe.heartbeat_timeout) || !isWhole(safe.mi_time)) return '心跳和时间差必须是非负整数'
  // Keys are required only for RSA, where a key of nothing but spaces counts as missing. Other
  // ciphers pass without this check.
  if (safe.mi_type === RSA_TYPE && !(safe.rsa_public_key.trim() && safe.rsa_private_key.trim()))
    return 'RSA 加密需填写公钥和私钥'
}
