/** The cover's canvas, in its own pixels. */
export const FOIL = { width: 1228, height: 648 }

export interface Point {
  x: number
  y: number
}

/** Brushed silver with small stars. */
export function paintFoil(pen: CanvasRenderingContext2D) {
  const silver = pen.createLinearGradient(0, 0, FOIL.width, FOIL.height)
  for (const [stop, colour] of ['#b4bedd', '#eef1fb', '#bcc5e3', '#e4e8f7', '#a9b4d8'].entries())
    silver.addColorStop(stop / 4, colour)
  pen.globalCompositeOperation = 'source-over'
  pen.fillStyle = silver
  pen.fillRect(0, 0, FOIL.width, FOIL.height)
  pen.fillStyle = 'rgb(255 255 255 / .55)'
  for (let row = 0; row < 6; row++) {
    for (let x = 54 + (row % 2) * 70; x < FOIL.width; x += 140)
      pen.fill(new Path2D(`M${x} ${34 + row * 108}q3 17 20 20q-17 3 -20 20q-3 -17 -20 -20q17 -3 20 -20`))
  }
}

/** Takes the foil off along a finger's way. */
export function scrapeFoil(pen: CanvasRenderingContext2D, from: Point, to: Point, width: number) {
  pen.globalCompositeOperation = 'destination-out'
  pen.lineCap = 'round'
  pen.lineWidth = width
  pen.beginPath()
  pen.moveTo(from.x, from.y)
  // Some browsers don't draw a zero-length line.
  pen.lineTo(to.x + 0.1, to.y)
  pen.stroke()
}
