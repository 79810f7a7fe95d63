/*
 * Answers the requests for an application's variables and cloud functions. Both go through shelf,
 * which supplies listing, saving, toggling and removal over a list of rows, while small converters
 * turn form fields into row fields. Executing a function is the one step of its own: it runs the
 * stored text through runFunction and then updates the row's statistics.
 */
import {
  readCloudState,
  type CloudListFields,
  type CloudOperations,
  type CloudState,
  type FunctionFields,
  type VariableFields,
} from '../../src/api/apps/cloud'
import { writeServiceTime } from '../../src/api/time'
import { appsOf, changeableApp } from '../apps'
import { ok, pageOf, refuse, type Area, type Call, type Received } from '../handlers'
import { store, type Account, type World } from '../world'
import { demoFunctions, demoVariables } from './demo'
import { runFunction } from './sandbox'

/**
 * Variables and functions draw ids from one counter, which starts above the sample ids, so the
 * first new row gets 1001.
 */
export const cloudStore = store(() => ({ variables: demoVariables(), functions: demoFunctions(), lastId: 1000 }))

interface Kept {
  id: number
  appid: number
  state: CloudState
}

/** What variables and functions have in common: they belong to an application, and their names are unique within it. */
function shelf<Row extends Kept>(
  world: World,
  noun: string,
  rows: () => Row[],
  textsOf: (row: Row) => [name: string, ...others: string[]],
) {
  // Leaves out rows whose application isn't the account's. The rest are copies, so changes to them
  // don't reach the store.
  const shown = (account: Account) =>
    rows().flatMap(row => {
      const app = appsOf(world, account).find(({ id }) => id === row.appid)
      return app ? [{ ...row, app_name: app.name }] : []
    })
  // Returns the stored row itself, which toggle and remove depend on.
  const own = (account: Account, id: string) => {
    const row = rows().find(row => row.id === Number(id)) ?? refuse(`${noun}不存在`)
    changeableApp(world, account, row.appid)
    return row
  }

  return {
    own,
    list({ appid, keyword = '', ...paging }: Received<CloudListFields>, { account }: Call) {
      const word = keyword.trim().toLowerCase()
      const found = shown(account).filter(
        row =>
          (!Number(appid) || row.appid === Number(appid)) &&
          textsOf(row).some(text => text.toLowerCase().includes(word)),
      )
      // The applications come along whatever the filter, reduced to id and name.
      return ok({ ...pageOf(found, paging), apps: appsOf(world, account).map(({ id, name }) => ({ id, name })) })
    },
    get: ({ id }: { id: string }, { account }: Call) =>
      ok(shown(account).find(row => row.id === Number(id)) ?? refuse(`${noun}不存在`)),
    // Adds a row with an unknown id at the front, or replaces the one with the same id. The
    // replacement is complete, so an edit has to pass the old row's fields along.
    put(account: Account, row: Row) {
      changeableApp(world, account, row.appid)
      const [name] = textsOf(row)
      if (!name) refuse(`请输入${noun}名称`)
      // The row's own id is left out, so saving without renaming isn't a conflict. Names are
      // compared exactly, including case.
      if (rows().some(other => other.id !== row.id && other.appid === row.appid && textsOf(other)[0] === name))
        refuse(`该应用下已有同名${noun}`)
      const place = rows().findIndex(({ id }) => id === row.id)
      if (place < 0) rows().unshift(row)
      else rows()[place] = row
      return ok(null, place < 0 ? '添加成功' : '保存成功')
    },
    toggle({ id, state }: { id: string; state: string }, { account }: Call) {
      const row = Object.assign(own(account, id), { state: readCloudState(state) })
      return ok({ state: row.state }, `${noun}已${row.state === 'y' ? '启用' : '禁用'}`)
    },
    remove({ id }: { id: string }, { account }: Call) {
      // Works on the stored array, so rows has to return that and not a copy. The row must come
      // from own: for a copy indexOf gives -1, and splice would remove the last row.
      rows().splice(rows().indexOf(own(account, id)), 1)
      return ok(null, '删除成功')
    },
  }
}

/**
 * Translates the request's yhs_url and yhs_pass into the name and value of a row.
 */
const variableOf = ({ appid, yhs_url, yhs_pass }: Received<VariableFields>) => ({
  appid: Number(appid),
  name: yhs_url,
  value: yhs_pass,
})

function functionOf({
  appid,
  function_name,
  function_category,
  description,
  function_content,
}: Received<FunctionFields>) {
  if (function_name.length > 100 || description.length > 255) refuse('函数名称或描述过长')
  // Passes on only these fields, so a form can't set the state or the statistics.
  return { appid: Number(appid), function_name, function_category, description, function_content }
}

export const cloud: Area<CloudOperations> = world => {
  // The first text must be the name, as put checks it for duplicates. The others only widen the
  // search.
  const variables = shelf(
    world,
    '变量',
    () => cloudStore(world).variables,
    row => [row.name, row.value],
  )
  const functions = shelf(
    world,
    '函数',
    () => cloudStore(world).functions,
    row => [row.function_name, row.description, row.function_content],
  )
  // The id is taken before put makes its checks, so a refused addition leaves a gap in the
  // numbering.
  const fresh = () => ({ id: ++cloudStore(world).lastId, state: 'y' as const })

  return {
    app_variable_list: variables.list,
    app_variable_get: variables.get,
    app_variable_add: (fields, { account }) =>
      variables.put(account, { ...fresh(), ...variableOf(fields), addtime: writeServiceTime() }),
    // own checks the application the row belongs to now, put the one it is moved to.
    app_variable_edit: (fields, { account }) =>
      variables.put(account, { ...variables.own(account, fields.id), ...variableOf(fields) }),
    app_variable_toggle: variables.toggle,
    app_variable_delete: variables.remove,
    app_cloud_function_list: functions.list,
    app_cloud_function_get: functions.get,
    app_cloud_function_add: (fields, { account }) =>
      functions.put(account, {
        ...fresh(),
        ...functionOf(fields),
        execution_count: 0,
        last_executed: '',
        avg_execution_time: 0,
      }),
    // State and statistics survive an edit because functionOf doesn't contain them.
    app_cloud_function_edit: (fields, { account }) =>
      functions.put(account, { ...functions.own(account, fields.id), ...functionOf(fields) }),
    app_cloud_function_toggle: functions.toggle,
    app_cloud_function_delete: functions.remove,
    async app_cloud_function_execute({ function_id, input_data }, { account }) {
      const func = functions.own(account, function_id)
      if (func.state !== 'y') refuse('函数已禁用')
      const { value = null, error, milliseconds } = await runFunction(func.function_content, input_data)
      // A failed run ends here and doesn't count in the statistics.
      if (error) refuse(error)
      // Read after the wait, so it includes what other runs have added to this row in the
      // meantime.
      const execution_count = func.execution_count + 1
      // Weighs the old average by its runs: 2 ms over 3 runs and a new run of 4 ms give (2 * 3 +
      // 4) / 4 = 2.5.
      const average = (func.avg_execution_time * func.execution_count + milliseconds) / execution_count
      const stats = {
        execution_count,
        last_executed: writeServiceTime(),
        avg_execution_time: Math.round(average * 100) / 100,
      }
      Object.assign(func, stats)
      return ok(value, '执行成功', { execution_time: milliseconds, stats })
    },
  }
}
