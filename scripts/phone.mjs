// Builds the app and makes its project for Android Studio or Xcode in the current folder: `npm run phone -- android ios`.
import { fileURLToPath } from 'node:url'
import { runnerImport } from 'vite'

const at = path => fileURLToPath(new URL(path, import.meta.url))

try {
  const { module } = await runnerImport(at('../build/phone/index.ts'))
  await module.makeProjects(at('..'), process.argv.slice(2))
} catch (error) {
  console.error(error.message)
  process.exit(1)
}
