/*
 * Lets a developer look through and change the card keys that one of his resellers holds. A call
 * goes from agent_uid to the reseller, refusing one that is not his, and from there to the
 * applications or keys within that reseller's reach. The keys are the card key store's own
 * records, so edits made here show wherever that store is read. Changes pass a further check on
 * the key's application, while listing and exporting do not.
 */
import {
  CardKeyBatchAction,
  editablePrivateTexts,
  readPrivateTexts,
  type CardKeyRecord,
} from '../../src/api/keys/card-keys'
import { DELETE_KEYS, type ResellerKeyOperations } from '../../src/api/resellers/resellers'
import { changeable } from '../apps/store'
import { cardKeyStore } from '../card-keys'
import { editKeys, findKeys } from '../card-keys/editing'
import { ok, pageOf, refuse, type Area, type Call } from '../handlers'
import { appsFor, changeableKey, flipBan, keyHeldBy, keysHeldBy, resellerOf } from './store'

export const resellerKeys: Area<ResellerKeyOperations> = world => {
  const keysOf = ({ agent_uid }: { agent_uid: string }, { account }: Call) =>
    keysHeldBy(world, resellerOf(world, account, agent_uid))
  // Unlike keysOf, this also asks whether the key's application may be changed, so it suits the
  // handlers that write.
  const keyOf = ({ agent_uid, id }: { agent_uid: string; id: string }, { account }: Call) =>
    changeableKey(world, resellerOf(world, account, agent_uid), id)

  function change(key: CardKeyRecord, changes: Partial<CardKeyRecord>) {
    Object.assign(key, changes)
    return ok(null)
  }

  /** For good: no recycle bin keeps them. */
  function remove(keys: CardKeyRecord[], { account }: Call) {
    // Checked before the store is touched. Both the removal and the reported count follow what
    // changeable returns, not the list passed in.
    const gone = changeable(world, account, keys)
    const state = cardKeyStore(world)
    state.keys = state.keys.filter(key => !gone.includes(key))
    return ok(null, `已删除 ${gone.length} 个卡密`)
  }

  return {
    app_agent_kami_list(fields, call) {
      // The fields are spread first so that the fixed mode and the renamed type and method replace
      // whatever the request carried under those names.
      const { list, total } = pageOf(
        findKeys(keysOf(fields, call), {
          ...fields,
          search_mode: 'batch',
          search_type: fields.type,
          search_method: fields.method,
        }),
        fields,
      )
      // The private texts are rewritten on copies; assigning to the keys themselves would alter
      // the store.
      return ok({ total, list: list.map(key => ({ ...key, private: editablePrivateTexts(key.private) })) })
    },
    app_agent_kami_apps: ({ agent_uid }, { account }) =>
      ok({ list: appsFor(world, resellerOf(world, account, agent_uid)).map(({ id, name }) => ({ id, name })) }),
    app_agent_kami_toggle(fields, call) {
      flipBan(keyOf(fields, call))
      return ok(null)
    },
    app_agent_kami_unbind: (fields, call) => change(keyOf(fields, call), { mac: '' }),
    app_agent_kami_kick: (fields, call) => change(keyOf(fields, call), { mac: '' }),
    app_agent_kami_delete: (fields, call) => remove([keyOf(fields, call)], call),
    app_agent_kami_note: (fields, call) => change(keyOf(fields, call), { note: fields.note }),
    app_agent_kami_nickname: (fields, call) => change(keyOf(fields, call), { user_nickname: fields.nickname }),
    app_agent_kami_uns: (fields, call) => change(keyOf(fields, call), { uns: Number(fields.uns) }),
    app_agent_kami_private: (fields, call) => change(keyOf(fields, call), { private: fields.private }),
    app_agent_kami_batch(fields, call) {
      const aid = Number(fields.aid)
      const { exportAll, exportSelected, addTimeToAll, subtractTimeFromAll, setExpiry } = CardKeyBatchAction
      // These three actions take all of the reseller's keys and ignore the ids sent. The others
      // work on the ids alone.
      const toAll = aid === exportAll || aid === addTimeToAll || aid === subtractTimeFromAll
      const reseller = resellerOf(world, call.account, fields.agent_uid)
      // One id that he does not hold refuses the whole batch, before any key has changed.
      const keys = toAll
        ? keysHeldBy(world, reseller)
        : readPrivateTexts(fields.ids).map(id => keyHeldBy(world, reseller, id))
      // Only a selection must not be empty. An action on all keys of a reseller without any goes
      // through with a count of 0.
      if (!toAll && !keys.length) refuse('请先选择卡密')
      // Exports leave before the changeable check, since they only read.
      if (aid === exportAll || aid === exportSelected)
        return ok({ type: 'export' as const, content: keys.map(({ kami }) => kami).join('\n'), count: keys.length })
      // Deletion also returns early: remove makes the changeable check itself.
      if (aid === DELETE_KEYS) return remove(keys, call)
      if (aid === setExpiry && call.account.power < 2) refuse('指定到期时间需要黄金会员权限')
      editKeys(changeable(world, call.account, keys), fields)
      return ok(null, `已处理 ${keys.length} 个卡密`)
    },
    // Scope is either 'all' or a key status. A scope that fits no key removes nothing and reports
    // 0.
    app_agent_kami_clear: (fields, call) =>
      remove(
        keysOf(fields, call).filter(({ status }) => fields.scope === 'all' || status === fields.scope),
        call,
      ),
  }
}
