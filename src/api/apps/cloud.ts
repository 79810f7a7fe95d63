import type { AppChoice } from './apps'
import type { Operation } from '../operations'
import { choiceReader, recordReader } from '../read'

/** "y" is enabled. */
export const readCloudState = choiceReader('n', 'y')
export type CloudState = ReturnType<typeof readCloudState>

/** A named text that the service hands to the developer's programs. */
export const readVariable = recordReader({
  id: 0,
  appid: 0,
  app_name: '',
  name: '',
  value: '',
  state: readCloudState,
  addtime: '',
})
export type AppVariableRecord = ReturnType<typeof readVariable>

/** Code that the service runs for an application. The average time is in milliseconds. */
export const readCloudFunction = recordReader({
  id: 0,
  appid: 0,
  app_name: '',
  function_name: '',
  function_category: '',
  description: '',
  function_content: '',
  state: readCloudState,
  execution_count: 0,
  last_executed: '',
  avg_execution_time: 0,
})
export type CloudFunctionRecord = ReturnType<typeof readCloudFunction>
export type FunctionStats = Pick<CloudFunctionRecord, 'execution_count' | 'last_executed' | 'avg_execution_time'>

export const FUNCTION_CATEGORIES = ['未分类', '工具类', '数据处理', '验证类', '计算类', '其他'].map((label, place) => ({
  label,
  value: place ? label : '',
}))

export const CLOUD_FUNCTION_TEMPLATE = `// 请在此处编写您的动态代码
function process(input) {
    // 通过 input.参数名 访问输入数据
    return input;
}

return process(input);`

export interface CloudListFields {
  appid?: number
  keyword?: string
  page: number
  limit: number
}

/** Each list's reply also has the developer's applications. */
type CloudList<Row> = Operation<CloudListFields, { list: Row[]; apps: AppChoice[]; total: number; has_more: boolean }>
type Toggle = Operation<{ id: number; state: CloudState }, { state?: CloudState } | null>

/** A variable's name is sent as `yhs_url`, its value as `yhs_pass`. */
export interface VariableFields {
  appid: number
  yhs_url: string
  yhs_pass: string
}
export type FunctionFields = Pick<
  CloudFunctionRecord,
  'appid' | 'function_category' | 'function_name' | 'description' | 'function_content'
> & { function_type: 'js' }

export interface CloudOperations {
  app_variable_list: CloudList<AppVariableRecord>
  app_variable_get: Operation<{ id: number }, AppVariableRecord>
  app_variable_add: Operation<VariableFields>
  app_variable_edit: Operation<VariableFields & { id: number }>
  app_variable_toggle: Toggle
  app_variable_delete: Operation<{ id: number }>
  app_cloud_function_list: CloudList<CloudFunctionRecord>
  app_cloud_function_get: Operation<{ id: number }, CloudFunctionRecord>
  app_cloud_function_add: Operation<FunctionFields>
  app_cloud_function_edit: Operation<FunctionFields & { id: number }>
  app_cloud_function_toggle: Toggle
  app_cloud_function_delete: Operation<{ id: number }>
  /** Takes a JSON object, and answers with whatever the function returns. */
  app_cloud_function_execute: Operation<
    { function_id: number; input_data: string },
    unknown,
    { execution_time?: number; stats?: FunctionStats }
  >
}
