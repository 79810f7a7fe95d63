import { send } from '@/platform/http'
import { CONFIG } from '../config'
import type { AdConfig } from './home-ads'
import { choiceReader, listReader, partialReader, readFields, readNumber, readOptionalNumber, texts } from '../read'

/** Switches of the configuration arrive as true, 1 or "1". */
export type Flag = boolean | number | string | null

export interface MusicItem {
  name?: string
  url?: string
  enabled?: boolean
}

export interface MusicConfig {
  enabled?: Flag
  mode?: 'sequence' | 'random' | 'single'
  /** Per cent of full volume; 50 when absent. */
  volume?: number
  items?: MusicItem[]
}

export interface AppConfigUpdate {
  version?: string
  version_code?: number | string
  url?: string
  force?: boolean
  log?: string
  min_version?: number | string
  min_version_enabled?: boolean
  wgt_url?: string
  wgt_version?: string
  wgt_version_code?: number | string
  wgt_title?: string
  wgt_log?: string
  wgt_force?: boolean
  wgt_silent?: boolean
  wgt_autorestart?: boolean
  wgt_min_version_enabled?: boolean
  wgt_min_version_code?: number | string
}

export interface CaptchaConfig {
  open?: Flag
  login?: Flag
  reg?: Flag
  czpass?: Flag
}

/** The public app configuration. */
export interface AppConfig {
  server_status?: string
  status?: string
  running?: Flag
  status_msg?: string
  logo?: string
  notice?: string
  notice_show?: Flag
  notice_type?: string
  notice_title?: string
  /** Only false keeps the title out of home's notice bar. */
  notice_title_show?: Flag
  ad?: AdConfig
  update_title?: string
  update?: AppConfigUpdate
  splash?: {
    enabled?: Flag
    image?: string
    duration?: number | string
    skip?: boolean
    click_enabled?: Flag
    click_url?: string
  }
  music?: MusicConfig
  captcha?: CaptchaConfig
  ai?: { enabled?: Flag }
  /** Read by `readSampleTypes`. */
  samples?: unknown
}

/** The update's switches are strict booleans: 1 and "1" don't switch on, and 0 doesn't switch off. */
const isTrue = (value: unknown) => value === true
const isNotFalse = (value: unknown) => value !== false

const readUpdate = partialReader<AppConfigUpdate>({
  ...texts('version', 'url', 'log', 'wgt_url', 'wgt_version', 'wgt_title', 'wgt_log'),
  version_code: readNumber,
  min_version: readNumber,
  wgt_version_code: readNumber,
  wgt_min_version_code: readNumber,
  force: isTrue,
  min_version_enabled: isTrue,
  wgt_force: isTrue,
  wgt_silent: isTrue,
  wgt_min_version_enabled: isTrue,
  wgt_autorestart: isNotFalse,
})

/**
 * Reads a fetched or cached configuration. A block without a reader here passes through unchecked: add one before using
 * it.
 */
export const readAppConfig = partialReader<AppConfig>({
  ...texts('server_status', 'status', 'status_msg', 'logo', 'notice', 'notice_type', 'notice_title', 'update_title'),
  update: readUpdate,
  splash: partialReader<NonNullable<AppConfig['splash']>>({
    ...texts('image', 'click_url'),
    duration: readNumber,
    skip: isNotFalse,
  }),
  music: partialReader<MusicConfig>({
    mode: choiceReader('sequence', 'random', 'single'),
    volume: readOptionalNumber,
    items: listReader(partialReader<MusicItem>({ ...texts('name', 'url'), enabled: isNotFalse })),
  }),
  captcha: partialReader<CaptchaConfig>({}),
  ai: partialReader<NonNullable<AppConfig['ai']>>({}),
})

export const APP_CONFIG_PATH = '/app/api/appconfig.php'

let fetching: Promise<AppConfig | undefined> | undefined

/** Undefined for a reply without a configuration; rejects when no reply comes. Concurrent calls share one request. */
export function fetchAppConfig() {
  return (fetching ??= requestAppConfig().finally(() => (fetching = undefined)))
}

async function requestAppConfig(): Promise<AppConfig | undefined> {
  const { status, body } = await send({ url: CONFIG.API_BASE + APP_CONFIG_PATH, timeout: 5000 })
  if (status !== 200) return undefined
  try {
    return readAppConfig(readFields(JSON.parse(body)).data)
  } catch {
    return undefined
  }
}

/** A lenient switch: anything is on except false, 0, "0", "false", "" and a missing value. */
export const isOn = (flag: unknown) => Boolean(flag) && flag !== '0' && flag !== 'false'
