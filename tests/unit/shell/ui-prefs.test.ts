/*
 * Follows the look and sound preferences from localStorage through loading, saving and applying to
 * their effects: classes and style properties on the root element, summary texts, sounds and
 * vibration. Sound and haptics are mocked, so the tests see which calls would reach the device.
 * Storage, root classes and recorded calls are shared by all tests and are reset before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { on } from '@/platform/events'
import { playSound } from '@/platform/sound'
import { vibrate } from '@/platform/haptics'
import { loadShortcutUsage } from '@/utils/look/shortcuts'
import {
  applyUiPrefs,
  DEFAULT_SHORTCUTS,
  DEFAULT_UI_PREFS,
  describeHomeStyle,
  describeMotion,
  effectiveCardStyle,
  loadUiPrefs,
  pickSplashAnim,
  saveUiPrefs,
  SPLASH_ANIMS,
  type UiPrefs,
} from '@/utils/look/ui-prefs'
import { playHaptic, playUiSound } from '@/utils/sound/ui-sounds'

vi.mock('@/platform/sound', () => ({ playSound: vi.fn() }))
vi.mock('@/platform/haptics', () => ({ vibrate: vi.fn() }))

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  document.documentElement.className = ''
})

/** Values as another version of the app may have stored them. */
const prefs = (fields: Record<string, unknown>) => ({ ...DEFAULT_UI_PREFS, ...fields }) as UiPrefs
/**
 * Texts are stored as they are, so that broken JSON reaches the loader; anything else is
 * serialized first, which turns null into the text "null".
 */
const store = (value: unknown) =>
  localStorage.setItem('norv_ui_prefs', typeof value === 'string' ? value : JSON.stringify(value))

// Fields are repaired one by one, so a bad one does not discard the rest. An empty shortcut list
// gives the defaults, yet a list that holds unknown names only ends up empty. Columns must be a
// known number: 5 is kept, while "5" and 3 become 4.
test.each<[string, unknown, Partial<Record<keyof UiPrefs, unknown>>]>([
  ['nothing', '', DEFAULT_UI_PREFS],
  ['a text that is no record', '{"preset":', DEFAULT_UI_PREFS],
  ['null', null, DEFAULT_UI_PREFS],
  ['a part', { preset: 'vivid' }, { preset: 'vivid', tabStyle: 'classic' }],
  ['unknown and repeated shortcuts', { shortcuts: ['kami', 'kami', 'app', 'gone'] }, { shortcuts: ['kami', 'app'] }],
  ['unknown shortcuts only', { shortcuts: ['gone'] }, { shortcuts: [] }],
  ['no shortcuts', { shortcuts: [] }, { shortcuts: DEFAULT_SHORTCUTS }],
  ['shortcuts that are no list', { shortcuts: 'app' }, { shortcuts: DEFAULT_SHORTCUTS }],
  ['five columns', { shortcutCols: 5 }, { shortcutCols: 5 }],
  ['five columns as text', { shortcutCols: '5' }, { shortcutCols: 4 }],
  ['three columns', { shortcutCols: 3 }, { shortcutCols: 4 }],
])('reads %s', (_, value, expected) => {
  store(value)
  expect(loadUiPrefs()).toMatchObject(expected)
})

test('a saved change is merged, applied and announced', () => {
  const heard = vi.fn()
  const stop = on('ui-prefs-changed', heard)
  // "dark-mode" is not a preference class and has to survive, while the old preset's class has to
  // go.
  document.documentElement.className = 'dark-mode ui-preset-old'
  saveUiPrefs({ preset: 'vivid', animSpeed: 'slow' })
  // Merging works on what was saved before: this call names neither the preset nor the speed, and
  // both must still be there at the end. The call without changes below is announced as well,
  // which makes three.
  saveUiPrefs({ pressFeedback: 'jelly' })
  saveUiPrefs()
  stop()
  const expected = { ...DEFAULT_UI_PREFS, preset: 'vivid', animSpeed: 'slow', pressFeedback: 'jelly' }
  expect(loadUiPrefs()).toEqual(expected)
  expect(heard).toHaveBeenCalledTimes(3)
  expect(heard).toHaveBeenLastCalledWith(expected)
  expect([...document.documentElement.classList]).toEqual([
    'dark-mode',
    'ui-preset-vivid',
    'ui-tab-classic',
    'ui-card-block',
    'ui-press-jelly',
    'ui-speed-slow',
    'ui-enter-rise',
    'ui-trans-rise',
  ])
  expect(document.documentElement.style.getPropertyValue('--ui-anim')).toBe('1.35s')
  expect(document.documentElement.style.getPropertyValue('--ui-radius')).toBe('0.16rem')
})

test('values that no table knows fall back, and never keep the app from starting', () => {
  // "toString" exists on every plain object by inheritance, so a bare table lookup would find a
  // function instead of nothing and the fallback would be skipped.
  const odd = prefs({
    preset: 'my own',
    animSpeed: 'warp',
    enterAnim: '',
    pageTransition: 'toString',
    cardStyle: '',
    splashAnim: 'gone',
  })
  applyUiPrefs(odd)
  // A class name with a space makes classList.add throw, so "my own" has to become "my-own" before
  // it is applied.
  expect([...document.documentElement.classList]).toEqual(
    expect.arrayContaining(['ui-preset-my-own', 'ui-speed-warp', 'ui-enter-rise']),
  )
  expect(document.documentElement.style.getPropertyValue('--ui-anim')).toBe('.42s')
  expect(document.documentElement.style.getPropertyValue('--ui-radius')).toBe('0.18rem')
  expect(effectiveCardStyle(odd)).toBe('float')
  expect(pickSplashAnim(odd)).toBe('classic')
  expect(describeHomeStyle(odd)).toBe('自定义搭配 · 8 个快捷操作')
  expect(describeMotion(odd)).toBe('上浮切换 · 上浮入场')
})

test('the summaries and the splash follow the choices', () => {
  expect(describeHomeStyle()).toBe('经典搭配 · 8 个快捷操作')
  expect(describeMotion(prefs({ pageTransition: 'flip', enterAnim: 'blur' }))).toBe('翻转切换 · 虚化入场')
  expect(pickSplashAnim(prefs({ splashAnim: 'wave' }))).toBe('wave')
  // 200 draws give the animations ample chance to come up, and comparing sets also catches a name
  // that is not in the list.
  expect(new Set(Array.from({ length: 200 }, () => pickSplashAnim()))).toEqual(new Set(SPLASH_ANIMS))
})

// "[1]" and "null" are valid JSON, so parsing alone does not sort them out; the shape has to be
// checked too.
test.each([
  ['{"app":3}', { app: 3 }],
  ['[1]', {}],
  ['nonsense', {}],
  ['null', {}],
])('counts %s as the use of shortcuts', (text, usage) => {
  localStorage.setItem('norv_shortcut_usage', text)
  expect(loadShortcutUsage()).toEqual(usage)
})

// A tap stays audible while either taps or operations are on, so switching taps off alone changes
// nothing. The master switch silences all three kinds.
test.each<[string, Partial<UiPrefs>, ('click' | 'op' | 'splash')[]]>([
  ['everything on', {}, ['click', 'op', 'splash']],
  ['the master switch off', { soundOn: false }, []],
  ['taps off, which operations keep on', { soundClick: false }, ['click', 'op', 'splash']],
  ['operations off', { soundOp: false }, ['click', 'splash']],
  ['taps and operations off', { soundClick: false, soundOp: false }, ['splash']],
  ['the splash off', { soundSplash: false }, ['click', 'op']],
])('sounds with %s', (_, switches, heard) => {
  const kinds = ['click', 'op', 'splash'] as const
  expect(
    kinds.filter(kind => {
      // Calls are cleared for each kind, so the length returned below is 0 or more for this kind
      // alone, and the filter reads it as a yes or no.
      vi.mocked(playSound).mockClear()
      playUiSound(kind, prefs(switches))
      return vi.mocked(playSound).mock.calls.length
    }),
  ).toEqual(heard)
  vi.mocked(playSound).mockClear()
  // With `true` as the third argument the sound plays whatever the switches say, even with the
  // master switch off.
  playUiSound('op', prefs(switches), true)
  expect(playSound).toHaveBeenCalledOnce()
})

test.each([
  ['crisp', 'low', 'crisp', 0.12],
  ['soft', 'mid', 'soft', 0.48],
  ['electronic', 'high', 'electronic', 1],
  ['toString', 'loud', 'crisp', 0.48],
])('the style %s at the volume %s', (soundStyle, soundVolume, file, volume) => {
  // No preferences are handed to playUiSound, so style and volume must come from what was just
  // saved. In the last row both are unknown and fall back to "crisp" and the middle volume, 0.48.
  saveUiPrefs({ soundStyle, soundVolume } as Partial<UiPrefs>)
  playUiSound('click')
  expect(playSound).toHaveBeenCalledWith(`/static/res/ui-sound-${file}.wav`, volume)
})

test.each([
  ['normal', [['medium']]],
  ['soft', [['light']]],
  ['off', []],
  ['', []],
])('vibrates for "%s"', (haptic, pulses) => {
  // The expected value lists the arguments of each call: `[['medium']]` is one pulse, and an empty
  // list means that the phone was not asked to vibrate.
  playHaptic(prefs({ haptic }))
  expect(vi.mocked(vibrate).mock.calls).toEqual(pulses)
})
