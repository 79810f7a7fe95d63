import { expect, test, vi } from 'vitest'
import { resetWidget, syncToNative } from '@/utils/app/widget'
import { storage } from '@/platform/storage'
import type { WidgetPlugin } from '@/platform/widget'

const native = vi.hoisted(() => ({ saveConfig: vi.fn(), update: vi.fn() }))
vi.mock('@/platform/widget', () => ({ widgetPlugin: () => native }))

test('the widget ends up with the style chosen last, however long an earlier sync takes', async () => {
  const widget = { saved: '', shown: '' }
  let release = () => {}
  const held = new Promise<void>(resolve => release = resolve)
  const plugin: WidgetPlugin = {
    renderPreview: vi.fn(),
    async saveConfig({ layout }) {
      if (layout === 'large_stats') await held
      widget.saved = layout
    },
    update: async ({ layout }) => widget.shown = layout,
  }
  const choose = (layout: string) => storage.set('desktop_widget_layout', layout) && syncToNative(plugin, {})

  const slow = choose('large_stats')
  await choose('large_grid')
  expect(widget.shown).toBe('large_grid')
  release()
  await slow
  expect(widget).toEqual({ saved: 'large_grid', shown: 'large_grid' })
})

test('after a sign-out the widget has neither the figures nor the token that stays on the phone', async () => {
  storage.set('user_token', 'kept')
  storage.set('manual_logout', '1')
  await resetWidget()
  expect(native.saveConfig.mock.lastCall).toMatchObject([{ token: '' }])
  expect(native.update.mock.lastCall?.[0].data).toEqual({})
})
