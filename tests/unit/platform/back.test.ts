import { expect, test } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { listenToSystemBack, lockOverlaysBelow, useBackClose } from '@/platform/back'

test('the way back closes what lies on top, not what came last beneath it, nor what is behind the loading layer', async () => {
  listenToSystemBack(() => {})
  const open = ref<string[]>([])
  const scope = effectScope()
  scope.run(() => {
    for (const [name, height] of [
      ['question', 1090],
      ['receipt', 1100],
      ['sheet', 0],
      ['picker', 0],
    ] as const) {
      useBackClose(
        () => open.value.includes(name),
        () => (open.value = open.value.filter(other => other !== name)),
        height,
      )
    }
  })
  for (const name of ['picker', 'sheet', 'receipt', 'question']) {
    open.value = [...open.value, name]
    await nextTick()
  }
  const left: string[] = []
  lockOverlaysBelow(1050, () => left.length < 3)
  while (open.value.length) {
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
    await nextTick()
    left.push(open.value.join(' '))
  }
  expect(left).toEqual(['picker sheet question', 'picker sheet', 'picker sheet', 'picker', ''])
  scope.stop()
})
