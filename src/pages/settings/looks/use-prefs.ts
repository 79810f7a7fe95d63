import { shallowRef } from 'vue'
import { useEvent } from '@/platform/events'
import { onShow } from '@/platform/pages'
import { loadUiPrefs } from '@/utils/look/ui-prefs'

/** The preferences as they are stored, whoever changes them. */
export function usePrefs() {
  const prefs = shallowRef(loadUiPrefs())
  const read = () => (prefs.value = loadUiPrefs())
  onShow(read)
  useEvent('ui-prefs-changed', read)
  return prefs
}

/** A table of labels as a list, in its order. */
export const optionsOf = <Value extends string, Label>(labels: Record<Value, Label>) =>
  (Object.keys(labels) as Value[]).map(value => ({ value, label: labels[value] }))
