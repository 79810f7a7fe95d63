import type { KmsetConfig } from '@/api/apps/app-settings'

/** `brief` is the label for the compact layout. A row with a unit is a number field; one without, a switch. */
interface Row {
  field: keyof KmsetConfig
  label: string
  brief?: string
  hint?: string
  unit?: string
  placeholder?: string
}

export const KMSET_GROUPS: readonly { title: string; note: string; rows: readonly Row[] }[] = [
  {
    title: '登录验证',
    note: '关闭登录验证后随意输入卡密即可登录',
    rows: [
      { field: 'switch', label: '登录验证卡密', hint: '关闭后随意输入卡密即可登录' },
      { field: 'logon_check_in', label: '登录验证设备', hint: '开启后将验证用户设备是否一致' },
      { field: 'ipauth', label: '登录验证IP', hint: '开启后将验证用户IP是否与第一次登录一致' },
      { field: 'private_state', label: '私有数据开关', hint: '开启后卡密登录2.0接口需提交private参数' },
    ],
  },
  {
    title: '心跳效验',
    note: '心跳间隔大于此时间则超时需要重新登录',
    rows: [
      {
        field: 'logo_time',
        label: '心跳时间差效验',
        brief: '心跳时间差',
        unit: '秒',
        placeholder: '心跳有效时间',
        hint: '设置 0 则不校验。心跳间隔大于此时间则超时需要重新登录',
      },
      {
        field: 'mac_time',
        label: '客户端心跳频率校验',
        brief: '客户端心跳频率',
        unit: '秒',
        placeholder: '客户端心跳间隔',
        hint: '填写客户端心跳间隔，校验每台设备心跳请求频率，设置 0 则不校验',
      },
      { field: 'online', label: '在线卡密可登录', hint: '关闭后心跳效验有效的卡密将无法再次登录，防止顶号或多开' },
      {
        field: 'online_mac',
        label: '允许卡密多设备同时在线',
        brief: '多设备同时在线',
        hint: '关闭后新设备登录卡密会将有心跳验证的上一台设备挤下线',
      },
      {
        field: 'online_mode_mac',
        label: '设备数量限制模式',
        brief: '设备数量限制',
        hint: '模式一以卡密已登录总设备数量为上限，模式二以卡密在线状态下的数量为上限',
      },
    ],
  },
  {
    title: '解绑设置',
    note: '0 则不限制',
    rows: [
      { field: 'km_unbind', label: '卡密解绑开关', hint: '关闭后用户无法使用解绑功能进行卡密解绑' },
      {
        field: 'km_unmachine',
        label: '卡密解绑限制',
        brief: '解绑限制',
        hint: '开启后仅可在卡密第一次登录设备解绑，其他设备无权限',
      },
      { field: 'km_change_num', label: '卡密解绑扣时长', brief: '解绑扣时长', unit: '小时', placeholder: '解绑扣时长' },
      {
        field: 'single_km_change_num',
        label: '次数卡密解绑扣次数',
        brief: '次数卡密扣次数',
        unit: '次',
        placeholder: '解绑扣次数',
      },
      {
        field: 'daily_unbind_limit',
        label: '每日可解绑次数',
        unit: '次',
        placeholder: '每日可解绑次数',
        hint: '限制每个卡密每天最多可解绑的次数，0 不限制',
      },
      { field: 'km_change', label: '卡密可解绑次数', unit: '次', placeholder: '卡密可解绑次数', hint: '0 则不限制' },
      {
        field: 'longuse_km_change',
        label: '永久卡密可解绑次数',
        brief: '永久卡密可解绑',
        unit: '次',
        placeholder: '永久卡密可解绑次数',
        hint: '0 则不限制',
      },
      {
        field: 'km_change_time',
        label: '卡密换绑时间间隔',
        brief: '换绑时间间隔',
        unit: '小时',
        placeholder: '换绑时间间隔',
        hint: '0 则不限制',
      },
    ],
  },
]
