import { createApp } from 'vue'
import { Page, pageKey } from '@/platform/pages'

/** Runs a page's composables on a page of their own. */
export function onPage<Result>(setup: () => Result) {
  const component = { render: () => null }
  const page = new Page(
    { path: 'pages/test/test', title: '', load: async () => ({ default: component }) },
    {},
    component,
  )
  let result: Result | undefined
  const app = createApp({
    setup() {
      result = setup()
    },
    render: () => null,
  }).provide(pageKey, page)
  app.mount(document.createElement('div'))
  page.show()
  return {
    page,
    result: result as Result,
    close() {
      page.unload()
      app.unmount()
    },
  }
}
