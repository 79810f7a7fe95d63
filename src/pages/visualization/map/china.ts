/*
 * Draws a flat map of the regions with beacons on top, and tells which region lies under a point.
 * `fit` supplies the one projection that outlines, beacons and hit tests share, so what is drawn
 * and what is touched agree. Paths are cached per canvas size, while colours and beacons are
 * applied afresh in each `draw`.
 */
import { topmostAt, type Point, type Region } from './outlines'
import { drawBeacon, unitOf, type Chart, type Scene } from './scene'

/** A degree of latitude is drawn so much longer than one of longitude. */
const STRETCH = 1.22
const MARGIN = 8
/**
 * Only the first beacons get a label, so the order of `scene.beacons` decides which.
 */
const NAMED = 4

export function chinaChart(regions: Region[]): Chart {
  const points = regions.flatMap(({ rings }) => rings.flat())
  // Lowest and highest value on one axis: 0 is longitude, 1 latitude. Without any points the
  // result stays infinite, so the chart needs at least one region with an outline.
  const extent = (axis: 0 | 1) =>
    points.reduce<Point>(
      ([low, high], point) => [Math.min(low, point[axis]), Math.max(high, point[axis])],
      [Infinity, -Infinity],
    )
  const [[minLng, maxLng], [minLat, maxLat]] = [extent(0), extent(1)]

  function fit({ width, height }: Scene) {
    // The tighter side wins, so the whole map fits. With a 400 by 300 scene and 62° by 36° of
    // land, the width allows 384 / 62 ≈ 6.19 and the height 284 / 43.92 ≈ 6.47, so the scale is
    // 6.19.
    const scale = Math.min(
      (width - 2 * MARGIN) / (maxLng - minLng),
      (height - 2 * MARGIN) / (STRETCH * (maxLat - minLat)),
    )
    return ([lng, lat]: Point): Point => [
      width / 2 + (lng - (minLng + maxLng) / 2) * scale,
      height / 2 - (lat - (minLat + maxLat) / 2) * scale * STRETCH,
    ]
  }

  function outline(scene: Scene) {
    const project = fit(scene)
    return regions.map(({ name, rings }) => ({ name, rings: rings.map(ring => ring.map(project)) }))
  }

  // Size alone is enough as a key, because the regions never change within a chart.
  let traced: { size: string; shapes: { name: string; path: Path2D }[] } | undefined
  function shapesOf(scene: Scene) {
    const size = `${scene.width} ${scene.height}`
    if (traced?.size !== size)
      traced = {
        size,
        shapes: outline(scene).map(({ name, rings }) => ({
          name,
          path: new Path2D(rings.map(ring => `M${ring.join(' ')}Z`).join('')),
        })),
      }
    return traced.shapes
  }

  function draw(context: OffscreenCanvasRenderingContext2D, scene: Scene) {
    const shapes = shapesOf(scene)
    const unit = unitOf(scene)
    // The land stands out from the wall as a slab.
    for (const [depth, colour] of [
      [4.5, '#2fb4ff'],
      [3.6, '#0a1f78'],
    ] as const) {
      context.save()
      // The bright layer is shifted furthest and painted first; the dark one then covers all but a
      // thin edge of it.
      context.translate(0, depth * unit)
      context.fillStyle = colour
      for (const { path } of shapes) context.fill(path)
      context.restore()
    }

    context.strokeStyle = 'rgba(48, 184, 255, 0.72)'
    context.lineWidth = 0.7 * unit
    context.lineJoin = 'round'
    for (const { name, path } of shapes) {
      context.fillStyle = name === scene.selected ? 'rgba(38, 226, 255, 0.96)' : 'rgba(45, 91, 238, 0.92)'
      context.fill(path)
      context.stroke(path)
    }

    const project = fit(scene)
    context.font = `600 ${8 * unit}px sans-serif`
    // Projected once for both loops. A weight of 0.5 puts the tip 4 + 17 = 21 units above the
    // foot.
    const beacons = scene.beacons.map(({ name, centre, weight }) => ({ name, weight, foot: project(centre) }))
    for (const {
      weight,
      foot: [x, y],
    } of beacons)
      drawBeacon(context, [x, y], [x, y - (4 + 34 * weight) * unit], (0.6 + 1.2 * weight) * unit)
    // Names follow in a loop of their own, so that no beacon is painted over them.
    context.fillStyle = '#fff'
    for (const {
      name,
      foot: [x, y],
    } of beacons.slice(0, NAMED))
      context.fillText(name, x + 4.5 * unit, y + 3 * unit)
  }

  return { draw, regionAt: (point, scene) => topmostAt(point, outline(scene)) }
}
