import { Haptics, ImpactStyle } from '@capacitor/haptics'

/** A short pulse; does nothing where vibration isn't supported. */
export function vibrate(strength: 'light' | 'medium') {
  Haptics.impact({ style: strength === 'light' ? ImpactStyle.Light : ImpactStyle.Medium }).catch(() => {})
}
