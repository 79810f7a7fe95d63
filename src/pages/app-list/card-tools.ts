/*
 * Lists the tools on an application's card as data, each with a label, an icon and its target. A
 * target is either the name of a sheet or a function that builds a page's address from the
 * application, so the component showing the card can tell them apart by the field present.
 */
import edit from 'icon:square-pen'
import keys from 'icon:key-round'
import users from 'icon:users-round'
import settings from 'icon:settings-2'
import update from 'icon:circle-fading-arrow-up'
import plug from 'icon:unplug'
import shield from 'icon:shield-check'
import rename from 'icon:text-cursor-input'
import crown from 'icon:crown'
import price from 'icon:badge-japanese-yen'
import store from 'icon:store'
import sample from 'icon:file-code'
import type { AppRecord } from '@/api/apps/apps'
import { toUrl } from '@/platform/pages'
import type { SheetName } from './use-sheets'

/** A button of the card: it opens a sheet, or leads to a page. */
export type CardTool = { label: string; icon: string } & ({ sheet: SheetName } | { page: (app: AppRecord) => string })

/**
 * The pages differ in what they expect: the interface list takes `id`, the others take `appid`,
 * and the user page also takes the name.
 */
export const CARD_TOOLS: readonly CardTool[] = [
  { label: '编辑', icon: edit, sheet: 'form' },
  { label: '卡密管理', icon: keys, page: ({ id }) => toUrl('/pages/kami/kami', { appid: id }) },
  { label: '用户管理', icon: users, page: ({ id, name }) => toUrl('/pages/app-user/app-user', { appid: id, name }) },
  { label: '卡密配置', icon: settings, sheet: 'kmset' },
  { label: '更新', icon: update, sheet: 'update' },
  { label: '接口', icon: plug, page: ({ id }) => toUrl('/pages/jklist/jklist', { id }) },
  { label: '安全传输', icon: shield, sheet: 'safe' },
  { label: '接口名', icon: rename, sheet: 'apiNames' },
  { label: '订阅', icon: crown, sheet: 'subscribe' },
  { label: '代理配置', icon: price, sheet: 'prices' },
  { label: '代理列表', icon: store, page: ({ id }) => toUrl('/pages/agent-list/agent-list', { appid: id }) },
  { label: '下载示例', icon: sample, sheet: 'sample' },
]
