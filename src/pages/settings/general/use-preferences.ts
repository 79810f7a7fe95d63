/*
 * Turns the stored preferences into the texts of the settings rows and offers sheets to change
 * them. The changes go out to the storage helpers and aren't written to `shown` here; `sync` reads
 * everything again when the page shows or when a setting or the storage reports a change.
 * Switching the app mode has its own path, with a question in place of a sheet.
 */
import { reactive } from 'vue'
import { isOn } from '@/api/system/app-config'
import { confirmOperation, showActionSheet, showToast } from '@/platform/dialogs'
import { useEvent } from '@/platform/events'
import { onShow } from '@/platform/pages'
import { enterAppMode, getAppMode, saveAppMode } from '@/utils/account/app-mode'
import { describeDelay, readArrivalDelay, type TransferKind } from '@/utils/account/arrival-delay'
import { changeAppSetting, readAppSettings } from '@/utils/app/settings'
import { setDisplayMode } from '@/utils/look/display-mode'
import { describeHomeStyle, describeMotion } from '@/utils/look/ui-prefs'
import { musicConfig } from '@/utils/sound/music'

/**
 * The order of the keys is the order on the sheet. The rows use the shorter names in the next
 * table, which needs the same keys.
 */
const THEMES = { auto: '跟随系统', dark: '深色模式', light: '浅色模式' }
const THEME_STATES = { auto: '跟随系统', dark: '深色', light: '浅色' }
export const DISPLAY_MODES = { classic: '经典模式', simple: '简洁模式' }
const BROWSERS = { builtin: '内置浏览器', system: '系统浏览器' }
export const APP_MODES = { developer: '开发者模式', agent: '代理商模式' }

const delayText = (kind: TransferKind) => describeDelay(kind, readArrivalDelay(kind)).text

function readPreferences() {
  // With no mode stored the app counts as 'developer', so the switch offers 'agent'.
  const appMode = getAppMode() || 'developer'
  const { notification, music, theme, browser_mode } = readAppSettings()
  return {
    notificationOn: notification,
    musicEnabled: music,
    theme: THEME_STATES[theme],
    browser: BROWSERS[browser_mode],
    homeStyleSummary: describeHomeStyle(),
    motionSummaryText: describeMotion(),
    delays: `转账：${delayText('transfer')} · 应用：${delayText('app')}`,
    appMode,
    otherMode: appMode === 'agent' ? ('developer' as const) : ('agent' as const),
  }
}

/**
 * A function, so that each call sees the music settings as they are then, not as they were on
 * import.
 */
export const musicAvailable = () => isOn(musicConfig.value?.enabled)

/** The stored preferences as the rows show them, and the sheets that change them. */
export function usePreferences() {
  const shown = reactive(readPreferences())
  // Fills the same reactive object instead of replacing it, since the rows hold on to that one.
  const sync = () => Object.assign(shown, readPreferences())
  onShow(sync)
  useEvent('app-setting-changed', sync)
  useEvent('storage-cleared', sync)

  // The sheet answers with an index, and keys and values share their order: index 1 in `THEMES` is
  // 'dark', and the message says "已切换为深色模式". A dismissed sheet gives -1 and so no value, and
  // nothing is applied.
  async function choose<Value extends string>(names: Record<Value, string>, apply: (value: Value) => unknown) {
    const value = (Object.keys(names) as Value[])[(await showActionSheet(Object.values(names))) ?? -1]
    if (!value) return
    apply(value)
    showToast({ title: `已切换为${names[value]}` })
  }

  async function switchAppMode() {
    // Taken before the question, so a `sync` while it is open can't make the switch differ from
    // the mode the user agreed to.
    const { otherMode } = shown
    if (
      !(await confirmOperation({
        variant: 'ios',
        title: '切换模式',
        message: `确定切换到${APP_MODES[otherMode]}吗？`,
        confirmText: '切换',
      }))
    )
      return
    saveAppMode(otherMode)
    await enterAppMode(otherMode)
  }

  return {
    shown,
    switchTheme: () => choose(THEMES, theme => changeAppSetting('theme', theme)),
    switchHomeDisplayMode: () => choose(DISPLAY_MODES, setDisplayMode),
    switchBrowserMode: () => choose(BROWSERS, mode => changeAppSetting('browser_mode', mode)),
    switchAppMode,
  }
}
