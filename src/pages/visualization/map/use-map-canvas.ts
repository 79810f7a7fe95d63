import { computed, onMounted, onScopeDispose, reactive, watch, type Ref } from 'vue'
import { onHide, onShow } from '@/platform/pages'
import { chinaChart } from './china'
import { globeChart, globeRadius } from './globe'
import type { Point } from './outlines'
import type { Scene } from './scene'
import type { MapView } from './use-map-view'

/** One turn in about 82 seconds. */
const DEGREES_A_MS = 0.35 / 80
/** The globe turns slowly: a new picture in which the land has moved less than this would only warm the phone. */
const VISIBLE_PX = 0.15

/** Draws the map at most once a frame: China when something has changed, the globe for as long as it shows. */
export function useMapCanvas(canvas: Readonly<Ref<HTMLCanvasElement | null>>, view: MapView, beacons: Readonly<Ref<Scene['beacons']>>) {
  const size = reactive({ width: 0, height: 0 })
  const chart = computed(() => {
    const regions = view.regions[view.mapScope]
    return regions?.length ? (view.mapScope === 'china' ? chinaChart : globeChart)(regions) : undefined
  })
  const scene = (): Scene => ({ ...size, zoom: view.mapZoom, selected: view.selected, rotation: { ...view.worldRotation }, beacons: beacons.value })

  function drawMap() {
    const context = canvas.value?.getContext('2d')
    if (!context || size.width < 2 || size.height < 2) return
    const density = Math.min(2, devicePixelRatio)
    const [width, height] = [Math.round(size.width * density), Math.round(size.height * density)]
    if (context.canvas.width !== width || context.canvas.height !== height) Object.assign(context.canvas, { width, height })
    context.resetTransform()
    context.clearRect(0, 0, width, height)
    const { mapZoom: zoom, mapOffset: [x, y] } = view
    context.setTransform(density * zoom, 0, 0, density * zoom, width / 2 * (1 - zoom) + x * density, height / 2 * (1 - zoom) + y * density)
    chart.value?.draw(context, scene())
  }

  const calm = matchMedia('(prefers-reduced-motion: reduce)')
  let frame = 0
  let drawnAt = 0
  let changed = false

  function step(now: number) {
    const turning = view.mapScope === 'world' && chart.value && !calm.matches
    const degrees = turning ? Math.min(100, now - drawnAt) * DEGREES_A_MS : 0
    if (changed || degrees * Math.PI / 180 * globeRadius(size) * view.mapZoom >= VISIBLE_PX) {
      view.turn(degrees)
      drawMap()
      drawnAt = now
      changed = false
    }
    frame = turning ? requestAnimationFrame(step) : 0
  }

  function redraw() {
    changed = true
    frame ||= requestAnimationFrame(step)
  }

  function stopWorldRotation() {
    cancelAnimationFrame(frame)
    frame = 0
  }

  watch(() => [chart.value, size.width, size.height, view.mapZoom, view.mapOffset, view.worldRotation, view.selected, beacons.value], redraw)
  watch(() => view.mapScope, view.load, { immediate: true })
  onShow(redraw)
  onHide(stopWorldRotation)

  // Its own size, not its rectangle on the screen: the stage may be turned.
  const measuring = new ResizeObserver(([entry]) => entry && Object.assign(size, { width: entry.contentRect.width, height: entry.contentRect.height }))
  onMounted(() => canvas.value && measuring.observe(canvas.value))
  onScopeDispose(() => {
    measuring.disconnect()
    stopWorldRotation()
    view.letGo()
  })

  function select([x, y]: Point) {
    const undo = (place: number, offset: number, length: number) => (place - offset - length / 2) / view.mapZoom + length / 2
    view.selected = chart.value?.regionAt([undo(x, view.mapOffset[0], size.width), undo(y, view.mapOffset[1], size.height)], scene()) ?? ''
  }

  return { size, select }
}
