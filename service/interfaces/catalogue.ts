/*
 * Holds the fixed list of interface kinds an app can open, with the parameters, results, error
 * codes and monthly price of each. `CATALOGUE` numbers the entries of `KINDS` by position; docs.ts
 * turns their tuples into tables and code samples, while index.ts finds kinds by id or path and
 * charges what `pricesOf` returns. An opened interface keeps a reference to the catalogue's own
 * object and is compared with it by identity, so the array is built once and its entries must not
 * be copied. Amounts are whole fen.
 */
import type { Fen } from '../../src/api/money'

/** Its name, its variable, an example of its value, what it means; and whether it may be left out. */
export type Parameter = [name: string, variable: string, example: string | number, meaning: string, optional?: true]
/** A field of the reply, an example of its value, and what it means. */
export type Result = [field: string, example: string | number, meaning: string]

/** One kind of interface. Meanings and errors may be marked up. */
export interface InterfaceKind {
  id: number
  /**
   * Must be unique: the documentation is looked up by it and the first match wins. It also goes
   * into the request address as it stands.
   */
  api_path: string
  name: string
  desc: string
  /** Nothing for one that is free. */
  monthly?: Fen
  /** Paid for at its opening, and renewed for nothing. */
  longfree?: true
  /**
   * The documentation then reports the kind as inactive and leaves its code sample empty.
   */
  maintained?: true
  /**
   * The order here is the order in the documentation's table and sample. The app's own id is put
   * in front by docs.ts, so it is not listed.
   */
  takes: Parameter[]
  /**
   * The fields become the keys of `msg` in the sample reply, so a field given twice would show
   * only its last example.
   */
  gives: Result[]
  /**
   * Just the codes particular to this kind; docs.ts lists the common ones, 101 to 106, in a table
   * of their own.
   */
  errors: [code: number, meaning: string][]
}

/**
 * These tuples are shared by several kinds, so a change of wording here shows in the documentation
 * of each kind that uses them.
 */
const KEY: Parameter = ['卡密', 'kami', 'JV5R-H6ZK-GSXV-AR4B', '用户输入的卡密，不区分大小写']
/**
 * Meanings go into table cells unescaped, which is why the bold tag works and why a literal `<`
 * has to be written as an entity.
 */
const DEVICE: Parameter = ['设备码', 'markcode', 'a3f9c27e', '同一台设备须<b>保持不变</b>']
const ACCOUNT: Parameter = ['账号', 'user', 'momo2688', '1 至 64 位字母、数字或 <code>_@.-</code>']
const PASSWORD: Parameter = ['密码', 'pwd', 'a8Kx21', '最长 100 个字符']
const TOKEN: Parameter = ['令牌', 'token', '9c1e7b40d2', '登录接口返回的令牌']
const NEW_TOKEN: Result = ['token', '9c1e7b40d2', '登录令牌，心跳验证时使用']
/**
 * The example is a number and not a string because its JavaScript type decides whether the
 * documentation says `int` or `string`.
 */
const VIP: Result = ['vip', 1830268800, '到期时间，Unix 秒']
/**
 * Goes with `TOKEN`: the kinds that take a token list this error.
 */
const SIGNED_OUT: [number, string] = [127, '令牌已失效，请重新登录']

/**
 * Ids come from the position here, and the demo opens the first few entries for each app.
 * Inserting or moving an entry renumbers those after it, so a new kind belongs at the end.
 */
const KINDS: Omit<InterfaceKind, 'id'>[] = [
  {
    api_path: 'ini',
    name: '应用配置',
    desc: '启动时读取版本号与更新地址，判断是否需要更新',
    takes: [],
    errors: [],
    gives: [
      ['version', '3.2.1', '最新版本号'],
      ['update_url', 'https://download.norv.test/app.apk', '安装包地址'],
      ['update_must', 'y', '为 <code>y</code> 时须更新后才能使用'],
    ],
  },
  {
    api_path: 'notice',
    name: '应用公告',
    desc: '读取在应用设置中填写的公告',
    takes: [],
    gives: [['app_gg', '欢迎体验新版本', '公告内容，未填写时为空']],
    errors: [],
  },
  {
    api_path: 'kmlogon',
    name: '卡密登录',
    desc: '校验卡密并绑定设备，首次登录时开始计时',
    monthly: 300,
    takes: [KEY, DEVICE],
    gives: [NEW_TOKEN, VIP],
    errors: [
      [148, '卡密不存在'],
      [149, '卡密已到期'],
      [150, '已绑定其他设备，请先<b>解绑</b>'],
      [151, '卡密已被封禁'],
    ],
  },
  {
    api_path: 'kmunmachine',
    name: '卡密解绑',
    desc: '用户更换设备时解除绑定，按卡密设置扣除时长',
    monthly: 200,
    takes: [KEY, DEVICE],
    gives: [['num', 2, '剩余解绑次数'], VIP],
    errors: [
      [152, '该应用不允许解绑'],
      [153, '今日解绑次数已用完'],
    ],
  },
  {
    api_path: 'heartbeat',
    name: '心跳验证',
    desc: '定时上报在线状态，封禁或到期后及时下线',
    monthly: 500,
    takes: [TOKEN, DEVICE],
    gives: [['next', 60, '建议多少秒后再次上报'], VIP],
    errors: [SIGNED_OUT, [128, '已在其他设备登录']],
  },
  {
    api_path: 'userlogon',
    name: '用户登录',
    desc: '账号密码登录，按登录策略扣除积分',
    monthly: 300,
    takes: [ACCOUNT, PASSWORD, DEVICE],
    gives: [NEW_TOKEN, ['uid', 22588, '用户 UID'], ['fen', 120, '扣除后的积分'], VIP],
    errors: [
      [113, '账号或密码不正确'],
      [114, '账号已封禁或已到期'],
      [115, '积分不足'],
    ],
  },
  {
    api_path: 'userreg',
    name: '用户注册',
    desc: '创建终端用户，并发放注册赠送的时长',
    monthly: 300,
    takes: [ACCOUNT, PASSWORD, ['昵称', 'name', 'Momo', '留空时显示账号', true]],
    gives: [['uid', 22601, '新用户的 UID']],
    errors: [
      [116, '账号已存在'],
      [117, '账号格式不正确'],
    ],
  },
  {
    api_path: 'getvalue',
    name: '远程变量',
    desc: '读取云端变量，不发版也能调整程序行为',
    monthly: 400,
    takes: [['变量名', 'name', 'api_line', '变量管理中的名称']],
    gives: [['value', 'line-2', '变量的当前值']],
    errors: [[160, '变量不存在或已停用']],
  },
  {
    api_path: 'cloudfn',
    name: '云端函数',
    desc: '把关键算法放在云端执行，只把结果交给程序',
    monthly: 1200,
    takes: [
      TOKEN,
      ['函数名', 'name', 'calc_price', '云端函数的名称'],
      ['参数', 'args', '[2,8]', 'JSON 数组，按顺序传入', true],
    ],
    gives: [['result', '16', '函数的返回值']],
    errors: [SIGNED_OUT, [161, '函数不存在或已停用'], [162, '执行超时']],
  },
  {
    api_path: 'userfen',
    name: '积分扣除',
    desc: '按次收费的功能在使用前扣除用户积分',
    monthly: 350,
    takes: [TOKEN, ['积分', 'fen', 5, '要扣除的积分，正整数']],
    gives: [['fen', 115, '剩余积分']],
    errors: [SIGNED_OUT, [115, '积分不足']],
  },
  {
    api_path: 'kmrecharge',
    name: '卡密充值',
    desc: '用一张卡密为已有账号延长会员时间',
    monthly: 600,
    longfree: true,
    takes: [ACCOUNT, KEY],
    gives: [VIP],
    errors: [
      [148, '卡密不存在'],
      [154, '卡密已被使用'],
    ],
  },
  {
    api_path: 'time',
    name: '服务器时间',
    desc: '获取标准时间，避免设备时钟不准导致校验失败',
    takes: [],
    gives: [['time', 1798257600, '当前时间，Unix 秒']],
    errors: [],
  },
  {
    api_path: 'feedback',
    name: '意见反馈',
    desc: '收集用户在程序内提交的问题与建议',
    monthly: 150,
    maintained: true,
    takes: [TOKEN, ['内容', 'content', 'hello', '最多 500 字']],
    gives: [],
    errors: [SIGNED_OUT, [170, '提交过于频繁']],
  },
]

/**
 * Ids start at 1, so `ini` is 1 and `kmlogon` is 3. Zero therefore stands for no kind, which is
 * also what an empty id text turns into as a number.
 */
export const CATALOGUE: InterfaceKind[] = KINDS.map((kind, place) => ({ id: place + 1, ...kind }))

/** A season costs a tenth less than its months, a year as much as ten. */
export const pricesOf = ({ monthly = 0 }: InterfaceKind) => ({
  monthly,
  season: Math.round(monthly * 2.7),
  year: monthly * 10,
})
