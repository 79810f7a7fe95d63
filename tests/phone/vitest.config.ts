import { defineConfig } from 'vitest/config'

// Apart from the unit tests: these build the app, and on a new machine fetch Capacitor's command line.
export default defineConfig({
  test: { include: ['tests/phone/*.test.ts'], reporters: 'dot', testTimeout: 300_000, hookTimeout: 600_000 },
})
