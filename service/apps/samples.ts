/*
 * Hands out a Lua sample once the application's encryption suits it. The sample type must exist,
 * encryption must be on with the right cipher, and its keys must fit, in this order.
 */
import { cipherOf } from '../../src/api/apps/ciphers'
import { readSampleTypes, type SampleOperations } from '../../src/api/apps/samples'
import { ok, refuse, type Area } from '../handlers'
import { CRYPTO_TYPES } from './ciphers'
import { AES, luaSample, RC4 } from './sample-code'
import { appOf } from './store'

export const samples: Area<SampleOperations> = world => ({
  sample({ type, appid, check }, { account }) {
    const app = appOf(world, account, appid)
    const { label } =
      readSampleTypes(world.config.samples).find(sample => sample.type === type) ?? refuse('示例类型不存在')
    const cipher = type.endsWith('_aes') ? AES : RC4
    const secured = app.safe.mi_state === 'y'
    // The refusal carries what the app needs to explain it: the present cipher, blank while
    // encryption is off, and the required one.
    if (!secured || app.safe.mi_type !== cipher.type)
      refuse('加密类型不匹配', 1, {
        encrypt_mismatch: {
          current_label: secured ? cipherOf(CRYPTO_TYPES, app.safe.mi_type).label : '',
          required_name: cipherOf(CRYPTO_TYPES, cipher.type).label,
          required_mi_type: cipher.type,
        },
      })
    if (!cipher.fits(app.safe)) refuse('密钥未设置或长度不正确，请先在安全传输中配置')
    // With `check` the same tests run, but no text is built.
    return check ? ok(null) : { ...ok(null), text: luaSample(app, label, cipher) }
  },
})
