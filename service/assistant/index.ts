import type { AssistantOperations } from '../../src/api/assistant'
import { ok, type Area } from '../handlers'

export const assistant: Area<AssistantOperations> = () => ({
  'ai_chat/info': (_fields, { account }) => ok({ assistant_name: account.power > 1 ? '小诺' : '' }),
})
