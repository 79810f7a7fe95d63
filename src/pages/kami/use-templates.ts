import { reactive, ref, shallowRef, watch } from 'vue'
import { readTemplate, type NewKeyFields, type PrivateDataTemplate } from '@/api/keys/card-keys'
import { readList } from '@/api/read'
import { formPost } from '@/api/request'
import { showActionSheet, showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'

/** Private data is typed by hand or comes from one of the application's templates, by default the first. */
export function useTemplates(appId: () => number | undefined, describe = ({ title }: PrivateDataTemplate) => title) {
  const fromTemplate = ref(false)
  const templates = shallowRef<PrivateDataTemplate[]>([])
  const template = shallowRef<PrivateDataTemplate>()

  function take(loaded: PrivateDataTemplate[]) {
    templates.value = loaded
    template.value = loaded[0]
  }

  let newest = 0
  async function load() {
    const appid = appId()
    const mine = ++newest
    take([])
    if (!appid || !fromTemplate.value) return
    const reply = await attempt(formPost('kami_private_templates', { appid }), { refused: '模板加载失败' })
    if (reply && mine === newest) take(readList(reply.templates, readTemplate))
  }
  watch(appId, load)

  async function chooseMode(manual: string, fromOne: string) {
    const place = await showActionSheet([manual, fromOne])
    if (place === undefined) return
    fromTemplate.value = place === 1
    await load()
  }

  async function chooseTemplate() {
    if (!templates.value.length) return showToast({ title: '暂无模板' })
    const place = await showActionSheet(templates.value.map(describe))
    if (place !== undefined) template.value = templates.value[place]
    return place === undefined ? undefined : template.value
  }

  return reactive({ fromTemplate, template, chooseMode, chooseTemplate })
}

export type Templates = ReturnType<typeof useTemplates>

/** What new keys are sent with; `none` stands for no texts at all. */
export function privateFields(
  { fromTemplate, template }: Templates,
  texts: readonly string[],
  none?: '[]',
): Pick<NewKeyFields, 'private_data_mode' | 'private_template_id' | 'private'> {
  if (fromTemplate) return { private_data_mode: 'template', private_template_id: template?.id }
  const typed = texts.filter(text => text.trim())
  return { private_data_mode: 'manual', private: typed.length ? JSON.stringify(typed) : none }
}
