/*
 * Puts together the public configuration that the demo service gives out. base makes the normal
 * one, and demoConfig lays the fields of a named state over it. The address for switching states
 * copies the result onto the running world's configuration, so every field that a state changes
 * must also be in base, or going back to normal would leave it behind.
 */
import type { AppConfig } from '../../src/api/system/app-config'
import { demoAds } from './ads'
import { demoMusic } from './media'

/**
 * A function, so that each configuration gets its own nested objects.
 */
const base = (): AppConfig => ({
  server_status: 'running',
  status: 'normal',
  running: true,
  status_msg: '',
  logo: '',
  notice_show: true,
  notice_type: 'both',
  notice_title: '欢迎使用 Norv云验证',
  notice:
    '<p>这里是本地演示服务，所有数据都是虚构的，重启后恢复原样。</p><p>开发者账号 <b>demo</b>，密码 <b>demo1234</b>。</p>',
  ad: demoAds(),
  update_title: '发现新版本',
  update: {},
  splash: { enabled: false, duration: 1, skip: true },
  music: {
    enabled: true,
    mode: 'sequence',
    volume: 30,
    items: demoMusic(),
  },
  captcha: { open: 0, login: 0, reg: 0, czpass: 0 },
  ai: { enabled: true },
})

/**
 * Shared by the update states; forced-update adds force to a copy.
 */
const update: AppConfig['update'] = {
  version: '1.8.0',
  version_code: 1800,
  url: 'https://download.norv.test/norv-1.8.0.apk',
  log: '<ul><li>启动速度提升一倍</li><li>卡密批量操作支持撤销</li><li>修复深色模式下的若干显示问题</li></ul><p>完整说明见 <a href="https://norv.test/changelog">更新日志</a>。</p>',
}

/** What the service can be in the middle of; each is laid over the normal configuration. */
export const demoStates = {
  normal: {},
  maintain: { status: 'maintain', status_msg: '正在升级数据库，预计今晚 23:00 恢复，您的数据不受影响。' },
  stop: { status: 'stop', running: false, status_msg: '服务已停止运营，请联系管理员。' },
  db_error: { server_status: 'db_error' },
  splash: {
    splash: {
      enabled: true,
      image: '/random_image.php?seed=spring',
      duration: 5,
      skip: true,
      click_enabled: true,
      click_url: 'https://norv.test/spring',
    },
  },
  update: { update },
  'forced-update': { update: { ...update, force: true } },
  'hot-update': {
    update: {
      wgt_url: 'https://download.norv.test/norv-1.7.30.zip',
      wgt_version: '1.7.30',
      wgt_version_code: 1730,
      wgt_title: '有一个小更新',
      wgt_log: '<p>修复登录页偶尔无法输入的问题。</p>',
    },
  },
  'puzzle-captcha': { captcha: { open: 4, login: 1, reg: 1, czpass: 1 } },
  'graphic-captcha': { captcha: { open: 6, login: 1, reg: 1, czpass: 1 } },
} satisfies Record<string, Partial<AppConfig>>

export type DemoState = keyof typeof demoStates

/**
 * hasOwn keeps inherited names such as toString from passing as states.
 */
export const isDemoState = (name: string): name is DemoState => Object.hasOwn(demoStates, name)

/** The public configuration of the demo service: the normal one, or that of the state which the setting DEMO_STATE names. */
export function demoConfig(state = process.env.DEMO_STATE ?? ''): AppConfig {
  // Only the top level is merged: the splash state replaces splash whole, so it must give every
  // field needed. An unknown name gives the normal configuration.
  return { ...base(), ...(isDemoState(state) ? demoStates[state] : {}) }
}
