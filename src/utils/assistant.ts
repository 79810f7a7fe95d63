import { ref } from 'vue'
import { fetchAppConfig, isOn } from '@/api/app-config'
import { askAssistantApi } from '@/api/assistant'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StoredValues {
    /** "1" while the assistant's figure is hidden. */
    ai_ip_hidden: string
    /** A question that the assistant's page takes over when it opens. */
    ai_pending_question: string
  }
}
declare module '@/platform/events' {
  interface AppEvents { 'ai-ip-visibility-changed': boolean }
}

const DEFAULT_NAME = 'AI 助手'

/** Whether the service offers the assistant, and what it is called. */
export const assistantEnabled = ref(false)
export const assistantName = ref(DEFAULT_NAME)

let switchKnown = false
let namedFor: string | undefined

/** Asks once in a run whether there is an assistant, and once for each account what it is called. */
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
  if (reply) assistantName.value = reply.data?.assistant_name?.trim() || DEFAULT_NAME
  else namedFor = undefined
}
