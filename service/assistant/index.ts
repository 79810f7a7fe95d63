/*
 * Serves the chat endpoints: asking, syncing conversations, sharing and memories. An account's
 * data lives on its desk, which the handlers read and change in place, while shared pages sit in a
 * common store under their tokens. A chat reply is recorded on the desk, and sharing later relies
 * on that record to recognize the assistant's own words. Syncing goes by version number: load
 * first, then save with the version that was loaded. Syncing and creating a share need cloud sync
 * switched on; chat and memories don't.
 */
import type { AssistantOperations } from '../../src/api/assistant/assistant'
import { readDeletion, readSnapshot } from '../../src/api/assistant/conversations'
import { readFields, readJson, readList, readText } from '../../src/api/read'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { pause } from '../../src/platform/pause'
import { ok, refuse, type Area } from '../handlers'
import type { Account } from '../world'
import { answer, keepMemory, titleFor } from './answers'
import { SHARE_PATH } from './shared-page'
import { assistantStore, deskOf, nameFor, newToken } from './state'

const THINKING_MS = 1400

export const assistant: Area<AssistantOperations> = world => {
  const stopped = new Set<string>()
  const remembered = new Set<string>()
  const cloudOf = (account: Account) =>
    assistantStore(world).syncEnabled ? deskOf(world, account) : refuse('会话云同步未开启')

  return {
    async 'ai_chat/'({ request_id, messages }, { account }) {
      const text = readText(readList(readJson(messages), readFields).at(-1)?.content) || refuse('问题不能为空')
      if (world.lively) await pause(THINKING_MS)
      // Checked after the pause, so that a stop sent while waiting counts, and before answer,
      // because answering can already change data such as memories.
      if (stopped.has(request_id)) refuse('请求已停止')
      const desk = deskOf(world, account)
      const given = answer({ text, world, account, desk })
      desk.answers.add(given.content)
      desk.lastAnswer = given.content
      return ok(given)
    },
    'ai_chat/info': (_fields, { account }) =>
      ok({
        assistant_name: nameFor(account),
        conversation_sync_enabled: Number(assistantStore(world).syncEnabled),
        user_message_limit: 2000,
        title_generation_enabled: 1,
        service_available: Number(Boolean(world.config.ai?.enabled)),
        service_status: world.config.ai?.enabled ? 'online' : 'disabled',
      }),
    'ai_chat/request_cancel'({ request_id }, { account: _signedIn }) {
      stopped.add(request_id)
      return ok({ status: 'cancel_requested' })
    },
    'ai_chat/title_generate': ({ source_text }, { account: _signedIn }) => ok({ title: titleFor(source_text) }),

    'ai_chat/conversation_load'(_fields, { account }) {
      const { version, snapshot, official } = cloudOf(account)
      return ok({
        version,
        snapshot,
        exists: Number(Boolean(snapshot)),
        official_messages: official,
        official_latest_id: official.length,
      })
    },
    'ai_chat/conversation_save'({ version, snapshot, deleted_conversations }, { account }) {
      const desk = cloudOf(account)
      // Two devices that both loaded version 4 can't overwrite each other: the first save makes it
      // 5, the second still sends 4 and is refused.
      if (Number(version) !== desk.version) refuse('会话已在其他设备更新', -2)
      const deletions = readList(readJson(deleted_conversations), readDeletion)
      // A missing snapshot is refused before anything is archived or counted up, so a failed save
      // leaves the desk as it was.
      desk.snapshot = readSnapshot(readJson(snapshot) ?? refuse('会话数据格式不正确'))
      desk.archive.push(...deletions.map(({ conversation }) => conversation))
      return ok({ version: ++desk.version, archived_deletion_event_ids: deletions.map(({ eventId }) => eventId) })
    },
    'ai_chat/conversation_official_load'({ since_id }, { account }) {
      const { official } = cloudOf(account)
      return ok({
        messages: official.filter(({ officialId }) => officialId > Number(since_id)),
        latest_id: official.length,
      })
    },
    'ai_chat/conversation_official_confirm'({ message_id }, { account }) {
      const card = deskOf(world, account).official.find(({ id }) => String(id) === message_id) ?? refuse('消息不存在')
      card.confirmed = true
      // Confirming twice keeps the first time.
      card.confirmedAt ||= writeServiceTime().slice(5, 16)
      return ok({ confirmed_at: card.confirmedAt })
    },

    'ai_chat/conversation_share_create'({ conversation_id, message_ids }, { account }) {
      const { snapshot, answers } = cloudOf(account)
      const conversation = snapshot?.conversations.find(({ id }) => id === conversation_id) ?? refuse('会话不存在')
      const ids = readList(readJson(message_ids), readText)
      const chosen = conversation.messages.filter(({ id }) => ids.includes(id))
      // User messages pass as they are. An assistant message must be recorded among the desk's
      // answers and be the latest of its versions. The rest are left out and counted, so four
      // chosen messages with one altered reply give three shared and a count of 1.
      const messages = chosen.filter(
        ({ role, content, answerVersions }) =>
          role === 'user' || (answers.has(content) && content === answerVersions.at(-1)),
      )
      if (!messages.length) refuse('没有可以公开的消息')
      const [share_token, expires] = [newToken(), Date.now() + 7 * DAY_MS]
      // The page holds its own list of messages. A later save replaces the desk's snapshot as a
      // whole, so it doesn't alter what has been shared.
      assistantStore(world).pages.set(share_token, {
        owner: account.uid,
        title: conversation.title,
        name: nameFor(account) || 'AI 助手',
        messages,
        expires,
      })
      const url = `${world.origin}${SHARE_PATH}?share=${share_token}`
      return ok({
        url,
        share_token,
        expires_at: writeServiceTime(expires),
        unverified_assistant_count: chosen.length - messages.length,
      })
    },
    'ai_chat/conversation_share_revoke'({ share_token }, { account }) {
      const { pages } = assistantStore(world)
      // An unknown token has no owner to match the uid, so it gets the same refusal as another
      // account's page.
      if (pages.get(share_token)?.owner !== account.uid) refuse('分享链接不存在')
      pages.delete(share_token)
      return ok(null)
    },

    'ai_chat/memory_list'(_fields, { account }) {
      const { memoryEnabled, memoryReview, memories } = deskOf(world, account)
      return ok({ enabled: Number(memoryEnabled), review_required: Number(memoryReview), memories })
    },
    'ai_chat/memory_toggle': ({ enabled }, { account }) =>
      ok({ enabled: Number((deskOf(world, account).memoryEnabled = enabled === '1')) }),
    'ai_chat/memory_review_toggle': ({ review_required }, { account }) =>
      ok({ review_required: Number((deskOf(world, account).memoryReview = review_required === '1')) }),
    'ai_chat/memory_delete'({ memory_id }, { account }) {
      const desk = deskOf(world, account)
      // The id arrives as text, hence the conversion. An unknown one removes nothing and still
      // succeeds.
      desk.memories = desk.memories.filter(({ id }) => String(id) !== memory_id)
      return ok(null)
    },
    'ai_chat/memory_save'({ action_id, title, content }, { account }) {
      // A repeated action id succeeds without storing a second copy. The id is noted after
      // keepMemory, so a save refused for empty content can be sent again under the same id.
      if (!remembered.has(action_id)) keepMemory(deskOf(world, account), title, content || refuse('记忆内容不能为空'))
      remembered.add(action_id)
      return ok(null)
    },
  }
}
