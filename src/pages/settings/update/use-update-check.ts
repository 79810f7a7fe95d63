/*
 * Checks for an update on request and carries out the one offered. Loading the page only sets the
 * dot, while `checkUpdate` opens either the offer or the notice that the app is up to date.
 * `doUpdate` then installs, visits or reloads, as `updateWay` decides.
 */
import { reactive, ref, shallowRef } from 'vue'
import { fetchAppConfig } from '@/api/system/app-config'
import { showToast } from '@/platform/dialogs'
import { restartApp } from '@/platform/package'
import { onLoad } from '@/platform/pages'
import { readVersionCode, reloadFor, updateWay, useInstallation, type Update } from '@/utils/app/update'
import { openOutside } from '@/utils/page/link'
import { findOffer, hasNewer } from './offers'

// An installation outlives its page, and the next one shows it.
const { progress, installUpdate } = useInstallation()
/**
 * Shared like `progress`, so a page opened during an installation knows what is being installed.
 */
const kind = ref<Update['kind']>('package')

async function install(update: Update) {
  // A second request must not change `kind` under a running installation.
  if (progress.value) return
  kind.value = update.kind
  if ((await installUpdate(update)) === 'installed' && update.restart) restartApp()
}

/**
 * A failed fetch becomes undefined instead of rejecting, so each caller decides whether to mention
 * it.
 */
const ask = () => Promise.all([fetchAppConfig().catch(() => undefined), readVersionCode()])

export function useUpdateCheck() {
  const hasUpdate = ref(false)
  const checking = ref(false)
  const offer = shallowRef<Update>()
  const showUpdate = ref(false)
  const showLatest = ref(false)

  onLoad(async function checkForUpdateBadge() {
    const [config, current] = await ask()
    // A failure stays silent here, as the user asked for nothing.
    if (config) hasUpdate.value = hasNewer(config, current)
  })

  async function checkUpdate() {
    checking.value = true
    const [config, current] = await ask()
    checking.value = false
    if (!config) return showToast({ title: '检查更新失败' })
    offer.value = findOffer(config, current)
    hasUpdate.value = showUpdate.value = Boolean(offer.value)
    showLatest.value = !offer.value
  }

  function doUpdate() {
    const update = offer.value
    showUpdate.value = false
    if (!update) return
    // An update whose way is `none` matches no case: the dialog just closes.
    switch (updateWay(update)) {
      case 'install':
        return void install(update)
      case 'visit':
        return openOutside(update.url)
      case 'reload':
        return reloadFor(update)
    }
  }

  return reactive({ hasUpdate, checking, offer, showUpdate, showLatest, progress, kind, checkUpdate, doUpdate })
}
