// Lengths are layout units, angles degrees.

const modulo = (value: number, by: number) => ((value % by) + by) % by

/** From one card of the strip to the next. */
const STEP = 172
/** The offset at which the strip's first card stands under the pointer. */
const CENTRED = 252
const POOL_WIDTH = 702

export const getTrackCycleDistance = (cards: number) => STEP * Math.max(1, cards)

/** The strip never travels further than two cycles and a step; more copies would only cost frames. */
export const stripCopies = (cards: number) => 2 + Math.ceil((STEP + POOL_WIDTH) / getTrackCycleDistance(cards))

/** All copies look alike, so whole cycles can be subtracted invisibly. */
export const normalizePrizeOffset = (offset: number, cards: number) => 0 - modulo(-offset, getTrackCycleDistance(cards))

export const cardUnderPointer = (offset: number, cards: number) =>
  modulo(Math.round((CENTRED - offset) / STEP), Math.max(1, cards))

/** The first offset, more than a step ahead, that centres the card. */
export function getNearestTargetOffset(from: number, card: number, cards: number) {
  let target = normalizePrizeOffset(CENTRED - STEP * card, cards)
  while (target >= from - STEP) target -= getTrackCycleDistance(cards)
  return target
}

export const easeOutExpo = (progress: number) => (progress >= 1 ? 1 : 1 - 2 ** (-10 * progress))

/** Five more turns and the rest, to somewhere in the sector that is clear of its edges. */
export function wheelLanding(rotation: number, sector: number, sectors: number, chance = Math.random()) {
  const slice = 360 / sectors
  const margin = Math.min(0.22 * slice, 10)
  const angle = sector * slice + margin + chance * (slice - 2 * margin)
  return rotation + modulo(-angle - rotation, 360) + 1800
}

const scratchTileCols = 12
const scratchTileRows = 6
export const SCRATCH_TILES = scratchTileCols * scratchTileRows

/** The cover's tiles that a scratch at this point clears; all in pixels. */
export function tilesUnder(x: number, y: number, size: number, { width, height }: { width: number; height: number }) {
  return Array.from({ length: SCRATCH_TILES }, (_, tile) => tile).filter(tile => {
    const [row, col] = [Math.floor(tile / scratchTileCols), tile % scratchTileCols]
    return (
      Math.hypot(((col + 0.5) / scratchTileCols) * width - x, ((row + 0.5) / scratchTileRows) * height - y) <=
      0.62 * size
    )
  })
}

export const getEggHammerStyle = (egg: number) => ({ left: 72 + 208 * (egg % 3), top: 28 + 188 * Math.floor(egg / 3) })
