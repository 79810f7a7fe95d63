/*
 * Runs the page on which a desktop widget's look is chosen. The loaded figures feed both the
 * pictures rendered by the native plugin and the widget itself. Choosing a layout stores it and
 * updates the widget quietly, while `applyToWidget` does the update on request and tells the
 * outcome. Without the plugin, choosing still works but nothing is rendered or synced.
 */
import { computed, reactive, ref, watch } from 'vue'
import { readWidgetFigures } from '@/api/system/dashboard'
import { readFields } from '@/api/read'
import { callApi } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { logMessage } from '@/platform/log'
import { storage } from '@/platform/storage'
import { previewAddress, widgetPlugin } from '@/platform/widget'
import { useLatest } from '@/utils/request/latest'
import { sizeOf, STYLES, type WidgetStyle } from './styles'
import { chosenLayout, syncToNative } from '@/utils/app/widget'

export function useWidget() {
  const source = useLatest(() => callApi('app_desktop_widget_data', {}), readFields, { refused: '获取失败' })
  const figures = computed(() => source.data && readWidgetFigures(source.data))
  const layout = ref(chosenLayout())
  // The size isn't stored but follows from the layout. Setting it selects that size's first style:
  // "small" gives `small_compact`.
  const size = computed({ get: () => sizeOf(layout.value), set: size => selectLayout(STYLES[size][0]) })
  const previewImages = ref<Record<string, string>>({})
  const applying = ref(false)

  // Previews are rendered one at a time, and runs are queued.
  let rendering = Promise.resolve()
  // A queued run reads the figures and the size when it starts, not when it was queued, so the
  // last run renders the current state.
  watch([() => source.data, size], () => (rendering = rendering.then(renderCurrentPreviews)))

  async function renderCurrentPreviews() {
    const { data } = source
    const plugin = widgetPlugin()
    if (!data || !plugin) return
    // Starting from a copy keeps the pictures of the other size, and the former picture of a
    // layout whose rendering fails.
    const pictures = { ...previewImages.value }
    for (const { value } of STYLES[size.value]) {
      const result = await plugin
        .renderPreview({ layout: value, data, width: sizeOf(value) === 'small' ? 330 : 750, height: 330 })
        .catch(() => undefined)
      if (result?.code === 0 && result.path) pictures[value] = previewAddress(result.path)
    }
    // Assigned once at the end, so the new pictures appear together.
    previewImages.value = pictures
  }

  function selectLayout({ value, name }: WidgetStyle) {
    if (value === layout.value) return
    // Stored before the sync below, which is passed the figures but not the layout.
    storage.set('desktop_widget_layout', (layout.value = value))
    showToast({ title: `已选择${name}` })
    const plugin = widgetPlugin()
    // The choice is already saved, so a failed sync is only logged and doesn't disturb the viewer.
    if (plugin && source.data)
      syncToNative(plugin, source.data).catch(error => logMessage('error', 'desktop-widget', error))
  }

  async function applyToWidget() {
    const plugin = widgetPlugin()
    if (!plugin) return showToast({ title: '请在 App 内使用桌面组件功能' })
    if (!source.data) return
    applying.value = true
    // The second handler turns a failed sync into a message instead of a throw, so `applying` is
    // reset in both cases.
    showToast(
      await syncToNative(plugin, source.data).then(
        () => ({ title: '已同步到桌面', icon: 'success' as const }),
        () => ({ title: '同步失败，请重试' }),
      ),
    )
    applying.value = false
  }

  return reactive({ source, figures, layout, size, previewImages, applying, selectLayout, applyToWidget })
}
