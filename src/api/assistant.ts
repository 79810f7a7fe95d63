/*
 * Sends one form-encoded POST per call to the assistant's address, with the stored user token and
 * the action taken from the operation's name, and returns the reply as readReply parses it.
 */
import { send } from '@/platform/http'
import { storage } from '@/platform/storage'
import { CONFIG } from './config'
import type { ApiReply, FieldsOf, Operation } from './operations'
import { encode, readReply } from './request'

/** The assistant answers at an address of its own, where `action` names the operation. */
export interface AssistantOperations {
  'ai_chat/info': Operation<object, { assistant_name?: string }>
}

export const AI_API_PATH = '/app/api/ai_chat.php'

export async function askAssistantApi<Name extends keyof AssistantOperations>(operation: Name, fields: FieldsOf<Name>): Promise<ApiReply<Name>> {
  // Drops the prefix, so 'ai_chat/info' is sent as the action 'info'.
  const action = operation.slice('ai_chat/'.length)
  const { body } = await send({
    url: CONFIG.API_BASE + AI_API_PATH,
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: encode({ token: storage.get('user_token'), action, ...fields }),
  })
  return readReply<Name>(body)
}
