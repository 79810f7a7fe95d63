/*
 * Draws a conversation as JPEG pictures 750 pixels wide. drawPosters waits for the mascot, has the
 * messages laid out with the poster's own text measure, then draws page after page and collects
 * the pictures. All of this shares one canvas and its pen, so each page is awaited before the next
 * one resizes and clears it. Positions inside a bubble follow the heights that the layout has
 * worked out.
 */
import {
  buildPosterChatItems,
  MAX_POSTER_PAGES,
  posterHeight,
  splitIntoPages,
  type PosterItem,
  type PosterLine,
} from './poster-layout'
import type { ShareMessage } from './share-model'

const WIDTH = 750
const BLUE = '#0a84ff'
const INK = '#1c1c1e'
const blue = (opacity: number) => `rgba(10, 132, 255, ${opacity})`
const grey = (opacity: number) => `rgba(60, 60, 67, ${opacity})`
const white = (opacity: number) => `rgba(255, 255, 255, ${opacity})`

type Box = [x: number, y: number, width: number, height: number, radius: number]

/** Draws the pages of one conversation, one after another on the same canvas. */
class Poster {
  private readonly styles = getComputedStyle(document.documentElement)

  constructor(
    private readonly pen: CanvasRenderingContext2D,
    private readonly name: string,
    private readonly mascot?: HTMLImageElement,
  ) {}

  /**
   * `family` names a CSS custom property of the root element, whose value is put into the canvas
   * font, so the posters use the page's own fonts.
   */
  private font(size: number, weight = 400, family = '--font') {
    return `${weight} ${size}px ${this.styles.getPropertyValue(family)}`
  }

  private fontOf({ kind }: PosterLine) {
    return kind === 'code' ? this.font(19, 400, '--mono') : this.font(24, kind === 'title' ? 700 : 400)
  }

  /**
   * An arrow function, because it is handed to the layout on its own and still needs `this`. It
   * takes the font that the message lines are drawn in, so the wrapping fits the drawing. It
   * leaves that font set on the pen, which is harmless as `write` sets its own.
   */
  readonly measure = (line: PosterLine) => {
    this.pen.font = this.fontOf(line)
    return this.pen.measureText(line.text || ' ').width
  }

  /**
   * `room` is the greatest width: the canvas squeezes longer text into it instead of letting it
   * run on.
   */
  private write(text: string, x: number, y: number, font: string, fillStyle: string, room?: number) {
    Object.assign(this.pen, { font, fillStyle })
    this.pen.fillText(text, x, y, room)
  }

  private drawPosterRoundRect(
    [x, y, width, height, wanted]: Box,
    fill: string,
    outline?: [colour: string, width: number],
  ) {
    const { pen } = this
    // The radius is held to half the shorter side, so the corners can't overlap. With a radius of
    // half the side, as `disc` asks for, the box becomes a circle.
    const [radius, right, bottom] = [Math.min(wanted, width / 2, height / 2), x + width, y + height]
    pen.beginPath()
    // The path starts just after the top left corner. Each arcTo adds the straight edge up to its
    // corner, and the last one ends where the path began, so the outline is closed.
    pen.moveTo(x + radius, y)
    pen.arcTo(right, y, right, bottom, radius)
    pen.arcTo(right, bottom, x, bottom, radius)
    pen.arcTo(x, bottom, x, y, radius)
    pen.arcTo(x, y, right, y, radius)
    pen.fillStyle = fill
    pen.fill()
    if (!outline) return
    Object.assign(pen, { strokeStyle: outline[0], lineWidth: outline[1] })
    pen.stroke()
  }

  private disc(x: number, y: number, radius: number, fill: string) {
    this.drawPosterRoundRect([x - radius, y - radius, 2 * radius, 2 * radius, radius], fill)
  }

  /**
   * Saving and restoring keep the shadow to what `draw` paints; without them everything drawn
   * later would have it too.
   */
  private shadowed(shadowColor: string, shadowOffsetY: number, shadowBlur: number, draw: () => void) {
    this.pen.save()
    Object.assign(this.pen, { shadowColor, shadowOffsetY, shadowBlur })
    draw()
    this.pen.restore()
  }

  private drawHead() {
    const { pen } = this
    const band = pen.createLinearGradient(0, 0, WIDTH, 300)
    // The three colours stand at 0, 0.5 and 1.
    for (const [place, colour] of ['#e3f6ff', '#f1efff', '#f8f4ff'].entries()) band.addColorStop(place / 2, colour)
    pen.fillStyle = band
    pen.fillRect(0, 0, WIDTH, 265)
    this.drawPosterRoundRect([24, 22, 702, 215, 34], white(0.64), [white(0.9), 2])
    this.disc(663, 62, 128, blue(0.1))
    this.write(`${this.name} · SHARED CHAT`, 52, 68, this.font(18, 600), BLUE, 480)
    this.write('聊天对话分享', 52, 126, this.font(38, 700), INK)
    this.write('已过滤常见敏感信息 · 内容仅供参考', 52, 170, this.font(19), '#6e6e73')
    this.drawPosterRoundRect([52, 190, 255, 30, 15], 'rgba(48, 185, 138, .1)')
    this.disc(69, 205, 5, '#30b98a')
    this.write('安全过滤后的对话快照', 82, 211, this.font(15), '#16815f')
    // Painted last, so that it lies over the card and the pale disc.
    if (this.mascot) pen.drawImage(this.mascot, 552, 19, 172, 172)
  }

  private drawAvatar(own: boolean, y: number) {
    // Without a mascot the assistant gets no avatar at all, not even the white disc.
    if (!own && !this.mascot) return
    // Only the disc has the shadow. The letter or picture follows outside `shadowed`.
    this.shadowed(grey(0.14), 5, 12, () => (own ? this.disc(696, y + 48, 27, BLUE) : this.disc(55, y + 48, 28, '#fff')))
    if (own) this.write('我', 687, y + 55, this.font(18, 600), '#fff')
    else if (this.mascot) this.pen.drawImage(this.mascot, 28, y + 21, 54, 54)
  }

  private drawBubble({ role, lines, quote, continued, width, height }: PosterItem, y: number) {
    const own = role === 'user'
    // Own bubbles end at 658, left of an avatar that begins at 696 - 27 = 669. The others begin at
    // 94, right of one that ends at 55 + 28 = 83.
    const x = own ? 658 - width : 94
    this.shadowed(own ? blue(0.18) : grey(0.08), 7, 18, () =>
      this.drawPosterRoundRect([x, y + 22, width, height, 22], own ? BLUE : '#fff', own ? undefined : [grey(0.1), 1]),
    )
    this.write(
      (own ? '我' : this.name) + (continued ? ' · 续' : ''),
      x + 22,
      y + 54,
      this.font(17, 600),
      own ? white(0.72) : BLUE,
      width - 44,
    )

    // The baseline of the first line. A quote moves it down by the same 30 a line plus 24 that the
    // layout has added to the height.
    let top = y + 87
    if (quote.length) {
      this.drawPosterRoundRect(
        [x + 18, top - 22, width - 36, 30 * quote.length + 18, 10],
        own ? white(0.13) : grey(0.08),
      )
      for (const [place, line] of quote.entries())
        this.write(line, x + 31, top + 8 + 30 * place, this.font(18), own ? white(0.78) : '#6e6e73')
      top += 30 * quote.length + 24
    }
    for (const [place, line] of lines.entries()) {
      const isCode = line.kind === 'code'
      // Neighbouring code lines share one dark box, painted at the first of them so that it lies
      // beneath their text.
      if (isCode && lines[place - 1]?.kind !== 'code') {
        // The added undefined ends a run that reaches the last line, so an index is always found.
        // For text, code, code the box starts at place 1 with a count of 2 and is 36 × 2 + 3 = 75
        // high.
        const count = [...lines.slice(place), undefined].findIndex(other => other?.kind !== 'code')
        this.drawPosterRoundRect([x + 11, top + 36 * place - 25, width - 22, 36 * count + 3, 12], '#171b28')
      }
      this.write(line.text, x + 22, top + 36 * place, this.fontOf(line), isCode ? '#e6eaf5' : own ? '#fff' : INK)
    }
    this.drawAvatar(own, y)
  }

  drawConversationPosterPage(items: PosterItem[], page: number, count: number) {
    const { pen } = this
    const height = posterHeight(items)
    // Setting the size clears the canvas and resets the pen, so it has to come before any drawing.
    Object.assign(pen.canvas, { width: WIDTH, height })
    pen.fillStyle = '#f2f2f7'
    pen.fillRect(0, 0, WIDTH, height)
    this.drawHead()
    let y = 280
    for (const item of items) {
      this.drawBubble(item, y)
      // The layout counts 48 for each bubble where 45 is used here. With that, the last bubble
      // ends at least 36 above the footer line.
      y += item.height + 45
    }
    pen.fillStyle = grey(0.1)
    pen.fillRect(42, height - 60, 666, 1)
    this.write(`由 ${this.name} 生成 · 内容仅供参考`, 42, height - 30, this.font(16), '#8e8e93', 600)
    this.write(`${page + 1} / ${count}`, 671, height - 30, this.font(16), '#8e8e93')
    // toBlob reports a failure as null. It becomes a rejection here, so one failed page fails the
    // whole set.
    return new Promise<Blob>((resolve, reject) =>
      pen.canvas.toBlob(picture => (picture ? resolve(picture) : reject(new Error('No picture'))), 'image/jpeg', 0.92),
    )
  }
}

/** `cut` when the conversation needs more pages than are made. */
export async function drawPosters(messages: ShareMessage[], name: string) {
  const mascot = Object.assign(new Image(), { src: '/static/res/ip/norv.webp' })
  const pen = document.createElement('canvas').getContext('2d')
  if (!pen) throw new Error('No canvas')
  // The picture is decoded before any page is drawn. If that fails, the posters are made without
  // it.
  const poster = new Poster(
    pen,
    name,
    await mascot.decode().then(
      () => mascot,
      () => undefined,
    ),
  )
  const all = splitIntoPages(buildPosterChatItems(messages, poster.measure))
  // The footer counts the pages that are made: a conversation needing 12 gives 9 pictures, the
  // last marked 9 / 9, and `cut` is true.
  const pages = all.slice(0, MAX_POSTER_PAGES)
  const pictures: Blob[] = []
  for (const [page, items] of pages.entries())
    pictures.push(await poster.drawConversationPosterPage(items, page, pages.length))
  return { pictures, cut: all.length > pages.length }
}
