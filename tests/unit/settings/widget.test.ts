import { expect, test, vi } from 'vitest'
import { keepWidgetWithAccount, syncToNative } from '@/utils/app/widget'
import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'
import type { WidgetPlugin } from '@/platform/widget'

const native = vi.hoisted(() => ({ saveConfig: vi.fn(async (_config: object) => {}), update: vi.fn() }))
vi.mock('@/platform/widget', () => ({ widgetPlugin: () => native }))

test('the widget ends up with the style chosen last, however long an earlier sync takes', async () => {
  const widget = { saved: '', shown: '' }
  let release = () => {}
  const held = new Promise<void>(resolve => (release = resolve))
  const plugin: WidgetPlugin = {
    renderPreview: vi.fn(),
    async saveConfig({ layout }) {
      if (layout === 'large_stats') await held
      widget.saved = layout
    },
    update: async ({ layout }) => (widget.shown = layout),
  }
  const choose = (layout: string) => storage.set('desktop_widget_layout', layout) && syncToNative(plugin, {})

  const slow = choose('large_stats')
  await choose('large_grid')
  expect(widget.shown).toBe('large_grid')
  release()
  await slow
  expect(widget).toEqual({ saved: 'large_grid', shown: 'large_grid' })
})

test('the widget keeps its figures when the same account signs in again, and loses them to another account or a sign-out', async () => {
  storage.set('user_token', 'first')
  storage.set('user_uid', 7)
  keepWidgetWithAccount()
  for (const [change, token, emptied] of [
    [() => storage.set('user_token', 'second'), 'second', false],
    [() => storage.set('user_token', 'other') && storage.set('user_uid', 8), 'other', true],
    [() => storage.set('manual_logout', '1'), '', true],
  ] as const) {
    native.update.mockClear()
    change()
    emit('account-changed')
    await new Promise(resolve => setTimeout(resolve))
    expect(native.saveConfig.mock.lastCall).toMatchObject([{ token }])
    expect(native.update.mock.calls.map(([{ data }]) => data)).toEqual(emptied ? [{}] : [])
  }
})
