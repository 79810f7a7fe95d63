import { expect, test } from 'vitest'
import { maskEmail, maskQQ, secondaryPasswordProblem, securityLevel } from '@/pages/settings/security/rules'

test.each([
  ['123456', '123456'],
  ['1234567', '123****67'],
])('QQ %s shows as %s', (qq, shown) => expect(maskQQ(qq)).toBe(shown))

test.each([
  ['linbei@a.cn', 'li***@a.cn'],
  ['l@a.cn', 'l***@a.cn'],
  ['@a.cn', '****@a.cn'],
  ['a@b@c', 'a@b@c'],
  ['', ''],
])('the address "%s" shows as "%s"', (email, shown) => expect(maskEmail(email)).toBe(shown))

test.each([
  [false, true, 4, 'theme-warning'],
  [true, false, 3, 'theme-danger'],
  [true, true, 1, 'theme-danger'],
  [true, true, 2, 'theme-warning'],
  [true, true, 3, 'theme-warning'],
  [true, true, 4, 'theme-safe'],
])('known %s, secondary password %s, %i protections: %s', (known, set, count, theme) =>
  expect(securityLevel(known, set, count).theme).toBe(theme),
)

test.each([
  ['12345', '12345', undefined, '6位纯数字'],
  ['１３５７９０', '', undefined, '6位纯数字'],
  ['777777', '777777', undefined, '请勿使用'],
  ['456789', '456789', undefined, '请勿使用'],
  ['543210', '543210', undefined, '请勿使用'],
  ['246802', '246803', undefined, '不一致'],
  ['246802', '246802', '', '原二次密码'],
  ['246802', '246802', '246802', '不能与原'],
  ['890123', '890123', undefined, 'fine'],
  ['210987', '210987', '246802', 'fine'],
])('secondary password %s, again %s, old %s: %s', (password, repeated, old, problem) =>
  expect(secondaryPasswordProblem(password, repeated, old) ?? 'fine').toContain(problem),
)
