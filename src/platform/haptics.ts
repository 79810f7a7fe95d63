import { Haptics, ImpactStyle } from '@capacitor/haptics'

/** A short pulse; a phone without a motor just doesn't. */
export function vibrate(strength: 'light' | 'medium') {
  Haptics.impact({ style: strength === 'light' ? ImpactStyle.Light : ImpactStyle.Medium }).catch(() => {})
}
