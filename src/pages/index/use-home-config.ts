import { computed, ref, shallowRef } from 'vue'
import { fetchAppConfig, isOn, readAppConfig } from '@/api/system/app-config'
import { readAdConfig } from '@/api/system/home-ads'
import { readText } from '@/api/read'
import { onLoad } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { initMusic, musicConfig } from '@/utils/sound/music'

/** The operator's content for home. The cached configuration shows at once; a fetched one replaces it whole. */
export function useHomeConfig() {
  const config = shallowRef(readAppConfig(storage.get('index_config_cache')) ?? {})
  const notice = ref(config.value.notice ?? '')

  async function refresh() {
    const fetched = await fetchAppConfig().catch(() => null)
    if (fetched === null) notice.value = readText(storage.get('app_home_notice'))
    if (!fetched) return
    config.value = fetched
    notice.value = fetched.notice ?? ''
    // Do this first: a new music list clears the cached configuration.
    initMusic(fetched.music)
    storage.set('index_config_cache', fetched)
    if (fetched.notice) storage.set('app_home_notice', fetched.notice)
    else storage.remove('app_home_notice')
  }

  onLoad(() => {
    // Music that is already playing is newer than the cached list.
    if (config.value.music && !musicConfig.value) initMusic(config.value.music)
    void refresh()
  })

  const ad = computed(() => readAdConfig(config.value.ad))
  return {
    config,
    notice,
    refresh,
    adItems: computed(() => (isOn(ad.value.enabled) ? ad.value.items : [])),
    adStyle: computed(() => ad.value.style),
  }
}
