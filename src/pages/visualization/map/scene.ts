import type { Point } from './outlines'

/** What one picture of a map is made from. Lengths are the map area's, before zoom and pan. */
export interface Scene {
  width: number
  height: number
  zoom: number
  selected: string
  /** The point of the earth in the middle of the globe. */
  rotation: { lng: number; lat: number }
  /** The regions with customers; `weight` is 1 for the one with most. */
  beacons: { name: string; centre: Point; weight: number }[]
}

export interface Chart {
  draw: (context: OffscreenCanvasRenderingContext2D, scene: Scene) => void
  /** The name of the region at a point of the picture. */
  regionAt: (point: Point, scene: Scene) => string | undefined
}

/** One turn in about 82 seconds. */
const DEGREES_A_MS = 0.35 / 80

/** Where the globe is now. The page and the painter share the clock, so neither needs to ask the other. */
export const turned = ({ lng, lat }: Scene['rotation'], since: number) => ({
  lng: (lng + (since && Date.now() - since) * DEGREES_A_MS) % 360,
  lat,
})

/** Lines and marks grow with the wall, but not with the zoom. */
export const unitOf = ({ height, zoom }: Scene) => Math.max(1, height / 200) / zoom

/** A ray of light that stands on a region. */
export function drawBeacon(context: OffscreenCanvasRenderingContext2D, foot: Point, tip: Point, size: number) {
  const ray = context.createLinearGradient(...foot, ...tip)
  ray.addColorStop(0, '#fff3c4')
  ray.addColorStop(0.45, '#ffc95ccc')
  ray.addColorStop(1, '#ffa63d00')
  context.strokeStyle = ray
  context.lineWidth = size * 1.3
  context.beginPath()
  context.moveTo(...foot)
  context.lineTo(...tip)
  context.stroke()
  for (const [radius, colour] of [
    [2.6, '#ffd36b40'],
    [1, '#fff6d8'],
  ] as const) {
    context.fillStyle = colour
    context.beginPath()
    context.arc(...foot, radius * size, 0, 2 * Math.PI)
    context.fill()
  }
}
