/**
 * What makes all drawings look like one hand's: soft clay, lit from the upper left.
 * Shapes are plain SVG in these colours; `large`, `medium` and `small` shade them.
 */
export const white = 'url(#white)'
export const accent = 'url(#accent)'
export const gold = 'url(#gold)'
export const pink = 'url(#pink)'
export const mint = 'url(#mint)'
export const sky = 'url(#sky)'
export const night = 'url(#night)'

/** Shades what it is given as one lump: the wider the shape, the wider its shaded edge. */
const shaded = (width: 'large' | 'medium' | 'small') => (shapes: string) => `<g filter="url(#${width})">${shapes}</g>`
export const large = shaded('large')
export const medium = shaded('medium')
export const small = shaded('small')

export const at = (x: number, y: number, shapes: string, turn = 0, scale = 1) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${shapes}</g>`

export const stroke = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

const gradient = (id: string, from: string, to: string) =>
  `<linearGradient id="${id}" x1=".2" y1="0" x2=".8" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`

/** Darkens the edge that is turned away from the light, in the shape's own hue, and lifts the other. */
const shading = (id: string, width: number) => `
<filter id="${id}" filterUnits="userSpaceOnUse" x="-300" y="-300" width="1000" height="1000" color-interpolation-filters="sRGB">
  <feComponentTransfer in="SourceAlpha" result="outside"><feFuncA type="table" tableValues="1 0"/></feComponentTransfer>
  <feGaussianBlur in="outside" stdDeviation="${width}" result="soft"/>
  <feOffset in="soft" dx="${-width * 0.7}" dy="${-width}" result="far"/>
  <feOffset in="soft" dx="${width * 0.5}" dy="${width * 0.7}" result="near"/>
  <feColorMatrix in="SourceGraphic" values=".95 0 -.35 0 .03  0 .67 0 0 0  0 0 .92 0 0  0 0 0 1 0" result="dark"/>
  <feColorMatrix in="SourceGraphic" values=".4 0 0 0 .6  0 .4 0 0 .6  0 0 .4 0 .6  0 0 0 .7 0" result="light"/>
  <feComposite in="dark" in2="far" operator="in" result="shade"/>
  <feComposite in="light" in2="near" operator="in" result="shine"/>
  <feMerge result="lit"><feMergeNode in="SourceGraphic"/><feMergeNode in="shine"/><feMergeNode in="shade"/></feMerge>
  <feComposite in="lit" in2="SourceAlpha" operator="in"/>
</filter>`

const defs = `<defs>
<radialGradient id="white" cx=".38" cy=".3" r=".8"><stop stop-color="#fff"/><stop offset=".55" stop-color="#eef2ff"/><stop offset="1" stop-color="#c6d2ff"/></radialGradient>
<radialGradient id="shadow"><stop stop-color="#4450b8" stop-opacity=".34"/><stop offset="1" stop-color="#4450b8" stop-opacity="0"/></radialGradient>
<linearGradient id="halo" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#7a8cff" stop-opacity=".26"/><stop offset="1" stop-color="#7a8cff" stop-opacity=".05"/></linearGradient>
${[
  gradient('accent', '#4f9bff', '#7c5cff'),
  gradient('gold', '#ffdf78', '#ffa92b'),
  gradient('pink', '#ffa0c2', '#ff6a98'),
  gradient('mint', '#7fe9c9', '#2fc4a0'),
  gradient('sky', '#d6e4ff', '#aabfff'),
  gradient('night', '#363d84', '#1b1e48'),
  gradient('glow', '#e4fdff', '#74d8ff'),
  shading('large', 16),
  shading('medium', 8),
  shading('small', 5),
].join('')}</defs>`

/** A finished drawing: `width` in pixels, `box` the part of the ground that is shown. */
export function drawing(
  width: number,
  shapes: string,
  box: [x: number, y: number, width: number, height: number] = [0, 0, 400, 400],
) {
  const height = Math.round((width * box[3]) / box[2])
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${box.join(' ')}">${defs}${shapes}</svg>`
}
