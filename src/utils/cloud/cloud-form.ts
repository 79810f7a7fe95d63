import { computed, reactive, ref } from 'vue'
import { readAppChoice, type AppChoice } from '@/api/apps/apps'
import { readFields, readList, readNumber, readText } from '@/api/read'
import { showToast } from '@/platform/dialogs'
import { onLoad, useLater, usePage } from '@/platform/pages'
import { back, redirect } from '@/utils/page/navigation'
import { needsRecord, useLoaded } from '@/utils/request/loaded'
import { cloudGet, type CloudKind } from './cloud-list'

/** The form of a variable or function: loads the record, saves once, and returns to `list`. */
export function useCloudForm(kind: CloudKind, fill: (record: unknown) => void, list: string) {
  const { query } = usePage()
  const id = readNumber(query.id)
  const isEdit = id > 0
  const apps = ref<AppChoice[]>([])
  const appid = ref(0)
  /** Shown while the record's application isn't among the choices. */
  const appPlaceholder = ref('请选择应用')

  async function loadData() {
    const listed = await cloudGet(`${kind}_list`, { page: 1, limit: 1 })
    apps.value = readList(listed.data?.apps, readAppChoice)
    return listed.code === 0 && isEdit ? cloudGet(`${kind}_get`, { id }) : listed
  }

  const record = useLoaded(
    () => loadData().then(needsRecord),
    ({ data }) => {
      if (!apps.value.length) showToast({ title: '请先创建应用' })
      if (!isEdit)
        return (appid.value = (apps.value.find(app => app.id === readNumber(query.appid)) ?? apps.value[0])?.id ?? 0)
      const stored = readFields(data)
      appid.value = readNumber(stored.appid)
      if (appid.value) appPlaceholder.value = readText(stored.app_name, `APPID ${appid.value}`)
      fill(data)
    },
  )
  onLoad(record.load)

  const saving = ref(false)
  const saved = ref(false)
  const later = useLater()

  /** `trouble` is the validation message of the form's own fields, if any. */
  async function save(trouble: string | undefined, send: () => Promise<{ msg: string } | undefined>) {
    if (saving.value || saved.value) return
    if (!appid.value || trouble) return showToast({ title: appid.value ? trouble : '请选择归属应用' })
    saving.value = true
    const reply = await send()
    saving.value = false
    if (!reply) return
    saved.value = true
    showToast({ title: reply.msg || '保存成功', icon: 'success' })
    later(500, () => back() || redirect(list))
  }

  const options = computed(() => apps.value.map(app => ({ label: app.name, value: app.id })))
  return reactive({ id, isEdit, record, appid, appPlaceholder, options, saving, saved, save })
}
