import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { createServerModuleRunner, type Connect, type Plugin, type ViteDevServer } from 'vite'
import type { Service } from '../service'

/** The addresses that belong to the service; everything else is the app's. */
const serviceAddress = /^\/(app\/api|user|agent|other|files)\/|^\/(random_image|agreement)\.php/

/** Answers the service's addresses from the page server: with the local service or, when a host is given, with the real one. */
export function localService(host: string): Plugin {
  return {
    name: 'local-service',
    config: () => host
      ? { server: { proxy: { [serviceAddress.source]: { target: `https://${host}`, changeOrigin: true } } } }
      : undefined,
    configureServer(server) {
      const { httpServer } = server
      httpServer?.once('listening', () => {
        const { port } = httpServer.address() as AddressInfo
        const lines = host
          ? [`Service    ${host}`]
          : ['Developer  demo / demo1234', 'Reseller   agent / agent1234', 'Any mailed code is 123456']
        setTimeout(() => server.config.logger.info(['', `Norv云验证  http://localhost:${port}`, ...lines, ''].join('\n  ')), 50)
      })
      if (!host) server.middlewares.use(serve(server))
    },
  }
}

function serve(server: ViteDevServer): Connect.NextHandleFunction {
  const runner = createServerModuleRunner(server.environments.ssr)
  let service: Promise<Service> | undefined
  const listener = getRequestListener(async request => (await (service ??= start())).fetch(request))
  const start = async () => (await runner.import<typeof import('../service')>('/service/index.ts')).createService()
  return (request, response, next) => {
    if (serviceAddress.test(request.url ?? '')) void listener(request, response)
    else next()
  }
}
