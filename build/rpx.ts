import type { Plugin } from 'postcss'

/** Designs are drawn 750 units wide; the root font size is 100 of them. */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      if (declaration.value.includes('rpx'))
        declaration.value = declaration.value.replace(/(\d*\.?\d+)rpx\b/g, (_, units) => `${Number(units) / 100}rem`)
    },
  }
}
