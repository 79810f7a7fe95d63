import { onScopeDispose, reactive, ref, shallowReactive } from 'vue'
import { clamp } from '@/platform/clamp'
import { send } from '@/platform/http'
import { readRegions, type MapScope, type Point, type Region } from './outlines'
import { turned } from './scene'

const FILES = { china: '/static/res/china.geojson', world: '/static/res/world.zh.json' }
const TAP_PX = 5
const CONTROLS_MS = 2000

/** The map's zoom, pan and rotation, and their gestures. It lives as long as the page, even while no map shows. */
export function useMapView() {
  const mapScope = ref<MapScope>('china')
  const mapZoom = ref(1)
  const mapOffset = ref<Point>([0, 0])
  const worldRotation = ref({ lng: 105, lat: 18 })
  /** When the globe was at `worldRotation`; 0 while it stands still. */
  const turningSince = ref(0)
  const selected = ref('')
  const mapControlsVisible = ref(false)
  const regions = shallowReactive<Partial<Record<MapScope, Region[]>>>({})

  /** If the outlines fail to load, the map stays empty and the next call retries. */
  async function load() {
    const scope = mapScope.value
    if (!regions[scope]?.length)
      regions[scope] = readRegions(
        await send({ url: FILES[scope] }).then(
          ({ body }) => body,
          () => '',
        ),
      )
  }

  let hiding: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(hiding))
  function showMapControls() {
    mapControlsVisible.value = true
    clearTimeout(hiding)
    hiding = setTimeout(() => (mapControlsVisible.value = false), CONTROLS_MS)
  }

  const zoomTo = (zoom: number) => (mapZoom.value = clamp(zoom, 0.6, 3))
  const changeMapZoom = (by: number) => zoomTo(Math.round((mapZoom.value + by) * 10) / 10)

  function resetMapZoom() {
    mapZoom.value = 1
    mapOffset.value = [0, 0]
  }

  function setMapScope(scope: MapScope) {
    if (scope === mapScope.value) return
    mapScope.value = scope
    selected.value = ''
    resetMapZoom()
  }

  const fingers = new Map<number, Point>()
  let moved = false
  const spread = ([[x, y] = [0, 0], [otherX, otherY] = [x, y]]: Point[]) => Math.hypot(x - otherX, y - otherY)

  let mayTurn = false

  /** The globe stands still under a finger. */
  function letTurn(wanted = mayTurn) {
    mayTurn = wanted
    worldRotation.value = turned(worldRotation.value, turningSince.value)
    turningSince.value = mayTurn && !fingers.size ? Date.now() : 0
  }

  /** Whenever a finger comes or goes, the gesture goes on from where the map is. */
  const remember = () => ({
    points: [...fingers.values()],
    zoom: mapZoom.value,
    offset: mapOffset.value,
    ...worldRotation.value,
  })
  let start = remember()

  function press(finger: number, point: Point) {
    fingers.set(finger, point)
    moved = fingers.size > 1
    letTurn()
    start = remember()
    showMapControls()
  }

  function move(finger: number, point: Point) {
    if (!fingers.has(finger)) return
    fingers.set(finger, point)
    showMapControls()
    if (fingers.size > 1) return void zoomTo(start.zoom * (spread([...fingers.values()]) / spread(start.points) || 1))
    const [[fromX, fromY] = point] = start.points
    const [dx, dy] = [point[0] - fromX, point[1] - fromY]
    moved ||= Math.max(Math.abs(dx), Math.abs(dy)) > TAP_PX
    if (mapScope.value === 'world')
      worldRotation.value = { lng: start.lng - 0.55 * dx, lat: clamp(start.lat + 0.35 * dy, -65, 65) }
    else mapOffset.value = [start.offset[0] + dx, start.offset[1] + dy]
  }

  /** Tells whether that was a tap. */
  function lift(finger: number) {
    const known = fingers.delete(finger)
    letTurn()
    start = remember()
    return known && !moved
  }

  /** The map no longer shows. */
  function letGo() {
    fingers.clear()
    letTurn(false)
  }

  return reactive({
    mapScope,
    mapZoom,
    mapOffset,
    worldRotation,
    turningSince,
    selected,
    mapControlsVisible,
    regions,
    load,
    showMapControls,
    changeMapZoom,
    resetMapZoom,
    setMapScope,
    press,
    move,
    lift,
    letTurn,
    letGo,
  })
}

export type MapView = ReturnType<typeof useMapView>
