import DOMPurify from 'dompurify'
import { openLink } from '@/utils/page/link'

/** Sanitises the service's HTML: no scripts, and no navigation that bypasses `openTextLink`. */
export const sanitize = (markup: string) =>
  DOMPurify.sanitize(markup, {
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'map', 'area'],
    FORBID_ATTR: ['target', 'usemap'],
  })

/** Click handler for rich text: sends its links through `openLink`. */
export function openTextLink(event: Event) {
  const link = event.target instanceof Element && event.target.closest('a')
  if (!link) return
  event.preventDefault()
  openLink(link.getAttribute('href') ?? '', '链接')
}

/** Undefined for a mostly transparent colour. `luma` is its brightness from 0 to 255. */
function readColour(computed: string) {
  const [red = 0, green = 0, blue = 0, alpha = 1] = computed.match(/[\d.]+/g)?.map(Number) ?? [0, 0, 0, 0]
  return alpha < 0.5 ? undefined : { channels: [red, green, blue], luma: 0.299 * red + 0.587 * green + 0.114 * blue }
}

/**
 * Rich-text editors choose colours for a white page. Dark text gets a light colour of the same hue for the dark look;
 * text with its own background keeps its colours.
 */
export function keepReadable(parent: Element) {
  for (const element of parent.children as HTMLCollectionOf<HTMLElement>) {
    const { color, backgroundColor } = getComputedStyle(element)
    const ground = readColour(backgroundColor)
    const hasOwnColour = Boolean(element.style?.color || element.getAttribute('color'))
    if (ground) {
      if (!hasOwnColour) element.classList.add(ground.luma < 128 ? 'on-dark' : 'on-light')
      continue
    }
    const ink = hasOwnColour && readColour(color)
    if (ink && ink.luma < 128) {
      element.style.setProperty(
        '--light-ink',
        `rgb(${ink.channels.map(channel => channel + 255 - 2 * ink.luma).join(' ')})`,
      )
      element.classList.add('has-dark-ink')
    }
    keepReadable(element)
  }
}
