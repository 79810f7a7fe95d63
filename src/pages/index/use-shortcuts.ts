/*
 * Builds the home page's shortcut tiles and opens the tapped one. Preferences and usage counts are
 * read from storage together and held as a snapshot, which is renewed when the page shows. A tap
 * adds to the stored count but not to the snapshot, so a new order appears only on the next show.
 */
import { computed, shallowRef, type Ref } from 'vue'
import { readNumber } from '@/api/read'
import { onShow } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { account } from '@/utils/account/account'
import { openProtectedPage } from '@/utils/account/protected-page'
import {
  findShortcut,
  loadShortcutUsage,
  SHORTCUT_USAGE_KEY,
  type ShortcutEntry,
  type ShortcutUsage,
} from '@/utils/look/shortcuts'
import { loadUiPrefs, type UiPrefs } from '@/utils/look/ui-prefs'
import { push } from '@/utils/page/navigation'
import { playHaptic, playUiSound } from '@/utils/sound/ui-sounds'

/**
 * The lowest power that gets advanced entries: 3 does, 2 doesn't.
 */
const ADVANCED_LEVEL = 3

/** The chosen shortcuts that this member may use, in his order or the most used first. */
export function listShortcuts(
  { shortcuts, smartSort }: Pick<UiPrefs, 'shortcuts' | 'smartSort'>,
  usage: ShortcutUsage,
  power: number,
) {
  // Sorts a copy, since sort would reorder the saved preferences in place. Equal counts keep the
  // member's own order: a, b, c used 1, 4, 1 times become b, a, c.
  const keys = smartSort ? [...shortcuts].sort((a, b) => readNumber(usage[b]) - readNumber(usage[a])) : shortcuts
  // Keys that findShortcut doesn't know are dropped.
  return keys.flatMap(key => findShortcut(key) ?? []).filter(({ advanced }) => !advanced || power >= ADVANCED_LEVEL)
}

/**
 * Laid over the check-in entry once today's is done; key and url stay, so the tile still opens its
 * page.
 */
const CHECKED_IN = { name: '已签到', desc: '今日已成功签到！', icon: '/static/res/opli.png' }

export function useShortcuts(isQdToday: Ref<boolean>) {
  // Read only when home shows: tiles must not change places under the finger that taps them.
  const read = () => ({ prefs: loadUiPrefs(), usage: loadShortcutUsage() })
  const chosen = shallowRef(read())
  onShow(() => (chosen.value = read()))

  function runShortcut({ key, url, protect }: ShortcutEntry) {
    // Read afresh, because the snapshot may lack earlier taps and saving from it would lose them.
    const usage = loadShortcutUsage()
    storage.set(SHORTCUT_USAGE_KEY, { ...usage, [key]: readNumber(usage[key]) + 1 })
    playHaptic()
    playUiSound('click')
    if (protect) openProtectedPage(url)
    else void push(url)
  }

  return {
    runShortcut,
    shortcutCols: computed(() => chosen.value.prefs.shortcutCols),
    homeShortcuts: computed(() =>
      listShortcuts(chosen.value.prefs, chosen.value.usage, account.userInfo.power).map(entry =>
        entry.key === 'qiandao' && isQdToday.value ? { ...entry, ...CHECKED_IN } : entry,
      ),
    ),
  }
}
