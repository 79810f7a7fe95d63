/*
 * Holds the card key state of a world and answers the requests that list, create, change, export
 * and delete keys. Handlers find keys through the account's own applications, and pass them
 * through changeable before altering stored records. Creation by generating or importing meets in
 * addKeys, which checks the application and quota before storing anything. Deleted keys move to
 * the bin, where their texts stay reserved.
 */
import {
  CardKeyBatchAction,
  keyState,
  restingState,
  timeOptions,
  type CardKeyOperations,
  type CardKeyRecord,
  type KeyStructure,
  type NewKeyFields,
} from '../../src/api/keys/card-keys'
import { writeServiceTime } from '../../src/api/time'
import { appsOf, appStore, changeable, changeableApp } from '../apps/store'
import { useTicket } from '../security/danger'
import { demoCardKeys, demoDeletedKeys, demoTemplates } from './demo'
import { editKeys, findKeys } from './editing'
import { ok, pageOf, refuse, type Area, type Received } from '../handlers'
import { keyText, newKey } from './new-keys'
import { store, type Account } from '../world'

/**
 * The counter starts above the sample ids, which end at 103000, so new keys begin at 200001.
 */
export const cardKeyStore = store(world => ({
  keys: demoCardKeys(appStore(world).filter(app => app.id <= 3)),
  /** The recycle bin. */
  deleted: demoDeletedKeys(appStore(world).filter(app => app.id <= 3)),
  lastId: 200_000,
  templates: demoTemplates(),
}))

export const cardKeys: Area<CardKeyOperations> = world => {
  /** Only the keys of this developer's applications are his. */
  const keysOf = (uid: number) => {
    const owned = new Set(appsOf(world, { uid }).map(app => app.id))
    return cardKeyStore(world).keys.filter(key => owned.has(key.appid))
  }
  // A key of another developer gets the same refusal as one that doesn't exist.
  const keyOf = (uid: number, id: string) => keysOf(uid).find(key => key.id === Number(id)) ?? refuse('卡密不存在')
  const remove = (uid: number, keys: CardKeyRecord[]) => {
    // The set drops repeats: ids "5,5" would otherwise put two copies of key 5 in the bin. The
    // filter below compares by identity, so changeable has to hand back the stored objects.
    const gone = new Set(changeable(world, { uid }, keys))
    const state = cardKeyStore(world)
    for (const key of gone) state.deleted.push({ ...key, delete_time: writeServiceTime() })
    // Replaces the array, so read keys from the store again after a removal instead of holding on
    // to the old one.
    state.keys = state.keys.filter(key => !gone.has(key))
  }
  const change = (uid: number, id: string, changes: Partial<CardKeyRecord>) => {
    for (const key of changeable(world, { uid }, [keyOf(uid, id)])) Object.assign(key, changes)
    return ok(null)
  }

  // Looks through the keys of all developers and the bin, so a text is unique across the whole
  // store and can't be reused after deletion.
  const exists = (text: string) => {
    const { keys, deleted } = cardKeyStore(world)
    return [...keys, ...deleted].some(key => key.kami === text)
  }

  /** Every new key costs one of the account's quota. */
  function addKeys(account: Account, fields: Received<NewKeyFields>, texts: string[]) {
    const state = cardKeyStore(world)
    const app = changeableApp(world, account, fields.appid)
    // Written as a negated comparison so that NaN from a non-numeric amount is refused as well.
    if (!(Number(fields.amount) > 0)) refuse('请输入正确的额度')
    if (texts.length > account.kami) refuse(`卡密额度不足，剩余 ${account.kami} 张`)
    // The template must belong to the same application as the new keys.
    const template = state.templates.find(
      ({ id, appid }) => id === Number(fields.private_template_id) && appid === app.id,
    )
    if (fields.private_template_id && !template) refuse('私有数据模板不存在')
    // A chosen template takes precedence over private data typed into the form.
    const items = template?.private_data ?? fields.private ?? ''
    // newKey may still refuse a wrong type or time unit. By then only lastId has moved on; no key
    // is stored and no quota is taken.
    const added = texts.map(kami => newKey(fields, { id: ++state.lastId, kami, app, private: items }, world.random))
    // Reversed to keep the newest first: texts A and B get ids 200001 and 200002, and the list
    // then starts with B, A.
    state.keys.unshift(...added.reverse())
    account.kami -= added.length
  }

  return {
    kami_list: (fields, { account }) => ok(pageOf(findKeys(keysOf(account.uid), fields), fields)),
    kami_toggle({ id, state }, { account }) {
      // Lifting a ban doesn't restore a saved state; restingState works it out from the key.
      change(account.uid, id, state === 'n' ? keyState('banned') : restingState(keyOf(account.uid, id)))
      return ok(null, state === 'n' ? '卡密已封禁' : '卡密已解封')
    },
    kami_unbind: ({ id }, { account }) => change(account.uid, id, { mac: '' }),
    kami_kick: ({ id }, { account }) => change(account.uid, id, { mac: '' }),
    kami_pause: ({ id, action }, { account }) => {
      change(account.uid, id, { pause_status: Number(action) })
      return ok(null, action === '1' ? '计时已暂停' : '计时已继续')
    },
    kami_edit_note: ({ id, note }, { account }) => change(account.uid, id, { note }),
    kami_save_nickname: ({ id, user_nickname }, { account }) => change(account.uid, id, { user_nickname }),
    kami_edit_bind_mac: ({ id, bind_mac }, { account }) => change(account.uid, id, { bind_mac }),
    kami_edit_uns: ({ id, uns }, { account }) => change(account.uid, id, { uns: Number(uns) }),
    kami_save_private: ({ id, private: items }, { account }) => change(account.uid, id, { private: items }),
    kami_private_templates({ appid }, { account }) {
      // For an unknown application or another developer's, app is undefined, which matches no
      // template, so the answer is an empty list rather than a refusal.
      const app = appsOf(world, account).find(({ id }) => id === Number(appid))
      return ok(null, '', { templates: cardKeyStore(world).templates.filter(template => template.appid === app?.id) })
    },
    kami_add(fields, { account }) {
      const num = Number(fields.num)
      const length = Number(fields.length)
      if (!Number.isInteger(num) || num < 1 || num > 100) refuse('数量限制为1-100张')
      if (!Number.isInteger(length) || length < 4 || length > 32) refuse('卡密长度限制为4-32位')
      // The set catches repeats within this batch, exists those already stored. Nothing is saved
      // until addKeys.
      const kms = new Set<string>()
      for (let tries = 0; kms.size < num; tries++) {
        // Ends the loop when free texts run short. Four digits, for instance, allow only 10,000
        // texts for each prefix.
        if (tries > 1000) refuse('这种结构的卡密已用完，请加长卡密')
        const text = fields.prefix + keyText(world.random, Number(fields.kmstructure) as KeyStructure, length)
        if (!exists(text)) kms.add(text)
      }
      addKeys(account, fields, [...kms])
      return ok({ kms: [...kms] }, '生成成功')
    },
    kami_import(fields, { account }) {
      const lines = fields.kmlist
        .split('\n')
        .map(line => line.trim())
        .filter(Boolean)
      // Counts the lines before repeats are removed, so 101 equal lines are refused.
      if (lines.length > 100) refuse('单次最多导入100条卡密')
      const texts = [...new Set(lines)].filter(text => !exists(text))
      if (!texts.length) refuse('这些卡密已存在')
      addKeys(account, fields, texts)
      // Covers both repeats in the input and texts already stored: five lines with one repeat and
      // one known text import 3 and skip 2.
      const skipped = lines.length - texts.length
      return ok(null, `成功导入 ${texts.length} 张卡密${skipped ? `，跳过 ${skipped} 张重复的` : ''}`)
    },
    kami_regmachine({ appid, mac, expiry_date, add_amount }, { account }) {
      changeableApp(world, account, appid)
      if (!mac || !(Number(add_amount) > 0)) refuse('注册码参数不完整')
      // Compares texts, which orders times correctly only while expiry_date has the layout that
      // writeServiceTime produces.
      if (expiry_date <= writeServiceTime()) refuse('截止日期不能早于当前时间')
      // Structure 8 with length 25 gives five groups of five, 29 characters with the hyphens. The
      // code isn't stored.
      return ok({ registration_code: keyText(world.random, 8, 25) }, '生成成功')
    },
    kami_delete({ ids }, { account }) {
      // All ids are looked up before anything is removed, so one unknown id refuses the whole
      // request.
      remove(
        account.uid,
        ids.split(',').map(id => keyOf(account.uid, id)),
      )
      return ok(null, '删除成功')
    },
    kami_clear({ type, danger_ticket }, { account }) {
      useTicket(world, account.uid, 'kami_clear', danger_ticket)
      // The numbers differ from those of the list filter in findKeys: here 1 is used and 2 is
      // unused. Any other type selects keys in every state.
      const status = [undefined, 'used', 'unused', 'expired'][Number(type)]
      const gone = keysOf(account.uid).filter(key => !status || key.status === status)
      remove(account.uid, gone)
      return ok(null, `已清空 ${gone.length} 个卡密`)
    },
    kami_unbind_all({ danger_ticket }, { account }) {
      useTicket(world, account.uid, 'kami_unbind_all', danger_ticket)
      // Clears bind_mac too, whereas kami_unbind empties only mac.
      for (const key of changeable(world, account, keysOf(account.uid))) Object.assign(key, { mac: '', bind_mac: '' })
      return ok(null, '已解绑所有卡密')
    },
    kami_batch_edit(fields, { account }) {
      const aid = Number(fields.aid)
      const { exportAll, exportSelected, addTimeToAll, subtractTimeFromAll } = CardKeyBatchAction
      // The label can be compared with the end of a key's value because faceValue writes the unit
      // last.
      const unit =
        timeOptions.find(({ value }) => value === (fields.add_time_type || fields.export_code_subtype))?.label ?? ''
      // These three actions work on all of the developer's keys, narrowed by application and unit.
      // The others need a list of ids.
      const keys = [exportAll, addTimeToAll, subtractTimeFromAll].includes(aid as 5)
        ? keysOf(account.uid).filter(
            key =>
              (!Number(fields.export_appid) || key.appid === Number(fields.export_appid)) && key.value.endsWith(unit),
          )
        : (fields.ids || refuse('请先选择卡密')).split(',').map(id => keyOf(account.uid, id))
      // Exports only read, so they return before changeable and editKeys come into play.
      if (aid === exportAll || aid === exportSelected) {
        const texts = keys
          .filter(key => !fields.export_km_type || key.type === fields.export_km_type)
          .map(key => key.kami)
        return ok(fields.export_format === 'txt' ? texts.join('\r\n') : texts, '导出成功')
      }
      editKeys(changeable(world, account, keys), fields)
      return ok(null, `已处理 ${keys.length} 个卡密`)
    },
  }
}
