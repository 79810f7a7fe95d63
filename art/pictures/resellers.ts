/*
 * Pairs one shared scene and five duotone glyphs with their paths; `shell` uses the same
 * `scene.empty` for `nhd.png`.
 */
import { duotone } from '../drawings/glyphs.ts'
import * as scene from '../drawings/scenes.ts'

export const resellers = {
  '/static/res/empty.png': scene.empty,
  '/static/res/icons/refresh.svg': duotone('refresh-cw', 'open'),
  '/static/res/icons/moon.svg': duotone('moon'),
  '/static/res/icons/trash.svg': duotone('trash-2'),
  '/static/res/icons/info.svg': duotone('info'),
  '/static/res/icons/layout.svg': duotone('layout-grid'),
}
