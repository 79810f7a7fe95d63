/*
 * Reads map outlines from GeoJSON and answers which region contains a point. `readRegions`
 * flattens each feature to a list of rings and uses `weigh` to place its centre. The hit test
 * works on plain coordinates, so both charts can pass it rings they have already projected.
 */
import { readFields, readJson, readList, readText } from '@/api/read'

export type MapScope = 'china' | 'world'

/** Longitude and latitude in degrees, or a place on the canvas. */
export type Point = [x: number, y: number]
export type Ring = Point[]

/** `centre` is the middle of its largest ring. */
export interface Region {
  name: string
  rings: Ring[]
  centre: Point
}

export function readRegions(geoJson: string): Region[] {
  return readList(readFields(readJson(geoJson)).features, feature => {
    const { geometry, properties } = readFields(feature)
    const { type, coordinates } = readFields(geometry)
    if (!Array.isArray(coordinates) || (type !== 'Polygon' && type !== 'MultiPolygon')) return undefined
    // A multipolygon is nested one level deeper, and `flat` removes just that level.
    const rings: Ring[] = type === 'Polygon' ? coordinates : coordinates.flat()
    const [largest] = rings.map(weigh).sort((one, other) => other.area - one.area)
    return largest && { name: readText(readFields(properties).name), rings, centre: largest.centre }
  })
}

function weigh(ring: Ring) {
  // Land across the date line continues past 180° east.
  const across = ring.some(([x]) => x > 170) && ring.some(([x]) => x < -170)
  // For such a ring -175 becomes 185, next to 175 instead of 350° away. The stored rings keep
  // their original values.
  const points = ring.map(([x, y]): Point => [across && x < 0 ? x + 360 : x, y])
  let [area, sumX, sumY] = [0, 0, 0]
  points.forEach(([x, y], place) => {
    // For the first point this is the last one, which closes the ring.
    const [lastX, lastY] = points.at(place - 1) ?? [x, y]
    const slice = lastX * y - x * lastY
    area += slice
    sumX += (lastX + x) * slice
    sumY += (lastY + y) * slice
  })
  // `area` is twice the true area, hence the 3 instead of the usual 6. Its sign cancels out in the
  // centre, so the direction of the ring doesn't matter.
  return { area: Math.abs(area), centre: [sumX / area / 3, sumY / area / 3] as Point }
}

export function pointInPolygon([x, y]: Point, ring: Ring) {
  return (
    ring.filter(([fromX, fromY], place) => {
      // Counts the edges crossed to the right of the point; an odd number means inside. A level
      // edge has both ends on the same side of y, so the division by zero is never reached.
      const [toX, toY] = ring.at(place - 1) ?? [fromX, fromY]
      return fromY > y !== toY > y && fromX + ((toX - fromX) * (y - fromY)) / (toY - fromY) > x
    }).length %
      2 ===
    1
  )
}

/** Later regions are drawn over earlier ones: 澳门 lies on 广东. */
export const topmostAt = (point: Point, regions: Pick<Region, 'name' | 'rings'>[]) =>
  [...regions].reverse().find(({ rings }) => rings.some(ring => pointInPolygon(point, ring)))?.name
