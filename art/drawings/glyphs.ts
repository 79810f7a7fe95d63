import { glyph, iconBody } from '../icon-sets.ts'

const pen = 'stroke-width="2" stroke-linecap="round" stroke-linejoin="round"'

/**
 * The look of menus, shortcuts and tab bars: a Lucide glyph with a tinted inside. It is blue to violet when it is
 * shown as it is, and takes any colour when a page uses it as a mask. The lines of an `open` glyph enclose nothing
 * to tint; its closed parts still are.
 */
export function duotone(name: string, open?: 'open') {
  return () => `<svg xmlns="http://www.w3.org/2000/svg" width="144" height="144" viewBox="0 0 24 24">
<defs><linearGradient id="ink" gradientUnits="userSpaceOnUse" x1="4" y1="2" x2="20" y2="22"><stop stop-color="#3b8bff"/><stop offset="1" stop-color="#7c5cff"/></linearGradient></defs>
<g fill="url(#ink)" fill-opacity=".2" stroke="url(#ink)" ${pen}>${open ? glyph(name).replaceAll('<path', '<path fill="none"') : glyph(name)}</g></svg>`
}

/** A plain Lucide glyph. Screens invert the dark ones in the dark look. */
export function line(name: string, colour = '#1f2430') {
  return () =>
    `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 24 24" fill="none" stroke="${colour}" ${pen}>${glyph(name)}</svg>`
}

/** An emoji in its own colours. */
export function emoji(name: string) {
  return () =>
    `<svg xmlns="http://www.w3.org/2000/svg" width="192" height="192" viewBox="0 0 32 32">${iconBody('emoji', name)}</svg>`
}

/** Has an SVG written as one finished picture inside it: a phone paints filters anew wherever they show. */
export const flattened = (draw: () => string) => () => draw().replace('<svg ', '<svg data-flattened="" ')
