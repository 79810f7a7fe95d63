/*
 * Runs the share dialog, from the chosen messages to posters or a public link, and the link's
 * withdrawal. prepareConversationShare has to come first: posters are drawn from the cleaned
 * preview it stores, while the link request sends only the ids in `chosen`. Posters and link each
 * run under their own key of `once`. After a wait, results are dropped if the dialog has gone.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { askAssistantApi } from '@/api/assistant/assistant'
import type { AiMessage } from '@/api/assistant/conversations'
import { recordReader } from '@/api/read'
import { confirm, confirmOperation, dangerQuestion, previewImage, showToast, whileLoading } from '@/platform/dialogs'
import { logMessage } from '@/platform/log'
import { onUnload, usePage } from '@/platform/pages'
import { share, sharePictures } from '@/platform/share'
import { assistantName } from '@/utils/app/assistant'
import { saveShownPicture } from '@/utils/page/save-picture'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { store } from '../store'
import { drawPosters } from './poster'
import { buildConversationShare, type ShareMessage } from './share-model'

const readLink = recordReader({ url: '', share_token: '', expires_at: '', unverified_assistant_count: 0 })

/** The share dialog, with its posters and its link. It shows the conversation as it was when it opened. */
export function useShare(copyLink: (url: string) => unknown) {
  const page = usePage()
  const showShareDialog = ref(false)
  const sharePreviewMessages = shallowRef<ShareMessage[]>([])
  const shareRedactionCount = ref(0)
  const sharePosterPaths = shallowRef<string[]>([])
  const link = shallowRef<ReturnType<typeof readLink>>()
  const activeShareResultType = ref<'' | 'image' | 'link'>('')
  const { running, busy, once } = useOnce<'poster' | 'link'>()
  const sharePosterGenerating = computed(() => running.has('poster'))
  const shareLinkCreating = computed(() => running.has('link'))
  let chosen = { conversation_id: '', message_ids: '' }

  // The page can be unloaded, or the dialog closed by a change of store, while a request or a
  // drawing is running.
  const isLeft = () => page.gone || !showShareDialog.value

  function keepPosters(pictures: Blob[]) {
    // An object URL keeps its picture in memory until it is revoked, so the old ones are released
    // before they are replaced. An empty list just frees them.
    for (const path of sharePosterPaths.value) URL.revokeObjectURL(path)
    sharePosterPaths.value = pictures.map(picture => URL.createObjectURL(picture))
  }

  function prepareConversationShare(given: AiMessage[]) {
    const { id = '', title = '' } = store.value.local.active.value ?? {}
    const { messages, count } = buildConversationShare(given, title)
    // Returning here leaves the results of an earlier opening as they were.
    if (!messages.length) return showToast({ title: '暂无可分享的内容' })
    // Failed messages are left out of the ids, which travel as one JSON string such as ["a","b"].
    chosen = {
      conversation_id: id,
      message_ids: JSON.stringify(given.filter(({ failed }) => !failed).map(message => message.id)),
    }
    sharePreviewMessages.value = messages
    shareRedactionCount.value = count
    // Posters and link from an earlier opening may show other messages, so they are cleared before
    // the dialog appears.
    keepPosters([])
    link.value = undefined
    activeShareResultType.value = ''
    showShareDialog.value = true
  }

  function closeConversationShare() {
    // While a poster or link is being made the dialog stays open, as closing it would throw the
    // result away.
    if (!busy.value) showShareDialog.value = false
  }

  const previewSharePosters = () => previewImage(sharePosterPaths.value, 0, { save: saveShownPicture })

  async function makePosters() {
    const drawn = await whileLoading(drawPosters(sharePreviewMessages.value, assistantName.value), '正在生成聊天分享图')
    // Checked before any object URL is made, so nothing is left to release.
    if (isLeft()) return
    keepPosters(drawn.pictures)
    activeShareResultType.value = 'image'
    if (drawn.cut) showToast({ title: '对话较长，分享内容已截断', duration: 2600 })
    const files = drawn.pictures.map(
      (picture, place) => new File([picture], `norv-chat-${place + 1}.jpg`, { type: picture.type }),
    )
    // Not awaited, so the poster task ends while the system's share sheet may still be open. If
    // nothing was shared and the dialog is still there, the pictures open in the preview instead.
    void sharePictures(files).then(shared => shared || isLeft() || previewSharePosters())
  }

  const generateConversationPoster = () =>
    once('poster', () =>
      makePosters().catch(error => {
        logMessage('error', 'generateConversationPoster', error)
        showToast({ title: '生成分享图失败' })
      }),
    )

  async function requestLink() {
    const { conversationSyncEnabled, sync } = store.value
    if (!conversationSyncEnabled.value) return showToast({ title: '需要先开启 AI 会话云同步' })
    // The request carries ids and no text, so the conversation has to be synced first. Whoever has
    // left the dialog meanwhile gets no message about a timeout.
    const synced = await sync.waitConversationSyncForShare()
    if (isLeft()) return
    if (!synced) return showToast({ title: '会话同步超时，请稍后重试' })
    const request = askAssistantApi('ai_chat/conversation_share_create', chosen)
    const reply = await attempt<'ai_chat/conversation_share_create'>(request, {
      refused: '创建分享链接失败',
      network: '创建分享链接失败',
    })
    if (!reply || isLeft()) return
    const made = readLink(reply.data)
    if (made.url) link.value = made
    else showToast({ title: '服务端未返回分享链接' })
  }

  async function shareConversationWithSystem(url: string) {
    // Copying is the fallback for when the system's sharing didn't go through.
    if (!(await share({ text: url }))) await copyLink(url)
  }

  async function createConversationShareLink() {
    // Noted before the request, so the notice about left-out answers comes only with a new link.
    // Later calls share the existing link straight away.
    const isNew = !link.value
    if (isNew) await once('link', requestLink)
    // There is no link if the request failed. If the key is still in use, the link may be on its
    // way to being revoked, so it isn't shared.
    if (!link.value || shareLinkCreating.value) return
    activeShareResultType.value = 'link'
    const { url, unverified_assistant_count: left } = link.value
    const notice = `有 ${left} 条旧版或历史版本 AI 回答无法验证，未包含在公开链接中。`
    // With 0 answers left out no question is asked. Dismissing the notice stops the sharing but
    // keeps the link for the next call.
    if (
      isNew &&
      left > 0 &&
      !(await confirm(notice, { title: '部分回答未包含', confirmText: '继续分享', showCancel: false }))
    )
      return
    await shareConversationWithSystem(url)
  }

  async function revokeConversationShareLink() {
    const share_token = link.value?.share_token
    if (
      !share_token ||
      !(await confirmOperation(dangerQuestion('撤销分享链接', '撤销后，已经发送出去的链接也会立即失效。', '确认撤销')))
    )
      return
    // Uses the same key as the creation, so shareLinkCreating is true during a withdrawal too and
    // the dialog can't be closed.
    await once('link', async () => {
      const request = askAssistantApi('ai_chat/conversation_share_revoke', { share_token })
      if (!(await attempt<'ai_chat/conversation_share_revoke'>(request, { refused: '撤销失败', network: '撤销失败' })))
        return
      link.value = undefined
      // Posters made earlier are still valid, so the dialog goes back to them if there are any.
      activeShareResultType.value = sharePosterPaths.value.length ? 'image' : ''
      showToast({ title: '分享链接已撤销' })
    })
  }

  // The ids in `chosen` belong to the earlier store value. Closing also makes isLeft true for work
  // still running.
  watch(store, () => (showShareDialog.value = false))
  // Releases the object URLs, which would otherwise outlive the page.
  onUnload(() => keepPosters([]))

  return reactive({
    showShareDialog,
    sharePreviewMessages,
    shareRedactionCount,
    sharePosterPaths,
    link,
    activeShareResultType,
    sharePosterGenerating,
    shareLinkCreating,
    prepareConversationShare,
    closeConversationShare,
    generateConversationPoster,
    previewSharePosters,
    createConversationShareLink,
    revokeConversationShareLink,
  })
}

export type Share = ReturnType<typeof useShare>
