/*
 * Accepts sound and haptic calls without playing anything; omitted preferences are still loaded.
 */
import { loadUiPrefs, type UiPrefs } from './ui-prefs'

export function playUiSound(_kind: 'click' | 'op' | 'splash', _prefs: UiPrefs = loadUiPrefs(), _force = false) {}
export function playHaptic(_prefs: UiPrefs = loadUiPrefs()) {}
