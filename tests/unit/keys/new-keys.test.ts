/*
 * Checks that keys made by the service use the characters their structure's label promises.
 */
import { expect, test } from 'vitest'
import { structureOptions } from '@/api/keys/card-keys'
import { keyText } from '../../../service/card-keys/new-keys'
import { seeded } from '../../../service/world'

test.each([
  ['随机大小写字母+数字', /^[A-Za-z\d]{32}$/],
  ['随机大小写字母', /^[A-Za-z]{32}$/],
  ['随机小写字母+数字', /^[a-z\d]{32}$/],
  ['随机小写字母', /^[a-z]{32}$/],
  ['随机大写字母+数字', /^[A-Z\d]{32}$/],
  ['随机大写字母', /^[A-Z]{32}$/],
  ['纯数字', /^\d{32}$/],
  ['国际标准激活码(大写+数字)', /^([A-Z\d]{5}-){6}[A-Z\d]{2}$/],
  ['国际标准激活码(大写+小写+数字)', /^([A-Za-z\d]{5}-){6}[A-Za-z\d]{2}$/],
])('a key of "%s" is made of these characters', (label, expected) => {
  const structure = structureOptions.find(option => option.label === label)
  // The seed makes the key the same on each run. The length of 32 leaves out the dashes: six
  // groups of 5 and one of 2.
  expect(keyText(seeded(1), structure?.value ?? 1, 32)).toMatch(expected)
})
