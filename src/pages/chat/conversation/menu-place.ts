import { clamp } from '@/platform/clamp'

interface Size {
  width: number
  height: number
}

const HIGHEST = 96

/** Where a message's menu stands: below its row, else above it, and never under the bar. */
export function placeMenu(row: { left: number; top: number; bottom: number }, menu: Size, screen: Size, mine: boolean) {
  const below = row.bottom + 8
  const lowest = screen.height - menu.height - 10
  const top = below > lowest ? row.top - menu.height - 8 : below
  const farRight = screen.width - menu.width - 16
  return {
    left: clamp(mine ? farRight : row.left, 16, farRight),
    top: top < HIGHEST ? clamp(below, HIGHEST, lowest) : top,
  }
}
