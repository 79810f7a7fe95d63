import './platform/fallbacks'
// First, so that every component's own rules come later and win.
import './styles/tokens.css'
import './styles/cards.css'
import './styles/base.css'
import './styles/motion.css'
import './styles/old-engines.css'
import { createApp } from 'vue'
import { fetchAppConfig } from './api/system/app-config'
import { openDeviceStore } from './platform/device-store'
import { enterHotUpdate } from './platform/package'
import App from './shell/App.vue'
import { launch } from './shell/launch'

// In an engine that is too old, index.html has put a message in the app's place.
if (document.getElementById('app')) {
  openDeviceStore()
    .then(() => enterHotUpdate(fetchAppConfig))
    .catch(console.error)
    .then(leaving => {
      if (leaving) return
      launch()
      createApp(App).mount('#app')
    })
}
