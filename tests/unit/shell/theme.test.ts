/*
 * Plays a phone whose system theme can be switched, and checks that the page's class and the
 * system bars agree before and after the switch. The mocks share one `phone` object, which holds
 * the system's state, the last bar style and the registered listener.
 */
import { expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { followSystemTheme, initTheme } from '@/utils/look/theme'

const phone = vi.hoisted(() => ({ dark: false, bars: '', turn: (_dark: boolean) => {} }))
vi.mock('@/platform/system-theme', () => ({
  systemIsDark: () => phone.dark,
  onSystemThemeChange: (listener: typeof phone.turn) => (phone.turn = listener),
}))
vi.mock('@/platform/screen', () => ({ styleSystemBars: (dark: boolean) => (phone.bars = dark ? 'dark' : 'light') }))

// Puts the real listener into `phone.turn`, which does nothing until then; all rows share this one
// registration.
followSystemTheme()

test.each([
  [undefined, ['light', 'dark']],
  ['auto', ['light', 'dark']],
  ['dark', ['dark', 'dark']],
  ['light', ['light', 'light']],
] as const)('with the choice %s a phone that turns dark shows %j, its own bars included', (choice, looks) => {
  storage.clear()
  if (choice) storage.set('theme_manual', choice)
  phone.dark = false
  initTheme()
  const look = () => [document.documentElement.classList.contains('dark-mode') ? 'dark' : 'light', phone.bars]
  expect(look()).toEqual([looks[0], looks[0]])
  phone.turn(true)
  expect(look()).toEqual([looks[1], looks[1]])
})
