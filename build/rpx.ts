import type { Plugin } from 'postcss'

/** Type shrinks with the screen, but no further than this. */
const SMALLEST_TYPE = '11px'

/** Designs are drawn 750 units wide; the root font size is 100 of them. */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      if (declaration.prop === 'font-size' && /^[\d.]+rpx$/.test(declaration.value))
        declaration.value = `max(${SMALLEST_TYPE}, ${declaration.value})`
      if (declaration.value.includes('rpx'))
        declaration.value = declaration.value.replace(/(\d*\.?\d+)rpx\b/g, (_, units) => `${Number(units) / 100}rem`)
    },
  }
}
