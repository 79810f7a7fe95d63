import { usePage } from '@/platform/pages'
import { takeTouch } from '@/platform/touch-owner'
import { isAtDrawerEdge } from '@/utils/page/navigation'

const DRAWER_PX = 72
const PULL_PX = 80

/** A swipe from the left edge, and a pull downwards that begins at the top; further down that is scrolling. */
export function useHubGestures({ swipedIn, pulled }: Record<'swipedIn' | 'pulled', () => void>) {
  const page = usePage()
  const isAtTop = () => (page.scroller?.scrollTop ?? 0) <= 0
  let start: { x: number; y: number; atEdge: boolean; atTop: boolean } | undefined

  return {
    touchstartPassive({ touches }: TouchEvent) {
      const touch = touches.length === 1 ? touches[0] : undefined
      start = touch && { x: touch.clientX, y: touch.clientY, atEdge: isAtDrawerEdge(touch), atTop: isAtTop() }
    },
    touchend({ changedTouches: [end] }: TouchEvent) {
      if (!start || !end) return
      const [dx, dy] = [end.clientX - start.x, end.clientY - start.y]
      const { atEdge, atTop } = start
      start = undefined
      const act = atEdge && dx > DRAWER_PX && dx > Math.abs(dy) ? swipedIn : atTop && dy > PULL_PX ? pulled : undefined
      if (act && takeTouch()) act()
    },
  }
}
