// Builds the app and makes its project for Android Studio or Xcode in the current folder: `npm run phone -- android ios`.
import { fileURLToPath } from 'node:url'
import { runnerImport } from 'vite'

// Left to itself, runnerImport chooses 'development', and the app would be built with Vue's warnings.
process.env.NODE_ENV = 'production'

const at = path => fileURLToPath(new URL(path, import.meta.url))

try {
  const { module } = await runnerImport(at('../build/phone/index.ts'))
  await module.makeProjects(at('..'), process.argv.slice(2))
} catch (error) {
  console.error(error.message)
  process.exit(1)
}
