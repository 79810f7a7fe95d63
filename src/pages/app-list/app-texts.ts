/**
 * Supplies the choices and labels for an application's template and trial mode, masks keys for
 * display, and words the question before a batch deletion. A template's value is its place in the
 * list as text, so reordering the labels would change what stored values mean.
 */
export const templateOptions = ['默认模板', '模板一', '模板二', '模板三', '模板四', '模板五', '自定义DIY模板'].map(
  (label, place) => ({ label, value: String(place) }),
)

export const trialModeOptions = [
  { label: '关闭试用', value: 'close' },
  { label: '卡密模式', value: 'kami' },
  { label: '时间模式', value: 'time' },
  { label: '卡密激活码一体模式', value: 'actv' },
]

export const templateLabel = (template: string) =>
  templateOptions.find(({ value }) => value === template)?.label ?? template

/** Empty for an application without a trial. */
export const trialLabel = (mode: string) =>
  !mode || mode === 'close' ? '' : (trialModeOptions.find(({ value }) => value === mode)?.label ?? '时间模式')

/**
 * "abcdefgh" becomes "abc****fgh"; up to six characters stay as they are.
 */
export const maskKey = (key: string) => (key.length > 6 ? `${key.slice(0, 3)}****${key.slice(-3)}` : key)

/** Asks before `count` applications are deleted, naming the first few of those on the screen. */
export function batchDeleteQuestion(names: readonly string[], count: number) {
  // Counts whole code points, so a cut doesn't split an emoji.
  const shown = names
    .slice(0, 3)
    .map(name => ([...name].length > 16 ? `${[...name].slice(0, 16).join('')}…` : name))
    .join('、')
  const summary = names.length > 3 ? `${shown} 等 ${count} 个应用` : shown
  return `确定要删除选中的 ${count} 个应用吗？${summary && `（${summary}）`}应用将移入回收站，7天内可恢复。`
}
