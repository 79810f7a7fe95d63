import { ref } from 'vue'
import { fetchAppConfig, isOn } from '@/api/system/app-config'
import { askAssistantApi } from '@/api/assistant/assistant'
import { readText } from '@/api/read'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StoredValues {
    /** "1" while the assistant's figure is hidden. */
    ai_ip_hidden: string
    /** A question handed to the assistant's page when it opens. */
    ai_pending_question: string
  }
}

const DEFAULT_NAME = 'AI 助手'

/** Whether the service offers the assistant, and what it is called. */
export const assistantEnabled = ref(false)
export const assistantName = ref(DEFAULT_NAME)
export const nameAssistant = (name: unknown) => (assistantName.value = readText(name).trim() || DEFAULT_NAME)

export const STARTER_QUESTIONS = ['如何创建并配置一个应用？', '卡密登录失败应该怎么排查？', '如何安全地接入验证接口？']

/** Whether the user wants to see the assistant's figure. */
export const figureVisible = ref(storage.get('ai_ip_hidden') !== '1')
on('storage-cleared', () => (figureVisible.value = storage.get('ai_ip_hidden') !== '1'))

export function showFigure(visible: boolean) {
  figureVisible.value = visible
  if (visible) storage.remove('ai_ip_hidden')
  else storage.set('ai_ip_hidden', '1')
}

let switchKnown = false
let namedFor: string | undefined
on('all-data-cleared', () => void learnName(undefined))

/** Loads whether the assistant is enabled (once per run) and its name (once per account). */
export async function meetAssistant() {
  const token = storage.get('user_token')
  await Promise.allSettled([switchKnown || learnSwitch(), namedFor === token || learnName(token)])
}

async function learnSwitch() {
  const config = await fetchAppConfig()
  switchKnown = Boolean(config)
  assistantEnabled.value = isOn(config?.ai?.enabled)
}

async function learnName(token: string | undefined) {
  namedFor = token
  assistantName.value = DEFAULT_NAME
  if (!token) return
  const reply = await askAssistantApi('ai_chat/info', {}).catch(() => undefined)
  if (token !== namedFor) return
  if (reply) nameAssistant(reply.data?.assistant_name)
  else namedFor = undefined
}
