/*
 * Holds the catalogue of ciphers, reads and saves an application's encryption settings, and makes
 * RSA key pairs. The catalogue goes out with the settings, and a saved type must be in it.
 */
import { generateKeyPair } from 'node:crypto'
import { promisify } from 'node:util'
import { readCryptoType, readSafeConfig, type CipherOperations, type CryptoType } from '../../src/api/apps/ciphers'
import { ok, refuse, type Area } from '../handlers'
import { appOf, changeableApp } from './store'

const rc4 = {
  key_field: 'rc4_key',
  key_label: 'RC4秘钥',
  key_placeholder: '输入RC4密钥',
  key_hint: '用于RC4加解密，随机生成的密钥以APPID结尾',
  key_len: 16,
}
/**
 * DES, 3DES and SM4 keep their key in `aes_key` too. An IV is asked for only when its length is
 * given: block('AES', 32, 16) has need_iv true, block('AES', 32) has it false with iv_len 0.
 */
const block = (name: string, key_len: number, iv_len = 0) => ({
  key_field: 'aes_key',
  key_label: `${name}密钥`,
  key_placeholder: `输入${key_len}位密钥`,
  key_hint: `${name}密钥须为${key_len}位字符`,
  key_len,
  need_iv: iv_len > 0,
  iv_len,
})

/** Every cipher that the service speaks. Those with a dynamic IV send a new one with each message. */
export const CRYPTO_TYPES: CryptoType[] = [
  { value: 0, label: '不加密' },
  { value: 1, label: 'RC4加密', ...rc4 },
  { value: 2, label: 'BASE64加密' },
  { value: 3, label: 'RC4加密-2', ...rc4 },
  { value: 4, label: 'AES加密-GCM(ygg修改器)', ...block('AES', 16) },
  { value: 5, label: 'AES加密-CBC(sig修改器)', ...block('AES', 16) },
  { value: 6, label: 'AES-256-CBC加密(独立IV)', ...block('AES', 32, 16) },
  { value: 15, label: 'AES-256-CBC加密(动态IV)', ...block('AES', 32) },
  { value: 11, label: 'AES-256-CBC加密', ...block('AES', 32) },
  { value: 12, label: 'AES-256-ECB加密', ...block('AES', 32) },
  { value: 16, label: 'AES-256-GCM加密(标准)', ...block('AES', 32) },
  { value: 7, label: 'DES-ECB加密', ...block('DES', 8) },
  { value: 8, label: 'DES-CBC加密', ...block('DES', 8, 8) },
  { value: 9, label: '3DES-ECB加密', ...block('3DES', 24) },
  { value: 10, label: '3DES-CBC加密', ...block('3DES', 24, 8) },
  { value: 14, label: 'SM4对称加密', ...block('SM4', 16) },
  { value: 17, label: 'SM4-CBC加密(动态IV+SM3签名)', ...block('SM4', 16) },
  { value: 18, label: 'SM4-GCM加密(标准)', ...block('SM4', 16) },
  { value: 19, label: 'SM4-GCM加密(动态IV)', ...block('SM4', 16) },
  { value: 13, label: 'RSA非对称加密', key_field: 'rsa' },
].map(readCryptoType)

export const ciphers: Area<CipherOperations> = world => ({
  app_safe_config(fields, { account }) {
    // One operation serves both ways: without `mi_state` it reads, with it it saves.
    if (fields.mi_state === undefined)
      return ok({ ...appOf(world, account, fields.id).safe, crypto_types: CRYPTO_TYPES })
    const app = changeableApp(world, account, fields.id)
    // A form without a heartbeat timeout keeps the stored one; the other settings are read from
    // the form alone.
    const safe = {
      ...readSafeConfig(fields),
      heartbeat_timeout: fields.heartbeat_timeout ?? app.safe.heartbeat_timeout,
    }
    if (!CRYPTO_TYPES.some(({ value }) => value === safe.mi_type)) refuse('不支持的加密类型')
    // "60" and "0" pass, while "", "-1" and "1.5" are refused.
    if (![safe.mi_time, safe.heartbeat_timeout].every(seconds => /^\d+$/.test(seconds.trim())))
      refuse('时间必须是非负整数')
    // Replaced only after both checks, so a refused form leaves the old settings whole.
    app.safe = safe
    return ok(null, '保存成功')
  },
  async generateRSAKeyPair() {
    // The asynchronous form keeps other requests going while the primes are searched. The pair is
    // only sent back, not stored: an application gets it when its settings are saved.
    const { publicKey, privateKey } = await promisify(generateKeyPair)('rsa', {
      modulusLength: 2048,
      publicKeyEncoding: { type: 'spki', format: 'pem' },
      privateKeyEncoding: { type: 'pkcs1', format: 'pem' },
    })
    return ok(null, '生成成功', { public_key: publicKey, private_key: privateKey })
  },
})
