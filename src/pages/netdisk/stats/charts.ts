const LEAST_SWEEP = 3

export const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/** Each slice's start and sweep, in degrees. Any non-zero value gets a visible slice. */
export function ringSlices(values: number[]) {
  const total = sum(values)
  const kept = LEAST_SWEEP * values.filter(value => value > 0).length
  const least = kept < 360 ? LEAST_SWEEP : 0
  let end = 0
  return values.map(value => {
    const sweep = value > 0 ? least + (value / total) * (least ? 360 - kept : 360) : 0
    const start = end
    end += sweep
    return { start, sweep }
  })
}

/** A chart's measures, in layout units from its top. */
export const CHART = { height: 280, base: 230, tallest: 170 }

/** The heights of a series' bars against its own maximum, and the place of its average line. */
export function barsOf(values: number[]) {
  const max = Math.max(1, ...values)
  const average = values.length ? Math.round(sum(values) / values.length) : 0
  return {
    heights: values.map(value => (value > 0 ? Math.max(4, (value / max) * CHART.tallest) : 0)),
    average,
    averageTop: average > 0 ? CHART.base - (average / max) * CHART.tallest : CHART.height * 0.95,
  }
}
