/*
 * Loads the cloud's conversations when a page opens and saves local changes after a short delay.
 * `dirty` says that something is waiting, one timer holds the next save, and a promise queue runs
 * loads and saves one after another. A successful save marks the sent records as saved, a version
 * conflict loads and merges the cloud's copy before another try, and other failures are retried at
 * growing intervals.
 */
import { ref } from 'vue'
import { askAssistantApi, VERSION_CONFLICT, type AssistantOperations } from '@/api/assistant/assistant'
import { readSnapshot } from '@/api/assistant/conversations'
import { readList, readNumber, readText } from '@/api/read'
import { showToast } from '@/platform/dialogs'
import { pause } from '@/platform/pause'
import { hasUnsaved } from '@/utils/app/conversation-copies'
import type { Conversations } from './conversations'
import type { Official } from './official'

/**
 * Each further change restarts this delay, so quick edits share one save.
 */
const SAVE_DELAY_MS = 650
const RESAVE_DELAY_MS = 900
const LONGEST_DELAY_MS = 120_000
const DELETIONS_PER_SAVE = 10
/** Rejected saves in a row after which saving waits for the user. */
const MAX_CONFLICTS = 2

type CloudCopy = AssistantOperations['ai_chat/conversation_load']['data']

/** Syncs an owner's conversations with the cloud. Loads and saves are queued, so they never overlap. */
export function createSync(local: Conversations, official: Official, life: AbortSignal, allowed: () => boolean) {
  /** The page's load has finished, successfully or not. */
  const ready = ref(false)
  // Starts with the stored copy, so that the first load compares the cloud with its version.
  let queue: Promise<unknown> = local.restored
  // Tasks that are waiting or running.
  let turns = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Something has changed since the last save was sent. */
  let dirty = false
  let conflicts = 0
  let failures = 0

  // Asked again after a reply, because the account or the service's switch may have changed
  // meanwhile.
  const mayAsk = () => allowed() && !life.aborted

  function inTurn(task: () => Promise<void>) {
    turns++
    const turn = queue.then(task).finally(() => turns--)
    // The queue swallows a failure so that later tasks still run, while the caller's promise
    // rejects.
    queue = turn.catch(() => undefined)
    return turn
  }

  function scheduleConversationSync(delay: number) {
    clearTimeout(timer)
    if (dirty && conflicts < MAX_CONFLICTS && mayAsk())
      timer = setTimeout(() => inTurn(syncConversationsToServer), delay)
  }

  function changed() {
    dirty = true
    // A new change lifts the stop that repeated conflicts caused.
    if (conflicts >= MAX_CONFLICTS) conflicts = 0
    scheduleConversationSync(SAVE_DELAY_MS)
  }

  function take({ exists, snapshot, version: given }: CloudCopy) {
    const kept = local.state.value
    const version = Math.max(0, readNumber(given))
    const cloud = readSnapshot(snapshot)
    if (readNumber(exists) !== 1 || !cloud.conversations.length) {
      // The cloud has nothing, so all local conversations with messages are marked for upload
      // under its version.
      local.set({ version, unsaved: kept.conversations.filter(({ messages }) => messages.length).map(({ id }) => id) })
    } else if (version !== kept.version || !(dirty || hasUnsaved(kept))) {
      // Not reached at an unchanged version with local changes waiting, as the cloud then has
      // nothing new.
      local.takeCloudCopy(cloud, version, dirty || hasUnsaved(kept))
      if (hasUnsaved(kept)) showToast({ title: '检测到云端更新，已合并本地修改', duration: 3000 })
    }
  }

  async function loadRemoteConversations() {
    if (!mayAsk()) return
    const reply = await askAssistantApi('ai_chat/conversation_load', {}, { timeout: 12_000 }).catch(() => undefined)
    if (reply?.code === 0 && reply.data && mayAsk()) {
      official.applyOfficialMessages(reply.data.official_messages, reply.data.official_latest_id, true)
      take(reply.data)
    }
    // Runs even if the load failed, so changes left from an earlier session are saved too.
    dirty ||= hasUnsaved(local.state.value)
    scheduleConversationSync(0)
  }

  async function syncConversationsToServer() {
    if (!dirty || conflicts >= MAX_CONFLICTS || !mayAsk()) return
    // Cleared before the request, so a change made while it runs sets it again and gets its own
    // save.
    dirty = false
    const { version, activeConversationId, conversations, deletions } = local.state.value
    const snapshot = { activeConversationId, conversations }
    const fields = {
      version,
      snapshot: JSON.stringify(snapshot),
      deleted_conversations: JSON.stringify(deletions.slice(0, DELETIONS_PER_SAVE)),
    }
    const reply = await askAssistantApi('ai_chat/conversation_save', fields, { timeout: 15_000 }).catch(() => undefined)

    if (reply?.code === 0 && reply.data) {
      const archived = readList(reply.data.archived_deletion_event_ids, readText)
      // The version rises by at least one: after sending 7, a reply with 0 gives 8.
      local.markSaved(snapshot, Math.max(version + 1, readNumber(reply.data.version)), archived)
      conflicts = failures = 0
      // With 14 deletions, ten go now and four need another save. Requiring an archived one avoids
      // repeating without progress.
      dirty ||= archived.length > 0 && deletions.length > DELETIONS_PER_SAVE
      return scheduleConversationSync(RESAVE_DELAY_MS)
    }
    dirty = true
    if (reply?.code !== VERSION_CONFLICT)
      return scheduleConversationSync(Math.min(LONGEST_DELAY_MS, RESAVE_DELAY_MS * 2 ** failures++))
    // Called directly, since this already runs in a turn; waiting for a queued load here would
    // never end.
    if (++conflicts < MAX_CONFLICTS) return loadRemoteConversations()
    if (mayAsk()) showToast({ title: '会话合并保存仍有冲突，本地记录已保留，请稍后重试', duration: 3500 })
  }

  /** For a page that opens. */
  async function load() {
    ready.value = false
    conflicts = failures = 0
    await inTurn(loadRemoteConversations)
    ready.value = true
  }

  /** True when everything was synced within ten seconds. */
  async function waitConversationSyncForShare() {
    // Forces a save even if nothing is waiting.
    changed()
    for (let tick = 0; tick < 40 && mayAsk(); tick++) {
      if (!turns) scheduleConversationSync(0)
      await pause(250)
      // `dirty` is already false while a save runs, so the queue must be empty as well.
      if (!dirty && !turns) return true
    }
    return false
  }

  return { ready, load, changed, waitConversationSyncForShare }
}
