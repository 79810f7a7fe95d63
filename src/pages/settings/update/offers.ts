import type { AppConfig } from '@/api/system/app-config'
import { findUpdate, reloadedInVain, updateWay, type Update } from '@/utils/app/update'

/** A manual check offers the same update as the start, but a minimum version forces nothing, and nothing is silent. */
export function findOffer(config: AppConfig, current: number): Update | undefined {
  const found = findUpdate(config, current)
  if (!found || reloadedInVain(found)) return undefined
  const forced = found.kind === 'hot' ? config.update?.wgt_force : config.update?.force
  return { ...found, forced: forced === true && updateWay(found) !== 'none', silent: false }
}

/** Only a newer version shows the dot. */
export const hasNewer = ({ update }: AppConfig, current: number) =>
  Boolean(findOffer({ update: { ...update, min_version_enabled: false, wgt_min_version_enabled: false } }, current))
