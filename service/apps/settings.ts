/*
 * Reads and saves the separate settings forms of an application: updates, membership, agent
 * prices, interface names and card keys. Reading goes through appOf, saving through changeableApp.
 * A save checks its values before it writes, so a refused form changes nothing.
 */
import {
  priceFieldsOf,
  readKmsetConfig,
  readUpdateConfig,
  type AppSettingOperations,
} from '../../src/api/apps/app-settings'
import { typedFen, writeYuan } from '../../src/api/money'
import { readFields, readJson } from '../../src/api/read'
import { ok, refuse, type Area } from '../handlers'
import { appOf, changeableApp } from './store'

/**
 * Names belong together by position, so both lists need the same length: ["kmlogon", "notice"]
 * with ["enter", "board"] passes, with ["enter"] alone it doesn't.
 */
function isMapping(text: string) {
  const { original_names, new_names } = readFields(readJson(text))
  return Array.isArray(original_names) && Array.isArray(new_names) && original_names.length === new_names.length
}

export const appSettings: Area<AppSettingOperations> = world => ({
  app_update_config(fields, { account }) {
    if (fields.type === undefined) {
      const { update, version, version_info, appgg, calls } = appOf(world, account, fields.id)
      return ok({ ...update, version, version_info, app_gg: appgg, real_total: calls })
    }
    const app = changeableApp(world, account, fields.id)
    // The version and its description live on the application itself, where the edit form changes
    // them too; only the rest becomes `update`.
    const { version, version_info, ...update } = readUpdateConfig(fields)
    if (!version.trim()) refuse('版本号不能为空')
    // The custom count matters only while it is in use; otherwise any text passes.
    if (update.use_custom_total === 'y' && !/^\d+$/.test(update.custom_total.trim())) refuse('自定义次数必须是非负整数')
    Object.assign(app, { version, version_info, update, appgg: fields.appgg ?? '' })
    return ok(null, '保存成功')
  },
  app_subscribe_save({ appid, ff_svip }, { account }) {
    changeableApp(world, account, appid).ff_svip = ff_svip || refuse('会员标识不能为空')
    return ok(null, '保存成功')
  },
  app_agent_config_get: ({ appid }, { account }) => ok(appOf(world, account, appid).prices),
  app_agent_config_save(fields, { account }) {
    const { prices } = changeableApp(world, account, fields.appid)
    const price_mode = fields.price_mode === 'independent' ? 'independent' : 'default'
    // Only the prices of the chosen mode are required and written; others keep their stored value.
    // A missing price is read as an empty text.
    const given = priceFieldsOf(price_mode).map(field => [
      field,
      writeYuan(typedFen(fields[field] ?? '') ?? refuse('价格格式不正确')),
    ])
    Object.assign(prices, { price_mode }, Object.fromEntries(given))
    return ok(null, '保存成功')
  },
  app_api_config_save({ id, config_json }, { account }) {
    changeableApp(world, account, id).api_config = isMapping(config_json) ? config_json : refuse('接口名配置格式不正确')
    return ok(null, '保存成功')
  },
  kami_kmset_get: ({ id }, { account }) => ok(appOf(world, account, id).kmset),
  kami_kmset(fields, { account }) {
    const app = changeableApp(world, account, fields.id)
    // Tests the settings by the names already stored, so `id` isn't among them. A missing or empty
    // value passes, as do "y" and "30"; "-5" and "1.5" don't.
    if (Object.keys(app.kmset).some(name => !/^([yn]|\d*)$/.test(fields[name as keyof typeof fields] ?? '')))
      refuse('时间和次数必须是非负整数')
    app.kmset = readKmsetConfig(fields)
    return ok(null, '保存成功')
  },
})
