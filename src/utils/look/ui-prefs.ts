/*
 * Stores the interface preferences and turns them into classes and custom properties on the
 * document's root element. Reading merges the stored values over the defaults, so a partial or
 * older record still yields a complete set. Saving and resetting follow the same path: storage
 * first, then the document, then the 'ui-prefs-changed' event. The tables of labels also define
 * the permitted values, since the types in `UiPrefs` are taken from their keys.
 */
import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'
import { SHORTCUT_CATALOG } from './shortcuts'

/** The order of each table is the order in which the editors offer its choices. */
export const UI_PRESETS = {
  simple: { label: '简约', tabStyle: 'minimal', cardStyle: 'outline', shortcutCols: 5, pressFeedback: 'dim' },
  classic: { label: '经典', tabStyle: 'classic', cardStyle: 'float', shortcutCols: 4, pressFeedback: 'bounce' },
  glass: { label: '通透', tabStyle: 'capsule', cardStyle: 'glass', shortcutCols: 4, pressFeedback: 'bounce' },
  vivid: { label: '活力', tabStyle: 'line', cardStyle: 'block', shortcutCols: 4, pressFeedback: 'sink' },
  round: { label: '圆润', tabStyle: 'float', cardStyle: 'float', shortcutCols: 4, pressFeedback: 'bounce' },
  pure: { label: '纯净', tabStyle: 'expand', cardStyle: 'outline', shortcutCols: 5, pressFeedback: 'none' },
} as const

/**
 * Has the same keys as `UI_PRESETS`; a preset without an entry here would get the fallback of
 * 18rpx in `applyUiPrefs`.
 */
export const PRESET_RADIUS = {
  simple: '12rpx',
  classic: '18rpx',
  glass: '22rpx',
  vivid: '16rpx',
  round: '28rpx',
  pure: '10rpx',
} as const
/**
 * Durations for the keys of `ANIM_SPEED_LABELS`; a speed that is missing here runs at .42s.
 */
export const ANIM_SPEED_CSS = { slow: '1.35s', normal: '.42s', snappy: '.28s', instant: '.08s' } as const

export const PAGE_TRANSITION_LABELS = {
  slide: '轻滑',
  left: '左滑',
  stack: '层叠',
  fade: '淡入',
  zoom: '缩放',
  rise: '上浮',
  drop: '落下',
  pop: '弹出',
  flip: '翻转',
  none: '无',
} as const
export const ENTER_ANIM_LABELS = {
  rise: '上浮',
  fade: '淡入',
  zoom: '缩放',
  slide: '侧滑',
  drop: '下落',
  bounce: '弹入',
  flip: '翻转',
  blur: '虚化',
  none: '无',
} as const
export const ANIM_SPEED_LABELS = { slow: '舒缓', normal: '标准', snappy: '利落', instant: '极速' } as const
export const PRESS_FEEDBACK_LABELS = {
  bounce: '回弹',
  sink: '下沉',
  dim: '变暗',
  pop: '放大',
  jelly: '果冻',
  none: '无',
} as const
export const HAPTIC_LABELS = { normal: '标准', soft: '轻柔', off: '关闭' } as const
export const TAB_STYLE_LABELS = {
  classic: '经典',
  capsule: '胶囊',
  float: '悬浮',
  line: '指示线',
  minimal: '极简',
  expand: '展开',
} as const
export const TAB_SWITCH_LABELS = { slide: '平移', fade: '淡入', cover: '覆盖', rise: '上浮', none: '无' } as const
export const CARD_STYLE_LABELS = {
  follow: '跟随首页',
  outline: '描边',
  float: '浮起',
  glass: '通透',
  block: '色块',
} as const

export const SPLASH_ANIMS = ['classic', 'particle', 'wave', 'sweep', 'type', 'minimal'] as const
export type SplashAnim = (typeof SPLASH_ANIMS)[number]

export interface UiPrefs {
  preset: keyof typeof UI_PRESETS
  cardStyle: keyof typeof CARD_STYLE_LABELS
  tabStyle: keyof typeof TAB_STYLE_LABELS
  tabSwitch: keyof typeof TAB_SWITCH_LABELS
  shortcutCols: 4 | 5
  smartSort: boolean
  shortcuts: string[]
  pageTransition: keyof typeof PAGE_TRANSITION_LABELS
  enterAnim: keyof typeof ENTER_ANIM_LABELS
  animSpeed: keyof typeof ANIM_SPEED_LABELS
  pressFeedback: keyof typeof PRESS_FEEDBACK_LABELS
  haptic: keyof typeof HAPTIC_LABELS
  soundOn: boolean
  soundSplash: boolean
  soundOp: boolean
  soundClick: boolean
  soundStyle: 'crisp' | 'soft' | 'electronic'
  soundVolume: 'low' | 'mid' | 'high'
  /**
   * 'random' isn't an animation itself: `pickSplashAnim` resolves it to one of `SPLASH_ANIMS`.
   */
  splashAnim: SplashAnim | 'random'
}

export const UI_PREFS_KEY = 'norv_ui_prefs'

declare module '@/platform/storage' {
  interface StoredValues {
    [UI_PREFS_KEY]: Partial<UiPrefs>
  }
}
declare module '@/platform/events' {
  interface AppEvents {
    'ui-prefs-changed': UiPrefs
  }
}

export const DEFAULT_SHORTCUTS = ['app', 'qiandao', 'netdisk', 'kami', 'shop', 'visualization', 'wallet', 'recharge']

export const DEFAULT_UI_PREFS: Readonly<UiPrefs> = {
  preset: 'classic',
  cardStyle: 'follow',
  tabStyle: 'classic',
  tabSwitch: 'slide',
  shortcutCols: 4,
  smartSort: false,
  shortcuts: DEFAULT_SHORTCUTS,
  pageTransition: 'rise',
  enterAnim: 'rise',
  animSpeed: 'normal',
  pressFeedback: 'bounce',
  haptic: 'normal',
  soundOn: true,
  soundSplash: true,
  soundOp: true,
  soundClick: true,
  soundStyle: 'crisp',
  soundVolume: 'mid',
  splashAnim: 'random',
}

/** Always read from storage, never cached, so every caller sees the latest change. */
export function loadUiPrefs(): UiPrefs {
  const stored = storage.get(UI_PREFS_KEY)
  // Stored values come last and so override the defaults. A stored null passes the `typeof` test,
  // but spreading it adds nothing.
  const prefs: UiPrefs = { ...DEFAULT_UI_PREFS, ...(typeof stored === 'object' ? stored : {}) }
  // An empty list counts as not set and gives the default shortcuts.
  const shortcuts = Array.isArray(prefs.shortcuts) && prefs.shortcuts.length ? prefs.shortcuts : DEFAULT_SHORTCUTS
  // Drops duplicates and keys that the catalogue doesn't have. It also makes a new array, so
  // callers can't change `DEFAULT_SHORTCUTS` through the result.
  prefs.shortcuts = [...new Set(shortcuts)].filter(key => SHORTCUT_CATALOG.some(entry => entry.key === key))
  // Anything but the number 5 becomes 4, even the text '5'.
  if (prefs.shortcutCols !== 5) prefs.shortcutCols = 4
  return prefs
}

/**
 * Merges the change into what is stored now, so callers pass only what differs. The full set is
 * written back, and the document is up to date before listeners hear of it.
 */
export function saveUiPrefs(partial: Partial<UiPrefs> = {}): UiPrefs {
  const prefs = { ...loadUiPrefs(), ...partial }
  storage.set(UI_PREFS_KEY, prefs)
  applyUiPrefs(prefs)
  emit('ui-prefs-changed', prefs)
  return prefs
}

export function resetUiPrefs() {
  // Must come first: both calls below read storage again and find the defaults only once the entry
  // is gone.
  storage.remove(UI_PREFS_KEY)
  applyUiPrefs()
  emit('ui-prefs-changed', loadUiPrefs())
}

/** Looks up a stored key, with a fallback for values written by another version of the app. */
export function pick<Table extends object, Value>(
  table: Table,
  key: PropertyKey,
  fallback: Value,
): Table[keyof Table] | Value {
  // `Object.hasOwn` ignores inherited names, so a stored key such as 'toString' gives the fallback
  // and not a function.
  return Object.hasOwn(table, key) ? table[key as keyof Table] : fallback
}

/**
 * Must list each group in `classes` below. The old class of an unlisted group would stay beside
 * the new one.
 */
const ROOT_CLASS = /^ui-(tab|card|press|speed|enter|preset|trans)-/

/** Sets the preferences as classes on the document; the style sheet does the rest. */
export function applyUiPrefs(prefs = loadUiPrefs()) {
  const root = document.documentElement
  // Changing the tab style from 'line' to 'float' must remove ui-tab-line, or both rules would
  // apply.
  root.classList.remove(...[...root.classList].filter(name => ROOT_CLASS.test(name)))
  const classes = {
    preset: prefs.preset || 'classic',
    tab: prefs.tabStyle || 'classic',
    card: effectiveCardStyle(prefs),
    press: prefs.pressFeedback || 'bounce',
    speed: prefs.animSpeed || 'normal',
    enter: prefs.enterAnim || 'rise',
    trans: prefs.pageTransition || 'rise',
  }
  // A stored value with a blank would make `classList.add` throw and stop the app from starting.
  root.classList.add(...Object.entries(classes).map(([group, value]) => `ui-${group}-${value}`.replace(/\s+/g, '-')))
  root.style.setProperty('--ui-anim', pick(ANIM_SPEED_CSS, prefs.animSpeed, '.42s'))
  // `rpx` reads the leading number and divides it by 100, so '18rpx' becomes '0.18rem'.
  root.style.setProperty('--ui-radius', rpx(pick(PRESET_RADIUS, prefs.preset, '18rpx')))
}

/** Converts rpx for styles set in code; style sheets are converted at build time. */
export const rpx = (length: string | number) => `${Number.parseFloat(String(length)) / 100}rem`

/**
 * 'follow' takes the preset's card style: with 'vivid' it gives 'block'. An unknown preset counts
 * as classic and gives 'float'.
 */
export function effectiveCardStyle(prefs = loadUiPrefs()) {
  return prefs.cardStyle && prefs.cardStyle !== 'follow'
    ? prefs.cardStyle
    : pick(UI_PRESETS, prefs.preset, UI_PRESETS.classic).cardStyle
}

/**
 * With 'random' each call draws again, so two calls can differ. A draw of 0.5 gives index 3 of 6,
 * 'sweep'. An unknown stored name gives 'classic'.
 */
export function pickSplashAnim(prefs = loadUiPrefs()): SplashAnim {
  if (prefs.splashAnim === 'random') return SPLASH_ANIMS[Math.floor(Math.random() * SPLASH_ANIMS.length)] ?? 'classic'
  return SPLASH_ANIMS.includes(prefs.splashAnim) ? prefs.splashAnim : 'classic'
}

export function describeHomeStyle(prefs = loadUiPrefs()) {
  return `${pick(UI_PRESETS, prefs.preset, { label: '自定义' }).label}搭配 · ${prefs.shortcuts.length} 个快捷操作`
}

/**
 * The fallback '上浮' is the label of 'rise', the default for both settings.
 */
export function describeMotion(prefs = loadUiPrefs()) {
  return `${pick(PAGE_TRANSITION_LABELS, prefs.pageTransition, '上浮')}切换 · ${pick(ENTER_ANIM_LABELS, prefs.enterAnim, '上浮')}入场`
}
