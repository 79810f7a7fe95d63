/*
 * Writes the assistant's ready-made replies as Markdown. Some are fixed texts, the others are
 * filled in from the account's applications, card keys and balances at the moment of asking. The
 * two small helpers at the top build code blocks and tables; they must stay above LOGIN_ADVICE,
 * which calls them while the module is loading.
 */
import { KEY_STATES } from '../../src/api/keys/card-keys'
import { writeYuan } from '../../src/api/money'
import { appsOf } from '../apps/store'
import { cardKeyStore } from '../card-keys'
import type { Account, World } from '../world'

export const fenced = (label: string, code: string) => `\`\`\`${label}\n${code}\n\`\`\``
const table = (header: string[], rows: (string | number)[][]) =>
  [header, header.map(() => '---'), ...rows].map(cells => `| ${cells.join(' | ')} |`).join('\n')

const NO_APPS = '你还没有应用。对我说「**创建一个应用**」，我来帮你建好第一个。'

export function appsAdvice(world: World, account: Account) {
  const apps = appsOf(world, account)
  if (!apps.length) return NO_APPS
  // A pending transfer is tested first, so it hides whether the application is active.
  const rows = apps.map(({ id, name, version, active, transfer }) => [
    id,
    name,
    version,
    transfer ? '转让中' : active ? '正常' : '已停用',
  ])
  return `你现在有 **${apps.length} 个应用**：\n\n${table(['应用ID', '应用名称', '版本', '状态'], rows)}\n\n想修改哪一个，直接告诉我名称就行。`
}

export function keysAdvice(world: World, account: Account) {
  // Applications without keys give no row. The counts follow the key order of KEY_STATES, as do
  // the headings below, so each count stands under its own state.
  const rows = appsOf(world, account).flatMap(({ id, name }) => {
    const own = cardKeyStore(world).keys.filter(({ appid }) => appid === id)
    return own.length
      ? [
          [
            id,
            name,
            ...Object.keys(KEY_STATES).map(state => `${own.filter(({ status }) => status === state).length} 张`),
          ],
        ]
      : []
  })
  if (!rows.length) return '你的应用下还没有卡密。对我说「**打开卡密管理**」，就可以生成第一批。'
  return `各应用的卡密情况如下：\n\n${table(['应用ID', '应用名称', ...Object.values(KEY_STATES).map(({ text }) => text)], rows)}\n\n你还可以生成 **${account.kami} 张**。`
}

export const balanceAdvice = ({ name, uid, rmb, rmb_tc }: Account) => `这是你的账户此刻的情况。

- 账号：${name}
- ID：${uid}
- 可提现余额：¥${writeYuan(rmb_tc)}
- 不可提现余额：¥${writeYuan(rmb)}`

export const SETUP_ADVICE = `创建应用只需要几分钟，按下面的顺序来最省事。

### 一、创建
- 打开 **应用管理**，点右下角的加号，填写名称和版本号
- 保存后会得到 \`APPID\` 和 \`APPKEY\`，接入时要用

### 二、配置
- 在 **安全配置** 里开启数据加密和签名校验
- 在 **卡密配置** 里决定是否绑定设备、每天能解绑几次

### 三、验证
- 生成一张测试卡，下载示例代码跑通一次登录

也可以直接对我说「**创建一个应用**」，我准备好后交给你确认。`

export const LOGIN_ADVICE = `卡密登录失败，多半是下面三种情况之一，建议按顺序排查。

${table(
  ['排查项目', '典型提示', '怎么处理'],
  [
    ['卡密状态', '卡密已过期', '加时或解封'],
    ['设备绑定', '机器码不一致', '解绑后重新登录'],
    ['签名与时间', '签名校验失败', '校准设备时间'],
  ],
)}

如果都没问题，把接口的返回打印出来看看：

${fenced('json', '{\n  "code": 149,\n  "msg": "卡密已在其他设备登录",\n  "time": 1798246800\n}')}

其中 \`code\` 能直接说明原因。把它发给我，我帮你看。`

/**
 * The id goes into the sample code so that it names the developer's own application; without one
 * it reads app = 1.
 */
export const securityAdvice = (appid = 1) => `安全接入的关键是：**不要只相信客户端看到的“成功”**。

### 三件必做的事
- 开启传输加密，让抓包看不到明文
- 校验返回的签名和时间戳，防止伪造与重放
- 把核心逻辑放进 **云端函数**，而不是写在客户端里

### 校验返回的写法

${fenced(
  'lua',
  `-- 登录后先校验，再放行
local reply = request("kmlogon", {
  app = ${appid}, kami = input, t = os.time(),
})
local sign = md5(reply.time .. APPKEY)
if reply.check ~= sign then
  return stop("返回数据被篡改")
end
if math.abs(os.time() - reply.time) > 60 then
  return stop("请求已过期")
end`,
)}

最后记得混淆客户端，不要让 \`APPKEY\` 以明文出现。`

/**
 * These phrases are offered for typing back, so they must keep matching the rules that answer
 * them. 打开卡密管理, for instance, opens the card key page because the words after 打开 contain 卡密.
 */
export const HELP = `我是演示环境里的助手，可以试试这样对我说。

### 查询
- 我有哪些应用？
- 卡密还剩多少？
- 我的余额是多少？

### 办事
- 创建一个应用
- 把批量工具箱的版本改成 2.0
- 停用云剪辑大师
- 给 second 转账 5 元
- 把批量工具箱转让给 second
- 恢复签到脚本
- 永久删除测试应用
- 清空回收站
- 帮我签到

### 调整 App
- 切换到深色模式
- 打开卡密管理
- 把个人中心的卡密放到最前面
- 记住我习惯用 Lua 示例

说「**模拟故障**」，可以看到我出错时的样子。`
