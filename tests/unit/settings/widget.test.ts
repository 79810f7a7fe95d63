import { expect, test, vi } from 'vitest'
import { syncToNative } from '@/pages/desktop-widget/sync'
import { storage } from '@/platform/storage'
import type { WidgetPlugin } from '@/platform/widget'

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
