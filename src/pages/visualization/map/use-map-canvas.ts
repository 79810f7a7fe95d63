/*
 * Hands the canvas to a worker and sends it the scope, the outlines and the picture's settings,
 * each again when what it was built from changes. No answers are read from the worker, so a tap is
 * resolved here, with a chart of the page's own. The view outlives the canvas, so the end of this
 * scope must also stop its turning.
 */
import { computed, onMounted, onScopeDispose, reactive, ref, watch, watchEffect, type Ref } from 'vue'
import { onHide, onShow, usePage } from '@/platform/pages'
import { chinaChart } from './china'
import { globeChart } from './globe'
import type { Point } from './outlines'
import type { PainterOrder } from './painter.worker'
import { turned, type Scene } from './scene'
import type { MapView } from './use-map-view'

/** A worker draws the map and turns the globe; the page only sends it changes. */
export function useMapCanvas(
  canvas: Readonly<Ref<HTMLCanvasElement | null>>,
  view: MapView,
  beacons: Readonly<Ref<Scene['beacons']>>,
) {
  const size = reactive({ width: 0, height: 0 })
  const regions = computed(() => view.regions[view.mapScope] ?? [])
  // Copies the rotation because `postMessage` can't clone Vue's reactive proxies.
  const scene = (): Scene => ({
    ...size,
    zoom: view.mapZoom,
    selected: view.selected,
    rotation: { ...view.worldRotation },
    beacons: beacons.value,
  })

  const painter = new Worker(new URL('./painter.worker.ts', import.meta.url), { type: 'module' })
  const tell = (order: PainterOrder, ...transfer: Transferable[]) => painter.postMessage(order, { transfer })
  // Kept apart from the picture, so a pan or zoom doesn't clone all outlines again.
  watchEffect(() => tell({ scope: view.mapScope, regions: regions.value }))
  watchEffect(() =>
    tell({
      picture: {
        scene: scene(),
        offset: [...view.mapOffset],
        density: Math.min(2, devicePixelRatio),
        turningSince: view.turningSince,
      },
    }),
  )
  watch(() => view.mapScope, view.load, { immediate: true })

  const shown = ref(usePage().shown)
  onShow(() => (shown.value = true))
  onHide(() => (shown.value = false))
  const calm = matchMedia('(prefers-reduced-motion: reduce)')
  watch(() => shown.value && view.mapScope === 'world' && !calm.matches, view.letTurn, { immediate: true })

  // Its own size, not its rectangle on the screen: the stage may be turned.
  const measuring = new ResizeObserver(
    ([entry]) => entry && Object.assign(size, { width: entry.contentRect.width, height: entry.contentRect.height }),
  )
  onMounted(() => {
    if (!canvas.value) return
    const surface = canvas.value.transferControlToOffscreen()
    // An offscreen canvas can't be cloned, so it must also stand in the transfer list.
    tell({ canvas: surface }, surface)
    measuring.observe(canvas.value)
  })
  onScopeDispose(() => {
    measuring.disconnect()
    painter.terminate()
    view.letGo()
  })

  const chart = computed(() => (view.mapScope === 'china' ? chinaChart : globeChart)(regions.value))
  function select([x, y]: Point) {
    // Reverses the pan, then the zoom about the middle: place 300, offset 20, length 400 and zoom
    // 2 give (300 - 20 - 200) / 2 + 200 = 240.
    const undo = (place: number, offset: number, length: number) =>
      (place - offset - length / 2) / view.mapZoom + length / 2
    // `worldRotation` is where the turn began. After 8 seconds the globe is 35 degrees further, so
    // the tap needs the present angle.
    const seen = { ...scene(), rotation: turned(view.worldRotation, view.turningSince) }
    view.selected =
      chart.value.regionAt([undo(x, view.mapOffset[0], size.width), undo(y, view.mapOffset[1], size.height)], seen) ??
      ''
  }

  return { size, select }
}
