import { readAppChoices } from '@/api/apps/apps'
import { queryGet } from '@/api/request'
import { showActionSheet, showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { push } from '@/utils/page/navigation'
import { attempt } from '@/utils/request/attempt'

/** Asks which application, then opens a page for it. False when nothing was opened. */
export async function openForApp(url: string) {
  const from = topPage()
  const reply = await attempt(queryGet('app_list', {}), { loading: '加载中...', refused: '应用列表加载失败，请重试' })
  if (!reply || !from?.isOnTop) return false
  const apps = readAppChoices(reply.data)
  if (!apps.length) {
    showToast({ title: '暂无可用的应用，请先创建应用' })
    return false
  }
  const app =
    apps[
      (await showActionSheet(
        apps.map(({ name }) => name),
        { title: '选择应用' },
      )) ?? -1
    ]
  return app !== undefined && push(url, { id: app.id })
}
