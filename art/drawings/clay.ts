/**
 * What makes all drawings look like one hand's: soft clay, lit from the upper left.
 * Shapes are plain SVG in these colours; `clay` and `small` give them their shading.
 */
export const white = 'url(#white)'
export const accent = 'url(#accent)'
export const gold = 'url(#gold)'
export const pink = 'url(#pink)'
export const mint = 'url(#mint)'
export const sky = 'url(#sky)'
export const night = 'url(#night)'
export const grey = 'url(#grey)'

/** Shades a large shape, or several that grow into one. */
export const clay = (shapes: string) => `<g filter="url(#clay)">${shapes}</g>`
/** Shades a small shape: the same light with narrower edges. */
export const small = (shapes: string) => `<g filter="url(#small)">${shapes}</g>`

export const at = (x: number, y: number, shapes: string, turn = 0, scale = 1) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${shapes}</g>`

const gradient = (id: string, from: string, to: string) =>
  `<linearGradient id="${id}" x1=".15" y1="0" x2=".85" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`

/** Darkens the edge that is turned away from the light, in the shape's own hue, and lifts the other. */
const shading = (id: string, width: number) => `
<filter id="${id}" x="-15%" y="-15%" width="130%" height="130%" color-interpolation-filters="sRGB">
  <feComponentTransfer in="SourceAlpha" result="outside"><feFuncA type="table" tableValues="1 0"/></feComponentTransfer>
  <feGaussianBlur in="outside" stdDeviation="${width}" result="soft"/>
  <feOffset in="soft" dx="${-width * 0.7}" dy="${-width}" result="far"/>
  <feOffset in="soft" dx="${width * 0.5}" dy="${width * 0.7}" result="near"/>
  <feColorMatrix in="SourceGraphic" values=".66 0 0 0 0  0 .64 0 0 0  0 0 .86 0 0  0 0 0 1 0" result="dark"/>
  <feColorMatrix in="SourceGraphic" values=".4 0 0 0 .6  0 .4 0 0 .6  0 0 .4 0 .6  0 0 0 .75 0" result="light"/>
  <feComposite in="dark" in2="far" operator="in" result="shade"/>
  <feComposite in="light" in2="near" operator="in" result="shine"/>
  <feMerge result="lit"><feMergeNode in="SourceGraphic"/><feMergeNode in="shine"/><feMergeNode in="shade"/></feMerge>
  <feComposite in="lit" in2="SourceAlpha" operator="in"/>
</filter>`

const defs = `<defs>${[
  gradient('white', '#ffffff', '#dfe6ff'),
  gradient('accent', '#4f9bff', '#7c5cff'),
  gradient('gold', '#ffd766', '#ffae2e'),
  gradient('pink', '#ff9cc0', '#ff6f9c'),
  gradient('mint', '#6fe3c1', '#2fc4a0'),
  gradient('sky', '#d3e4ff', '#b3c6ff'),
  gradient('night', '#2f3672', '#1b1e48'),
  gradient('grey', '#dfe4f2', '#b9c1d9'),
  shading('clay', 12),
  shading('small', 5),
].join('')}</defs>`

/** A finished drawing: `width` in pixels, `box` the part of the 400 × 400 ground that is shown. */
export function drawing(width: number, shapes: string, box: [x: number, y: number, width: number, height: number] = [0, 0, 400, 400]) {
  const height = Math.round(width * box[3] / box[2])
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${box.join(' ')}">${defs}${shapes}</svg>`
}
