import { getRequestListener } from '@hono/node-server'
import { type Connect, type Plugin, runnerImport } from 'vite'
import type * as Service from '../service/app'
import type { Sms } from '../service/world/sms'

const entry = '/service/app.ts'
const isOurs = (address = '') => /^\/(norvant|images|agreement|desk)([/?]|$)/.test(address)

/** Answers the app's calls on the same port as the app. */
export function travelService(): Plugin {
  return {
    name: 'travel-service',
    // Loaded for each call, so that a changed handler counts at once.
    configureServer: server => void server.middlewares.use(answerWith(() => server.ssrLoadModule(entry) as Promise<typeof Service>)),
    async configurePreviewServer(server) {
      const { module } = await runnerImport<typeof Service>(server.config.root + entry)
      server.middlewares.use(answerWith(async () => module))
    },
  }
}

function answerWith(load: () => Promise<typeof Service>): Connect.NextHandleFunction {
  return async (incoming, outgoing, next) => {
    if (!isOurs(incoming.url)) return next()
    try {
      const { app } = await load()
      const listener = getRequestListener(request => app.fetch(request, { onSms }), { overrideGlobalObjects: false })
      await listener(incoming, outgoing)
    }
    catch (error) {
      next(error)
    }
  }
}

const onSms = ({ phone, code }: Sms) => console.log(`SMS to ${phone}: ${code}`)
