/*
 * Draws the countries on a rotating globe and finds the one under a point. Places become unit
 * vectors once, when the chart is made; each frame then only rotates and projects them through
 * `viewOf`. Drawing and hit testing use the same projection, including the pinning of hidden
 * points to the rim. The projection hands out one shared object, so its values must be read before
 * the next call.
 */
import { topmostAt, type Point, type Region, type Ring } from './outlines'
import { drawBeacon, unitOf, type Chart, type Scene } from './scene'

type Vector = { x: number; y: number; z: number }

const RADIAN = Math.PI / 180
/** Just beyond the rim still counts as seen. */
const HORIZON = -0.03

export const globeRadius = ({ width, height }: { width: number; height: number }) => 0.42 * Math.min(width, height)

/**
 * The y axis points north and z towards 0° by 0°: [0, 0] becomes (0, 0, 1) and [90, 0] becomes (1,
 * 0, 0).
 */
const toVector = ([lng, lat]: Point): Vector => ({
  x: Math.cos(lat * RADIAN) * Math.sin(lng * RADIAN),
  y: Math.sin(lat * RADIAN),
  z: Math.cos(lat * RADIAN) * Math.cos(lng * RADIAN),
})

/**
 * Includes both ends: steps(-60, 60, 30) gives five values.
 */
const steps = (from: number, to: number, by: number) =>
  Array.from({ length: (to - from) / by + 1 }, (_, step) => from + step * by)
/**
 * Twelve meridians that stop at 80° north and south, and five parallels whose last point at 360°
 * closes the circle.
 */
const GRID = [
  ...steps(0, 330, 30).map(lng => steps(-80, 80, 8).map(lat => toVector([lng, lat]))),
  ...steps(-60, 60, 30).map(lat => steps(0, 360, 8).map(lng => toVector([lng, lat]))),
]

/** Projects points of the earth into `seen`, which is used again and again: a frame has ten thousand of them. */
function viewOf(scene: Scene) {
  const radius = globeRadius(scene)
  const [midX, midY] = [scene.width / 2, scene.height / 2]
  // Worked out once per view rather than for each point.
  const [sinLng, cosLng] = [Math.sin(scene.rotation.lng * RADIAN), Math.cos(scene.rotation.lng * RADIAN)]
  const [sinLat, cosLat] = [Math.sin(scene.rotation.lat * RADIAN), Math.cos(scene.rotation.lat * RADIAN)]
  const seen = { x: 0, y: 0, depth: 0 }
  return ({ x, y, z }: Vector, height = 1) => {
    // Turns the globe about its axis, then tilts it. `up` and `depth` therefore need `front`, not
    // the original z. The place at `scene.rotation` ends with right 0, up 0 and depth 1, in the
    // middle of the disc.
    const right = x * cosLng - z * sinLng
    const front = x * sinLng + z * cosLng
    const up = y * cosLat - front * sinLat
    // Runs from 1 in the middle through 0 at the rim to -1 at the opposite point. There `right`
    // and `up` are both 0, and `|| 1` below prevents a division by zero.
    seen.depth = y * sinLat + front * cosLat
    // Points on the far side are pinned to the rim, so that land sinks behind it instead of being cut straight across.
    const reach = (radius * height) / (seen.depth < 0 ? Math.sqrt(right * right + up * up) || 1 : 1)
    seen.x = midX + right * reach
    seen.y = midY - up * reach
    return seen
  }
}

export function globeChart(regions: Region[]): Chart {
  const countries = regions.map(({ name, rings }) => ({ name, rings: rings.map(ring => ring.map(toVector)) }))

  function draw(context: OffscreenCanvasRenderingContext2D, scene: Scene) {
    const project = viewOf(scene)
    const unit = unitOf(scene)

    function trace(ring: Vector[]) {
      if (!ring.some(point => project(point).depth >= HORIZON)) return
      // Infinity means that nothing has been drawn yet. It also makes the first distance infinite,
      // so the first point is never skipped.
      let [lastX, lastY] = [Infinity, 0]
      for (const point of ring) {
        const { x, y } = project(point)
        // Skip points too close together to see.
        if (Math.abs(x - lastX) + Math.abs(y - lastY) < 1.4 / scene.zoom) continue
        if (lastX === Infinity) context.moveTo(x, y)
        else context.lineTo(x, y)
        lastX = x
        lastY = y
      }
      context.closePath()
    }

    context.beginPath()
    for (const line of GRID) {
      let drawing = false
      for (const point of line) {
        const { x, y, depth } = project(point)
        if (drawing) context.lineTo(x, y)
        else context.moveTo(x, y)
        // A segment is drawn only if it starts on the near side. A line going behind the globe
        // thus ends at the rim, and one coming back starts at its first visible point.
        drawing = depth > 0
      }
    }
    context.lineWidth = 0.45 * unit
    context.strokeStyle = 'rgba(68, 210, 255, .16)'
    context.stroke()

    context.strokeStyle = 'rgba(71, 205, 255, .5)'
    for (const { name, rings } of countries) {
      context.beginPath()
      rings.forEach(trace)
      context.fillStyle = name === scene.selected ? 'rgba(38, 226, 255, .98)' : 'rgba(44, 99, 239, .9)'
      context.fill()
      context.stroke()
    }

    for (const { centre, weight } of scene.beacons) {
      const place = toVector(centre)
      // Copied out before the tip is projected, since that call overwrites the same object.
      const { x, y, depth } = project(place)
      if (depth <= 0) continue
      const tip = project(place, 1.16 + 0.4 * weight)
      // Fades a beacon near the rim: depth 0.1 gives an opacity of 0.5, and from 0.2 on it is
      // full.
      context.globalAlpha = Math.min(1, depth * 5)
      drawBeacon(context, [x, y], [tip.x, tip.y], (0.9 + 1.3 * weight) * unit)
    }
    // The context is kept between frames, so the last beacon's opacity would otherwise carry over
    // to the next drawing.
    context.globalAlpha = 1
  }

  function regionAt(point: Point, scene: Scene) {
    const project = viewOf(scene)
    const onCanvas = (ring: Vector[]) =>
      ring.map((vector): Point => {
        const { x, y } = project(vector)
        return [x, y]
      })
    // Rings with fewer than three corners in sight are left out, so the far side can't be hit. The
    // order of the countries is kept for `topmostAt`.
    const visible = countries.map(({ name, rings }) => ({
      name,
      rings: rings.filter(ring => ring.filter(vector => project(vector).depth >= HORIZON).length >= 3).map(onCanvas),
    }))
    const mean = (ring: Ring, axis: 0 | 1) => ring.reduce((sum, corner) => sum + corner[axis], 0) / ring.length
    // A finger is larger than a small country, so take the nearest.
    const [nearest] = visible
      .flatMap(({ name, rings }) =>
        rings.map(ring => ({ name, distance: Math.hypot(mean(ring, 0) - point[0], mean(ring, 1) - point[1]) })),
      )
      .filter(({ distance }) => distance <= Math.max(18, 0.16 * globeRadius(scene)))
      .sort((one, other) => one.distance - other.distance)
    // A direct hit wins; the nearest ring centre is only a fallback. Its limit is 18 or 0.16 of
    // the radius: in a 400 by 300 scene the radius is 126, so the limit is about 20.
    return topmostAt(point, visible) ?? nearest?.name
  }

  return { draw, regionAt }
}
