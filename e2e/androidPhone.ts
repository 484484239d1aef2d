import { readdirSync, readFileSync } from 'node:fs'
import type { APIResponse, BrowserContext, Page } from '@playwright/test'

/** Where Android shows the app, and where it reaches the travel service. */
const shell = 'https://localhost'
const service = 'https://service.example'
const kit = 'node_modules/@capacitor/android/capacitor/src/main'

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, string>
}
type Answers = Record<string, (options: never) => unknown>

interface Part {
  key: string
  value: string
  type: string
  fileName?: string
  contentType?: string
}
interface HttpCall {
  url: string
  method: string
  headers: Record<string, string>
  /** Of a form its parts. */
  data?: string | Part[]
}

/** The plugins and their functions, as the kit reads them off the annotations. Every plugin has inherited the last five. */
function pluginHeaders() {
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: object }
  const plugins = Object.keys(dependencies).filter(name => /^@capacitor\/(?!core)/.test(name))
  const folders = [`${kit}/java/com/getcapacitor/plugin`, 'native/android', ...plugins.map(name => `node_modules/${name}/android/src/main`)]
  const inherited = ['addListener', 'removeListener', 'removeAllListeners', 'checkPermissions', 'requestPermissions']
  return folders.flatMap(folder =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(file => /\.(java|kt)$/.test(file)).flatMap((file) => {
      const source = readFileSync(`${folder}/${file}`, 'utf8')
      const [, options, className] = source.match(/@CapacitorPlugin([^]*?)\n(?:public )?class (\w+)/) ?? []
      if (!className) return []
      const own = [...source.matchAll(/@PluginMethod.*\s+(?:public void|(?:override )?fun) (\w+)/g)].map(([, name]) => name)
      const methods = [...new Set([...own, ...inherited])]
      return [{
        name: options!.match(/\bname = "(\w+)"/)?.[1] ?? className,
        methods: methods.map(name => ({ name, rtype: /^(add|remove)Listener$/.test(name!) ? undefined : 'promise' })),
      }]
    }))
}

/** What the page gets before any script of ours, in the kit's order. */
const scripts = () => `if (location.origin === '${shell}') {
  window.androidBridge = { postMessage: text => void toAndroid(text) }
  window.CapacitorHttpAndroidInterface = { isEnabled: () => true }
  window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} }
  window.WEBVIEW_SERVER_URL = '${shell}'
  ${readFileSync(`${kit}/assets/native-bridge.js`, 'utf8')}
  window.Capacitor.PluginHeaders = ${JSON.stringify(pluginHeaders())}
}`

/** A form as the kit hands it over, written as it writes it. */
function asMultipart(parts: Part[], boundary = '') {
  const pieces = parts.flatMap(({ key, value, type, fileName, contentType }) => [
    `--${boundary}\r\nContent-Disposition: form-data; name="${key}"`,
    type === 'string' ? `\r\n\r\n${value}` : `; filename="${fileName}"\r\nContent-Type: ${contentType}\r\n\r\n`,
    type === 'string' ? '' : Buffer.from(value, 'base64'),
    '\r\n',
  ])
  return Buffer.concat([...pieces, `--${boundary}--\r\n`].map(piece => Buffer.from(piece as string)))
}

/**
 * Puts the app into an Android phone: the kit's own script runs in the page, and this answers in place of its Java half. A plugin's
 * function that is not among the answers stays silent and is listed.
 */
export async function startAndroid(context: BrowserContext, baseURL: string, answers: Answers = {}) {
  const calls: string[] = []
  const unanswered: string[] = []
  let listeners: Call[] = []
  let shown: Page | undefined
  const toUs = (address: string) => address.replace(service, baseURL)

  const own: Answers = {
    'SplashScreen.hide': () => {},
    'App.minimizeApp': () => {},
    'Network.getStatus': () => ({ connected: true, connectionType: 'wifi' }),
    'PhonePermissions.requestPermissions': ({ permissions }: { permissions: string[] }) =>
      Object.fromEntries(permissions.map(name => [name, 'granted'])),
    async 'CapacitorHttp.request'({ url, method, headers, data }: HttpCall) {
      const body = Array.isArray(data) ? asMultipart(data, headers['content-type']?.split('boundary=')[1]) : data
      const response = await context.request.fetch(toUs(url), { method, headers, data: body })
      const text = await response.text()
      const isJson = response.headers()['content-type']?.includes('application/json')
      return { status: response.status(), headers: response.headers(), url, data: isJson ? JSON.parse(text) : text }
    },
  }

  const reply = (call: Call, result: object) => shown!.evaluate(
    data => (window as never as { androidBridge: { onmessage(event: object): void } }).androidBridge.onmessage({ data }),
    JSON.stringify({ ...call, ...result }),
  )

  await context.exposeBinding('toAndroid', async ({ frame, page }, text: string) => {
    const call = JSON.parse(text) as Call
    const { pluginId, methodName, callbackId, options } = call
    const name = `${pluginId}.${methodName}`
    // The kit hears the app's own window alone.
    if (frame !== page.mainFrame()) return void unanswered.push(`${name} in a frame`)
    shown = page
    if (methodName === 'addListener') return void listeners.push(call)
    if (methodName === 'removeListener') return void (listeners = listeners.filter(one => one.callbackId !== options.callbackId))
    if (!['CapacitorHttp', 'Network', 'SplashScreen'].includes(pluginId)) calls.push(name)
    const answer = answers[name] ?? own[name]
    if (!answer) return void unanswered.push(name)
    const result = await Promise.resolve(options as never).then(answer).then(
      data => ({ success: true, data }),
      ({ message, code }) => ({ success: false, error: { message, code } }),
    )
    // A page that has gone hears nothing.
    await reply({ pluginId, methodName, callbackId } as Call, { save: false, ...result }).catch(() => {})
  })
  await context.addInitScript({ content: scripts() })

  /** The build for tests has its service beside it; a phone's build names its full address. */
  const withService = async (response: APIResponse) => (await response.text()).replace(/([`"'])\/norvant\//g, `$1${service}/norvant/`)
  await context.route(`${shell}/**`, async (route) => {
    const { href, pathname, searchParams } = new URL(route.request().url())
    const proxied = pathname.startsWith('/_capacitor_http_interceptor_') && searchParams.get('u')
    const response = await route.fetch({ url: proxied ? toUs(proxied) : href.replace(shell, baseURL) })
    await route.fulfill({ response, body: pathname.endsWith('.js') ? await withService(response) : undefined })
  })

  return {
    calls,
    unanswered,
    async notify(event: string, data = {}) {
      const hearers = listeners.filter(({ pluginId, options }) => `${pluginId}.${options.eventName}` === event)
      await Promise.all(hearers.map(call => reply(call, { save: true, success: true, data })))
    },
  }
}
