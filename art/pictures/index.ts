import { apps } from './apps.ts'
import { assistant } from './assistant.ts'
import { home } from './home.ts'
import { community } from './community.ts'
import { people } from './people.ts'
import { menus } from './menus.ts'
import { netdisk } from './netdisk.ts'
import { resellers } from './resellers.ts'
import { security } from './security.ts'
import { rewards } from './rewards.ts'
import { settings } from './settings.ts'
import { shell } from './shell.ts'
import { shop } from './shop.ts'
import { wallet } from './wallet.ts'

/**
 * Every picture that a screen asks for: its path, and the SVG that it is made from. The path's ending decides the format.
 * Lucide glyphs come as `duotone` or `line`, emoji as `emoji`, and scenes with the mascot from `../drawings`.
 */
export const pictures: Record<string, () => string> = {
  ...apps,
  ...assistant,
  ...home,
  ...community,
  ...menus,
  ...netdisk,
  ...people,
  ...resellers,
  ...security,
  ...rewards,
  ...settings,
  ...shell,
  ...shop,
  ...wallet,
}
