import type { IncomingHttpHeaders } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { createServerModuleRunner, runnerImport, type Connect, type Plugin } from 'vite'
import type { Service } from '../service'

/** The addresses that belong to the service; everything else is the app's. */
const serviceAddress = /^\/(app\/api|user|agent|other|files)\/|^\/(random_image|agreement)\.php/

/** Answers the service's addresses from the page server: with the local service or, when a host is given, with the real one. */
export function localService(host: string): Plugin {
  return {
    name: 'local-service',
    config: () =>
      host
        ? { server: { proxy: { [serviceAddress.source]: { target: `https://${host}`, changeOrigin: true } } } }
        : undefined,
    configureServer(server) {
      server.middlewares.use(refuseOtherPages)
      const { httpServer } = server
      httpServer?.once('listening', () => {
        const { port } = httpServer.address() as AddressInfo
        const lines = host
          ? [`Service    ${host}`]
          : ['Developer  demo / demo1234', 'Reseller   agent / agent1234', 'Any mailed code is 123456']
        setTimeout(
          () => server.config.logger.info(['', `Norv云验证  http://localhost:${port}`, ...lines, ''].join('\n  ')),
          50,
        )
      })
      if (host) return
      const runner = createServerModuleRunner(server.environments.ssr)
      serve(server, () => runner.import('/service/index.ts'))
    },
    configurePreviewServer(server) {
      server.middlewares.use(refuseOtherPages)
      if (host) return
      let loading: Promise<{ module: ServiceModule }> | undefined
      serve(server, async () => (await (loading ??= runnerImport('./service/index.ts'))).module)
    },
  }
}

/** Browsers send `Sec-Fetch-Site` to localhost; on a plain address in the network, only `Origin` or `Referer`. */
export function isFromOtherPage({ host, origin, referer, 'sec-fetch-site': site }: IncomingHttpHeaders) {
  if (site) return site !== 'same-origin' && site !== 'none'
  const page = origin ?? referer
  return page !== undefined && !(URL.canParse(page) && new URL(page).host === host)
}

const refuseOtherPages: Connect.NextHandleFunction = (request, response, next) => {
  if (serviceAddress.test(request.url ?? '') && isFromOtherPage(request.headers)) response.writeHead(403).end()
  else next()
}

type ServiceModule = typeof import('../service')

/** Calls `load` more than once, and counts on getting the same module. */
function serve({ middlewares }: { middlewares: Connect.Server }, load: () => Promise<ServiceModule>) {
  let service: Promise<Service> | undefined
  const listener = getRequestListener(async request => (await (service ??= start())).fetch(request))
  const start = async () => {
    const service = (await load()).createService()
    service.world.lively = true
    return service
  }
  // The app times out after five seconds and the service's first load can take longer, so serve the page only after it.
  middlewares.use(({ url }, _, next) => (url === '/' ? void load().then(() => next(), next) : next()))
  middlewares.use((request, response, next) => {
    if (serviceAddress.test(request.url ?? '')) void listener(request, response)
    else next()
  })
}
