import { chinaChart } from './china'
import { globeChart, globeRadius } from './globe'
import type { MapScope, Point, Region } from './outlines'
import { turned, type Chart, type Scene } from './scene'

/** A scene, and how it lies on the canvas. `turningSince` is 0 while the globe stands still. */
interface Picture {
  scene: Scene
  offset: Point
  density: number
  turningSince: number
}

export type PainterOrder = { canvas: OffscreenCanvas } | { scope: MapScope; regions: Region[] } | { picture: Picture }

/** The globe turns slowly: skip frames in which the land has moved less than this, to save battery. */
const VISIBLE_PX = 0.15

let context: OffscreenCanvasRenderingContext2D | null = null
let chart: Chart | undefined
let picture: Picture | undefined
/** The longitude of the frame on the canvas; undefined when a redraw is due. */
let drawnLng: number | undefined
let frame = 0

function drawMap(scene: Scene, { offset: [x, y], density }: Picture) {
  if (!context || scene.width < 2 || scene.height < 2) return
  const [width, height] = [Math.round(scene.width * density), Math.round(scene.height * density)]
  if (context.canvas.width !== width || context.canvas.height !== height)
    Object.assign(context.canvas, { width, height })
  context.resetTransform()
  context.clearRect(0, 0, width, height)
  const { zoom } = scene
  context.setTransform(
    density * zoom,
    0,
    0,
    density * zoom,
    (width / 2) * (1 - zoom) + x * density,
    (height / 2) * (1 - zoom) + y * density,
  )
  chart?.draw(context, scene)
}

function step() {
  frame = picture?.turningSince ? requestAnimationFrame(step) : 0
  if (!picture) return
  const { scene, turningSince } = picture
  const rotation = turned(scene.rotation, turningSince)
  if (
    drawnLng !== undefined &&
    ((Math.abs(rotation.lng - drawnLng) * Math.PI) / 180) * globeRadius(scene) * scene.zoom < VISIBLE_PX
  )
    return
  drawMap({ ...scene, rotation }, picture)
  drawnLng = rotation.lng
}

addEventListener('message', ({ data: order }: MessageEvent<PainterOrder>) => {
  if ('canvas' in order) context = order.canvas.getContext('2d')
  else if ('picture' in order) picture = order.picture
  else chart = order.regions.length ? (order.scope === 'china' ? chinaChart : globeChart)(order.regions) : undefined
  drawnLng = undefined
  frame ||= requestAnimationFrame(step)
})
