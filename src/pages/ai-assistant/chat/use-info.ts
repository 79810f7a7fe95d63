/*
 * Asks the service whether the assistant can be used and with what limits, and keeps the result
 * for the page. `readAiInfo` turns the raw reply into values with defaults; `loadBillingInfo`
 * stores them and passes the sync setting on to the conversation store that was current when it
 * asked.
 */
import { reactive, ref } from 'vue'
import { askAssistantApi, type AiInfo } from '@/api/assistant/assistant'
import { readNumber, readText } from '@/api/read'
import { isLogin } from '@/utils/account/session'
import { nameAssistant } from '@/utils/app/assistant'
import { store } from '../store'
import { clamp } from '@/platform/clamp'

export const STATUS_TEXTS = {
  checking: '检测中',
  online: '在线',
  disabled: '未开放',
  forbidden: '无权限',
  unconfigured: '未配置',
  offline: '离线',
  unauthorized: '未登录',
}
type AiStatus = keyof typeof STATUS_TEXTS

/**
 * The statuses accepted from the service. Any other text reads as 'offline'; 'checking' and
 * 'unauthorized' are set on this side alone.
 */
const TOLD_STATUSES: AiStatus[] = ['online', 'disabled', 'forbidden', 'unconfigured']
const DEFAULT_LIMIT = 2000

/**
 * A limit that reads as 0 becomes 2000, and the result is held between 50 and 10,000, so 20
 * becomes 50. Sync is off only for a value that converts to 0: an absent field gives NaN and
 * leaves it on.
 */
export const readAiInfo = (info: AiInfo) => ({
  aiStatus:
    readNumber(info.service_available) === 1
      ? 'online'
      : (TOLD_STATUSES.find(status => status === readText(info.service_status).toLowerCase()) ?? 'offline'),
  userMessageLimit: clamp(readNumber(info.user_message_limit) || DEFAULT_LIMIT, 50, 10_000),
  titleGenerationEnabled: readNumber(info.title_generation_enabled) === 1,
  conversationSyncEnabled: Number(info.conversation_sync_enabled) !== 0,
})

/** Whether the assistant is there, and what the service allows. */
export function useInfo() {
  const aiStatus = ref<AiStatus>('checking')
  const userMessageLimit = ref(DEFAULT_LIMIT)
  const titleGenerationEnabled = ref(false)
  let newest = 0

  async function loadBillingInfo() {
    // A reply counts only if no later load has begun and the store is still the same; otherwise an
    // old reply could overwrite newer values.
    const [mine, asker] = [++newest, store.value]
    aiStatus.value = isLogin() ? 'checking' : 'unauthorized'
    if (!isLogin()) return
    const reply = await askAssistantApi('ai_chat/info', {}, { timeout: 10_000 }).catch(() => undefined)
    if (mine !== newest || asker !== store.value) return
    if (reply?.code !== 0 || !reply.data) {
      aiStatus.value = reply?.status === 401 ? 'unauthorized' : reply?.status === 403 ? 'forbidden' : 'offline'
      return
    }
    const info = readAiInfo(reply.data)
    nameAssistant(reply.data.assistant_name)
    aiStatus.value = info.aiStatus
    userMessageLimit.value = info.userMessageLimit
    titleGenerationEnabled.value = info.titleGenerationEnabled
    // Compared before the next line overwrites the old setting. Conversations are loaded again
    // only when sync goes from off to on.
    const comesBack = info.conversationSyncEnabled && !asker.conversationSyncEnabled.value
    asker.conversationSyncEnabled.value = info.conversationSyncEnabled
    void asker.local.setSyncOff(!info.conversationSyncEnabled)
    if (comesBack) void asker.sync.load()
  }

  return reactive({ aiStatus, userMessageLimit, titleGenerationEnabled, loadBillingInfo })
}

export type Info = ReturnType<typeof useInfo>
