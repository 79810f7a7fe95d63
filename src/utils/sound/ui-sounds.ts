/*
 * Turns the user's preferences into interface sounds and vibrations. `playUiSound` checks the
 * switches through `isAudible`, then picks a file and a volume; `playHaptic` depends on its own
 * setting alone, not on the sound switches.
 */
import { vibrate } from '@/platform/haptics'
import { playSound } from '@/platform/sound'
import { loadUiPrefs, pick, type UiPrefs } from '@/utils/look/ui-prefs'

type UiSound = 'click' | 'op' | 'splash'

const UI_SOUND_FILES = {
  crisp: '/static/res/ui-sound-crisp.wav',
  soft: '/static/res/ui-sound-soft.wav',
  electronic: '/static/res/ui-sound-electronic.wav',
}

function isAudible(kind: UiSound, { soundOn, soundSplash, soundOp, soundClick }: UiPrefs) {
  // Clicks also sound while operation sounds are on.
  return soundOn && { splash: soundSplash, op: soundOp, click: soundClick || soundOp }[kind]
}

/** `force` ignores the sound settings, for previews. */
export function playUiSound(kind: UiSound, prefs: UiPrefs = loadUiPrefs(), force = false) {
  if (!force && !isAudible(kind, prefs)) return
  // Any value other than "low" or "high" gets the middle volume.
  const volume = prefs.soundVolume === 'low' ? 0.12 : prefs.soundVolume === 'high' ? 1 : 0.48
  void playSound(pick(UI_SOUND_FILES, prefs.soundStyle, UI_SOUND_FILES.crisp), volume)
}

export function playHaptic({ haptic }: UiPrefs = loadUiPrefs()) {
  // Any other setting that isn't empty or "off" vibrates at medium strength.
  if (haptic && haptic !== 'off') vibrate(haptic === 'soft' ? 'light' : 'medium')
}
