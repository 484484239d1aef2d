import { loadEnvFile } from 'node:process'
import { getRequestListener } from '@hono/node-server'
import { type Connect, type Plugin, runnerImport } from 'vite'
import type * as Service from '../service/app'
import type { Sms } from '../service/machinery/sms'

const entry = '/service/app.ts'
const isOurs = (address = '') => /^\/(norvant|images|partners|agreement|desk)([/?]|$)/.test(address)

/** Answers the app's calls on the same port as the app. */
export function travelService(): Plugin {
  return {
    name: 'travel-service',
    // Tests read no other settings.
    config: (_, { mode }) => void (mode === 'test' && loadEnvFile('.env.development')),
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
      await getRequestListener(async (request) => {
        const reply = await app.fetch(request, { onSms })
        return reply.type === 'error' ? cutOff() : reply
      }, { overrideGlobalObjects: false })(incoming, outgoing)
    }
    catch (error) {
      next(error)
    }
  }
}

/** Ends before its body: of a reply that had not even begun, a browser would ask for another by itself. */
const cutOff = () => new Response(null, { headers: { 'Content-Length': '1', 'Connection': 'close' } })

const onSms = ({ phone, code }: Sms) => console.log(`SMS to ${phone}: ${code}`)
