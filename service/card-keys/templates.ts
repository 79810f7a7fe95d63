/*
 * Manages the private data templates that new keys can be filled from, kept in the same store as
 * the keys. Reading goes through shown, which returns copies joined with application names.
 * Changing goes through own, which returns the stored object after checking its application, and
 * form fields pass through checked.
 */
import { readPrivateTexts } from '../../src/api/keys/card-keys'
import type { KeyTemplateOperations, TemplateFields, TemplateRecord } from '../../src/api/keys/key-tools'
import { writeServiceTime } from '../../src/api/time'
import { appsOf, changeableApp } from '../apps/store'
import { ok, pageOf, refuse, type Area, type Received } from '../handlers'
import type { Account } from '../world'
import { cardKeyStore } from './index'

/**
 * The application's name is looked up when a template is read, so a stored copy can't become
 * outdated.
 */
export type Template = Omit<TemplateRecord, 'app_name'>

export const keyTemplates: Area<KeyTemplateOperations> = world => {
  // Results are copies with the highest id first; changing them doesn't reach the store.
  const shown = (account: Account) =>
    appsOf(world, account)
      .flatMap(app =>
        cardKeyStore(world)
          .templates.filter(({ appid }) => appid === app.id)
          .map(template => ({ ...template, app_name: app.name })),
      )
      .sort((one, other) => other.id - one.id)

  function own(account: Account, id: string) {
    const template =
      cardKeyStore(world).templates.find(template => template.id === Number(id)) ?? refuse('私有数据不存在')
    changeableApp(world, account, template.appid)
    return template
  }

  function checked(
    account: Account,
    { appid, title, agent_support, agent_levels, private_data }: Received<TemplateFields>,
  ) {
    // The count is derived from the data here, not taken from the form.
    const data_count = readPrivateTexts(private_data).length
    if (!title.trim() || !data_count) refuse('标题和私有数据不能为空')
    return {
      appid: changeableApp(world, account, appid).id,
      title,
      agent_support: Number(agent_support === '1'),
      agent_levels,
      private_data,
      data_count,
    }
  }

  // Compares by identity, so it needs the objects that own returns, not the copies from shown.
  function remove(gone: Template[]) {
    const state = cardKeyStore(world)
    state.templates = state.templates.filter(template => !gone.includes(template))
    return ok(null, '删除成功')
  }

  return {
    kami_private_data_list({ appid, agent_support, keyword, ...paging }, { account }) {
      const found = shown(account).filter(
        template =>
          (!Number(appid) || template.appid === Number(appid)) &&
          (!agent_support || template.agent_support === Number(agent_support)) &&
          [template.title, ...readPrivateTexts(template.private_data)].some(text =>
            text.toLowerCase().includes(keyword.trim().toLowerCase()),
          ),
      )
      // The count covers all matches, not just those on this page.
      return ok(pageOf(found, paging).list, '', { count: found.length })
    },
    kami_private_data_detail: ({ id }, { account }) =>
      ok(shown(account).find(template => template.id === Number(id)) ?? refuse('私有数据不存在')),
    kami_private_data_add(fields, { account }) {
      const state = cardKeyStore(world)
      // checked runs before the counter moves, so a refused form uses up no id. Keys and templates
      // share this counter.
      state.templates.push({ ...checked(account, fields), id: ++state.lastId, create_time: writeServiceTime() })
      return ok(null, '添加成功')
    },
    kami_private_data_edit(fields, { account }) {
      // Both arguments are evaluated before the assignment, so a refusal leaves the template
      // untouched. Moving it to another application needs both to be changeable.
      Object.assign(own(account, fields.id), checked(account, fields))
      return ok(null, '保存成功')
    },
    kami_private_data_delete: ({ id }, { account }) => remove([own(account, id)]),
    kami_private_data_batch({ action, ids }, { account }) {
      // Every id is resolved before the first change, so one wrong id stops the whole batch.
      const chosen = readPrivateTexts(ids).map(id => own(account, id))
      if (action === 'delete') return remove(chosen)
      const enable = action === 'enable_agent'
      // Enabling keeps levels that are already set and otherwise fills in 9,8,7,6. Disabling
      // overwrites them, so the earlier choice is lost.
      for (const template of chosen)
        Object.assign(template, {
          agent_support: Number(enable),
          agent_levels: enable ? template.agent_levels || '9,8,7,6' : '',
        })
      return ok(null, `已${enable ? '启用' : '禁用'} ${chosen.length} 项的代理支持`)
    },
  }
}
