import { ref, shallowRef } from 'vue'
import { showToast } from '@/platform/dialogs'
import { exitApp, restartApp } from '@/platform/package'
import { openOutside } from '@/utils/page/link'
import { reloadFor, reloadedInVain, updateWay, useInstallation, type Update } from '@/utils/app/update'

/** Offers the update that is due, or installs it without a question, and then goes on into the app. */
export function useUpdateOffer(enter: () => void, load: () => Promise<void>) {
  const update = shallowRef<Update>()
  const offered = ref(false)
  const checking = ref(false)
  const { progress, installUpdate } = useInstallation()

  function updateOrEnter() {
    const due = update.value
    const way = due && updateWay(due)
    if (!due || reloadedInVain(due)) enter()
    else if (!due.silent) offered.value = true
    else if (way === 'install') void install(due)
    else enter()
  }

  function acceptUpdate() {
    const due = update.value
    if (!due) return
    switch (updateWay(due)) {
      case 'install':
        return void install(due)
      case 'visit':
        return openOutside(due.url)
      case 'reload':
        return reloadFor(due)
      case 'none':
        return due.forced ? void checkAgain() : declineUpdate()
    }
  }

  async function install(due: Update) {
    if (progress.value) return
    offered.value = false
    const outcome = await installUpdate(due)
    // The user may back out of the system's installer.
    if (due.forced && (outcome === 'failed' || outcome === 'handed over')) offered.value = true
    else if (outcome === 'installed' && due.restart) restartApp()
    else enter()
  }

  /** The package of a forced update may have been added by now. */
  async function checkAgain() {
    checking.value = true
    await load()
    checking.value = false
    if (update.value && updateWay(update.value) === 'none')
      return showToast({ title: '新版本安装包尚未发布，请稍后再试' })
    offered.value = false
    updateOrEnter()
  }

  function declineUpdate() {
    offered.value = false
    enter()
  }

  /** During a forced update, the system's back quits the app. */
  function leaveUpdate() {
    if (update.value?.forced) void exitApp()
    else declineUpdate()
  }

  return { update, offered, checking, progress, updateOrEnter, acceptUpdate, declineUpdate, leaveUpdate }
}
