/*
 * Builds a new configuration object on each call, so changing one, splash or captcha included,
 * leaves those from other calls alone.
 */
import type { AppConfig } from '../../src/api/app-config'

export const demoConfig = (): AppConfig => ({
  server_status: 'running',
  status: 'normal',
  running: true,
  status_msg: '',
  logo: '',
  notice_show: true,
  notice_type: 'both',
  notice_title: '欢迎使用 Norv云验证',
  notice: '<p>这里是本地演示服务，所有数据都是虚构的，重启后恢复原样。</p><p>开发者账号 <b>demo</b>，密码 <b>demo1234</b>。</p>',
  splash: { enabled: false, duration: 1, skip: true },
  captcha: { open: 0, login: 0, reg: 0, czpass: 0 },
  ai: { enabled: true },
})
