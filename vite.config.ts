import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { art } from './build/art.ts'
import { localService } from './build/local-service.ts'
import { rpx } from './build/rpx.ts'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** The host name of a real service. Without one the app talks to the host it came from, which in development is the local service. */
const serviceHost = process.env.SERVICE_HOST ?? ''

export default defineConfig(({ mode }) => ({
  plugins: [vue(), art(), localService(serviceHost)],
  resolve: { alias: { '@': at('./src'), '~service': at('./service') } },
  define: {
    // In development the page server hands requests on to the real service, so that the browser sees one origin.
    __SERVICE_HOST__: JSON.stringify(mode === 'production' ? serviceHost : ''),
    // Hot updates must be signed with the private half of this key (P-256, PEM or its base64 body); without it none is applied.
    __UPDATE_PUBLIC_KEY__: JSON.stringify(process.env.UPDATE_PUBLIC_KEY ?? ''),
    // Only these builds open any page by its address and know the workshop page.
    __WORKSHOP__: JSON.stringify(mode !== 'production'),
  },
  css: { postcss: { plugins: [rpx()] } },
  build: { target: 'es2022', assetsInlineLimit: 2048, chunkSizeWarningLimit: 300 },
  server: { port: Number(process.env.PORT) || 5173, host: true },
  preview: { port: Number(process.env.PORT) || 5173, host: true },
  test: { environment: 'happy-dom', include: ['tests/unit/**/*.test.ts'] },
}))
