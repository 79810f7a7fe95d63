/*
 * Ties four picture paths to drawings that all come from one module, without any glyphs.
 */
import { brokenPicture, noApps, plainApp, somebody } from '../drawings/apps.ts'

export const apps = {
  '/static/res/kong.png': noApps,
  '/static/res/nop.png': brokenPicture,
  '/static/res/app_default.png': plainApp,
  '/static/res/user.png': somebody,
}
