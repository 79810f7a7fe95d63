import { describe, expect, test } from 'vitest'
import { readKmsetConfig } from '@/api/apps/app-settings'
import { cipherOf, readCryptoTypes, readSafeConfig } from '@/api/apps/ciphers'
import { readSampleReply, readSampleTypes } from '@/api/apps/samples'
import { batchDeleteQuestion, maskKey } from '@/pages/app-list/app-texts'
import { withCipher } from '@/pages/app-list/samples/switch-cipher'
import { readApiNames, writeApiNames } from '@/pages/app-list/sheets/api-names'
import { drawAppKeys, unusedKeys } from '@/utils/apps/cipher-keys'

describe('ciphers', () => {
  const catalogue = readCryptoTypes([
    { value: 0 },
    { value: '1', key_field: 'rc4_key', key_len: '16' },
    { value: 6, key_field: 'aes_key', key_len: 32, need_iv: true, iv_len: 16 },
    { value: 11, key_field: 'aes_key', key_len: 32 },
    { value: 13, key_field: 'rsa' },
    { value: 20, key_field: 'rc4_key', key_len: 0 },
  ])

  test('reads types as numbers, and every way of saying nothing as the default', () => {
    const config = readSafeConfig({ mi_type: '11', mi_state: '', mi_sign: 0, rc4_key: false, aes_key_size: 0 })
    expect(config).toMatchObject({
      mi_type: 11,
      mi_state: 'n',
      mi_sign: 'n',
      rc4_key: '',
      aes_key_size: 32,
      mi_time: '0',
    })
  })

  test.each([
    [
      1,
      { rc4_key: expect.stringMatching(/^[A-Za-z\d]{16}725$/) },
      ['aes_key', 'aes_iv', 'rsa_public_key', 'rsa_private_key'],
    ],
    [
      6,
      { aes_key: expect.stringMatching(/^\w{32}$/), aes_iv: expect.stringMatching(/^\w{16}$/) },
      ['rc4_key', 'rsa_public_key', 'rsa_private_key'],
    ],
    [11, { aes_key: expect.stringMatching(/^\w{32}$/) }, ['rc4_key', 'aes_iv', 'rsa_public_key', 'rsa_private_key']],
    [13, {}, ['rc4_key', 'aes_key', 'aes_iv']],
  ])('type %i draws its keys and empties the others', (type, drawn, emptied) => {
    expect(drawAppKeys(cipherOf(catalogue, type), 725)).toEqual(drawn)
    expect(Object.keys(unusedKeys(cipherOf(catalogue, type)))).toEqual(emptied)
  })

  test('an automatic switch keeps the keys that are set', () => {
    expect(withCipher(readSafeConfig({ rc4_key: 'old', aes_key: 'mine' }), catalogue, 6, 725)).toMatchObject({
      mi_state: 'y',
      mi_type: 6,
      rc4_key: 'old',
      aes_key: 'mine',
      aes_iv: expect.stringMatching(/^\w{16}$/),
    })
    expect(withCipher(readSafeConfig({ rsa_public_key: 'a', rsa_private_key: 'b' }), catalogue, 13, 725)?.mi_type).toBe(
      13,
    )
  })

  test.each([13, 20, 99, undefined])('there is no automatic switch to %s, whose key would stay empty', type => {
    expect(withCipher(readSafeConfig({}), catalogue, type, 725)).toBeUndefined()
  })
})

describe('samples', () => {
  test.each([
    [200, 'print(1)', { text: 'print(1)' }],
    [200, '{"code":0,"msg":"ok"}', { text: '{"code":0,"msg":"ok"}' }],
    [200, '{"code":-1,"msg":"无权访问"}', { refusal: '无权访问' }],
    [200, '{"code":1,"encrypt_mismatch":[]}', { refusal: '' }],
    [200, '\n<!DOCTYPE html><title>维护中</title>', { refusal: '' }],
    [502, 'Bad Gateway', { refusal: '' }],
    [
      200,
      '{"code":0,"data":{"encrypt_mismatch":{"required_mi_type":"6"}}}',
      { mismatch: { current_label: '传输安全未开启', required_name: '未知加密', required_mi_type: 6 } },
    ],
  ])('%i %s', (status, body, read) => {
    expect(readSampleReply({ status, body })).toEqual(read)
  })

  test('offers the complete entries of the configuration, else the built-in ones', () => {
    expect(readSampleTypes([{ type: 7, label: '七' }, { type: 'x' }, null])).toEqual([{ type: '7', label: '七' }])
    expect(readSampleTypes([{ type: 'x' }])).toHaveLength(6)
  })
})

describe('interface names', () => {
  test.each([
    [
      [
        ['a', 'x'],
        ['a', 'y'],
      ],
      { fault: '原接口名存在重复: a' },
    ],
    [
      [
        ['a', 'x'],
        ['b', ' x'],
      ],
      { fault: '新接口名存在重复: x' },
    ],
    [
      [
        ['a', 'x'],
        ['b', ''],
        ['a', 'z'],
      ],
      { fault: '接口名不能为空' },
    ],
    [[[' ', ' ']], { text: '{"original_names":[],"new_names":[]}' }],
    [
      [
        [' a ', 'a'],
        ['A', '甲'],
      ],
      { text: '{"original_names":["a","A"],"new_names":["a","甲"]}' },
    ],
  ])('%j', (rows, written) => {
    expect(writeApiNames(rows.map(([original = '', newname = '']) => ({ original, newname })))).toEqual(written)
  })

  test.each([
    [
      '{"original_names":["a","b"],"new_names":["x"]}',
      [
        { original: 'a', newname: 'x' },
        { original: 'b', newname: '' },
      ],
    ],
    ['{"original_names":["a"]}', []],
    ['{', []],
  ])('reads %s', (text, rows) => {
    expect(readApiNames(text)).toEqual(rows)
  })
})

test('card-key settings keep what they do not understand, and read numbers by their leading digits', () => {
  expect(
    readKmsetConfig({ ipauth: 1, km_change: '3.9', logo_time: 'abc', mac_time: -5, online_mode_mac: '2' }),
  ).toMatchObject({
    switch: 'y',
    km_unbind: 'y',
    online: 'n',
    ipauth: '1',
    km_change: '3',
    logo_time: '0',
    mac_time: '-5',
    online_mode_mac: 2,
  })
})

test('long keys and names are cut short', () => {
  expect(['', '123456', '1234567'].map(maskKey)).toEqual(['', '123456', '123****567'])
  expect(batchDeleteQuestion(['字'.repeat(20), 'B'], 3)).toContain(`3 个应用吗？（${'字'.repeat(16)}…、B）应用将`)
  expect(batchDeleteQuestion([], 2)).toBe('确定要删除选中的 2 个应用吗？应用将移入回收站，7天内可恢复。')
})
