/*
 * Supplies the sample variables and cloud functions that the cloud store starts with. Both lists
 * are written in short form and completed on each call, with ids that fall and times that lie
 * further back from entry to entry. The order of the entries is therefore also the newest-first
 * order of the lists.
 */
import type { AppVariableRecord, CloudFunctionRecord } from '../../src/api/apps/cloud'
import { DAY_MS, writeServiceTime } from '../../src/api/time'

/**
 * Rows are kept without the application's name, which is added when they are read.
 */
export type Stored<Row> = Omit<Row, 'app_name'>

/**
 * The optional fourth element switches a variable off.
 */
const VARIABLES: [appid: number, name: string, value: string, off?: true][] = [
  [1, 'notice', '元旦期间全线路免费提速，1 月 3 日前续费再送 15 天。'],
  [1, 'api_hosts', '["https://a.norv.test","https://b.norv.test"]'],
  [2, 'max_threads', '16'],
  [3, 'beta_banner', '', true],
  [3, 'export_preset', '{"codec":"h265","fps":60,"bitrate":"12M"}'],
  [1, 'qq_group', '712004518'],
  [2, 'help_url', 'https://docs.norv.test/toolbox'],
  [1, 'trial_minutes', '30'],
  [3, 'watermark', '由云剪辑大师制作'],
  [2, 'maintenance', '每周二 02:00–04:00 例行维护', true],
  [1, 'min_version', '3.2.0'],
  [3, 'font_pack', 'https://cdn.norv.test/fonts-2026.zip'],
  [2, 'daily_limit', '5000'],
]

/**
 * Ids run from 300 down to 288. Times step back by 3.37 days from 0.4 days ago, so the third entry
 * is 7.14 days old.
 */
export const demoVariables = (): Stored<AppVariableRecord>[] =>
  VARIABLES.map(([appid, name, value, off], place) => ({
    id: 300 - place,
    appid,
    name,
    value,
    state: off ? 'n' : 'y',
    addtime: writeServiceTime(Date.now() - (place * 3.37 + 0.4) * DAY_MS),
  }))

/**
 * Only the application, name and content are required here; demoFunctions fills in the rest. The
 * content is the body of a function kept as text, which reads its argument as input.
 */
const FUNCTIONS: (Partial<CloudFunctionRecord> &
  Pick<CloudFunctionRecord, 'appid' | 'function_name' | 'function_content'>)[] = [
  {
    appid: 1,
    function_name: 'calculatePrice',
    function_category: '计算类',
    description: '按购买月数计算折后价格',
    execution_count: 18_204,
    avg_execution_time: 1.42,
    function_content: `// 买得越久，折扣越大
const months = input.months ?? 1;
const rate = months >= 12 ? 0.7 : months >= 3 ? 0.9 : 1;

return {
  months,
  price: Math.round(18 * months * rate),
  label: rate < 1 ? '已享折扣' : '原价',
};`,
  },
  {
    appid: 2,
    function_name: 'checkVersion',
    function_category: '验证类',
    description: '判断客户端版本是否仍受支持',
    execution_count: 96_317,
    avg_execution_time: 0.86,
    function_content: `const [major, minor] = String(input.version ?? '0.0').split('.').map(Number);

return major > 2 || (major === 2 && minor >= 4);`,
  },
  {
    appid: 3,
    function_name: 'sumClips',
    function_category: '数据处理',
    description: '汇总片段时长，输入秒数数组',
    execution_count: 742,
    avg_execution_time: 2.05,
    function_content: `const clips = await Promise.all(input.value ?? []);
const seconds = clips.reduce((sum, clip) => sum + clip, 0);

return \`共 \${clips.length} 段，\${seconds} 秒\`;`,
  },
  { appid: 1, function_name: 'luckyNumber', state: 'n', function_content: 'return Math.ceil(Math.random() * 100);' },
]

/**
 * The given fields come last so that they override the defaults, as state 'n' does for
 * luckyNumber. That entry has no execution count and so no last execution. The first entry ran 3 *
 * 61 = 183 seconds before the call.
 */
export const demoFunctions = (): Stored<CloudFunctionRecord>[] =>
  FUNCTIONS.map((given, place) => ({
    id: 40 - place,
    function_category: '',
    description: '',
    state: 'y',
    execution_count: 0,
    avg_execution_time: 0,
    last_executed: given.execution_count ? writeServiceTime(Date.now() - (place * 41 + 3) * 61_000) : '',
    ...given,
  }))
