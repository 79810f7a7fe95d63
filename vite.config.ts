import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { art } from './build/art.ts'
import { localService } from './build/local-service.ts'
import { mixedColours, oldEngines, OLDEST_ENGINES } from './build/old-engines.ts'
import { pageLeads } from './build/page-leads.ts'
import { rpx } from './build/rpx.ts'
import app from './package.json' with { type: 'json' }

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** The host name of a real service. Without one the app talks to the host it came from, which in development is the local service. */
const serviceHost = process.env.SERVICE_HOST ?? ''

/** Only this machine reaches the page server, unless HOST says otherwise (0.0.0.0 to try it on a phone). Other web pages can neither read nor frame it. */
const server = {
  port: Number(process.env.PORT) || 5173,
  host: process.env.HOST || 'localhost',
  cors: false,
  headers: { 'X-Frame-Options': 'SAMEORIGIN' },
}

export default defineConfig(({ mode }) => ({
  plugins: [vue(), art(), pageLeads(at('./src')), localService(serviceHost)],
  resolve: { alias: { '@': at('./src'), '~service': at('./service') } },
  define: {
    __VERSION__: JSON.stringify(app.version),
    __VERSION_CODE__: JSON.stringify(app.versionCode),
    // In development the page server hands requests on to the real service, so that the browser sees one origin.
    __SERVICE_HOST__: JSON.stringify(mode === 'production' ? serviceHost : ''),
    // Hot updates must be signed with the private half of this key (P-256, PEM or its base64 body); without it none is applied.
    __UPDATE_PUBLIC_KEY__: JSON.stringify(process.env.UPDATE_PUBLIC_KEY ?? ''),
    __QQ_AVATAR_HOST__: JSON.stringify(process.env.QQ_AVATAR_HOST ?? ''),
    __INITIAL_PASSWORD__: JSON.stringify(process.env.INITIAL_PASSWORD ?? ''),
    // Only these builds open any page by its address and know the workshop page.
    __WORKSHOP__: JSON.stringify(mode !== 'production'),
  },
  css: { postcss: { plugins: [rpx(), oldEngines(mixedColours(at('./src')))] } },
  build: {
    target: OLDEST_ENGINES,
    assetsInlineLimit: 2048,
    chunkSizeWarningLimit: 300,
    rolldownOptions: { checks: { bundlerTimings: false } },
  },
  server,
  preview: server,
  // On a busy machine a file's first test can spend many seconds on its imports.
  test: {
    environment: 'happy-dom',
    include: ['tests/unit/**/*.test.ts'],
    testTimeout: 60_000,
    hookTimeout: 60_000,
    reporters: 'dot',
  },
}))
