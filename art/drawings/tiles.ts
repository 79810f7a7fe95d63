import { glyph } from '../icon-sets'

const hues = {
  blue: ['#5aa2ff', '#2f6bff'],
  violet: ['#a583ff', '#6f4bff'],
  pink: ['#ff8fb8', '#f5508c'],
  orange: ['#ffb056', '#ff7a2f'],
  gold: ['#ffce4a', '#ffa012'],
  green: ['#4fdba4', '#14b37d'],
  cyan: ['#4fd0ee', '#1698dc'],
  slate: ['#93a0bd', '#5d6a8a'],
}

/** A white Lucide glyph on a soft tile: the look of shortcuts and menu icons. */
export function tile(name: string, hue: keyof typeof hues) {
  const [light, deep] = hues[hue]
  return () => `<svg xmlns="http://www.w3.org/2000/svg" width="168" height="168" viewBox="0 0 48 48">
<defs><linearGradient id="t" x1=".2" y1="0" x2=".8" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient></defs>
<rect width="48" height="48" rx="15" fill="url(#t)"/>
<g transform="translate(11 11) scale(1.083)" fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${glyph(name)}</g></svg>`
}

/** A Lucide glyph alone. Screens invert the dark ones in the dark look. */
export function line(name: string, colour = '#1f2430') {
  return () => `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 24 24" fill="none" stroke="${colour}" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${glyph(name)}</svg>`
}
