import { computed, ref, shallowRef } from 'vue'
import { fetchAppConfig, isOn, readAppConfig } from '@/api/system/app-config'
import { readAdConfig } from '@/api/system/home-ads'
import { readText } from '@/api/read'
import { onLoad } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { initMusic, musicConfig } from '@/utils/sound/music'

/** What the operator shows on home. The last known configuration stands there at once; a fetched one replaces it whole. */
export function useHomeConfig() {
  const config = shallowRef(readAppConfig(storage.get('index_config_cache')) ?? {})
  const notice = ref(config.value.notice ?? '')

  async function refresh() {
    const fetched = await fetchAppConfig().catch(() => null)
    if (fetched === null) notice.value = readText(storage.get('app_home_notice'))
    if (!fetched) return
    config.value = fetched
    notice.value = fetched.notice ?? ''
    // First: a new list of music throws the stored configuration away.
    initMusic(fetched.music)
    storage.set('index_config_cache', fetched)
    if (fetched.notice) storage.set('app_home_notice', fetched.notice)
    else storage.remove('app_home_notice')
  }

  onLoad(() => {
    // What already plays is newer than the stored list.
    if (config.value.music && !musicConfig.value) initMusic(config.value.music)
    void refresh()
  })

  const ad = computed(() => readAdConfig(config.value.ad))
  return {
    config,
    notice,
    refresh,
    adItems: computed(() => isOn(ad.value.enabled) ? ad.value.items : []),
    adStyle: computed(() => ad.value.style),
  }
}
