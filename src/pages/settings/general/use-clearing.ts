/*
 * Shows how much space the app uses and clears it in one of two ways, picked from a sheet. Each
 * way asks for consent and then runs `clear` with its own step for the storage; the saved files go
 * in both cases. The size is measured again afterwards and each time the page shows.
 */
import { ref } from 'vue'
import { confirmOperation, dangerQuestion, showActionSheet, showLoading, showToast } from '@/platform/dialogs'
import { removeSavedFile, savedFiles } from '@/platform/files'
import { onShow, useLater } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { forgetAppMode } from '@/utils/account/app-mode'
import { clearAllData, clearStorage, type StoredKey } from '@/utils/app/clear-storage'
import { redirect } from '@/utils/page/navigation'

/**
 * Goes to `clearStorage` as what to keep. A new key that must outlast a cache clearing, such as a
 * setting, has to be added here.
 */
const CACHE_KEEP_KEYS: StoredKey[] = [
  'user_token',
  'user_uid',
  'user_name',
  'user_qq',
  'user_email',
  'last_login_email',
  'manual_logout',
  'setting_notification',
  'setting_browser_mode',
  'app_error_msg',
  'theme_manual',
  'home_display_mode',
  'music_manual_off',
  'ai_ip_hidden',
  'mine_user_cache',
  'captcha_config',
  'norv_ui_prefs',
  'norv_shortcut_usage',
  'norv_app_mode',
]

/**
 * Rounds to whole KB before choosing the unit: 1,536 bytes give "2KB", 1,572,864 give "1.5MB", and
 * fewer than 512 give "0KB".
 */
export function formatCacheSize(bytes: number) {
  const kb = Math.round(bytes / 1024)
  return kb < 1024 ? `${kb}KB` : `${(kb / 1024).toFixed(1)}MB`
}

/** The app's storage use, and the two ways to clear it. */
export function useClearing() {
  // Counts the storage alone at first, as the files can only be listed asynchronously;
  // `calcCacheSize` adds them.
  const cacheSize = ref(formatCacheSize(storage.size()))
  const later = useLater()

  async function calcCacheSize() {
    cacheSize.value = formatCacheSize((await savedFiles()).reduce((sum, { size }) => sum + size, storage.size()))
  }
  onShow(calcCacheSize)

  async function clear(stored: () => unknown, title: string) {
    const done = showLoading({ title })
    try {
      // One after the other, so that the new size is taken when storage and files are both gone.
      // If a step throws, the loading sign still closes, and the caller's success message is
      // skipped.
      await stored()
      await Promise.all((await savedFiles()).map(({ name }) => removeSavedFile(name)))
      await calcCacheSize()
    } finally {
      done()
    }
  }

  async function doClearCache() {
    if (
      !(await confirmOperation({
        variant: 'ios',
        title: '清除缓存',
        message: '确定要清除缓存吗？登录状态及设置将被保留。',
        confirmText: '确定',
      }))
    )
      return
    await clear(() => clearStorage(CACHE_KEEP_KEYS), '正在清除...')
    showToast({ title: '缓存已清除', icon: 'success' })
  }

  async function doClearAll() {
    if (
      !(await confirmOperation(
        dangerQuestion(
          '清空所有数据',
          '确定要清空所有数据吗？这将清除登录状态、缓存及所有本地数据，需重新登录。',
          '确定',
        ),
      ))
    )
      return
    forgetAppMode()
    await clear(clearAllData, '正在清空...')
    showToast({ title: '已清空所有数据', icon: 'success' })
    // Leaves the message on screen for a moment before the page changes.
    later(1000, () => redirect('/pages/mine/mine'))
  }

  async function clearCache() {
    // The functions must stand in the order of the labels. A dismissed sheet gives index -1, which
    // finds no function, so nothing runs.
    await [doClearCache, doClearAll][(await showActionSheet(['清理缓存', '清空所有数据'])) ?? -1]?.()
  }

  return { cacheSize, clearCache }
}
