import { readdirSync, readFileSync } from 'node:fs'
import type { APIResponse, BrowserContext, Page } from '@playwright/test'

/** Where the phone shows the app, and where it reaches the travel service. Chromium knows no iPhone's address. */
const shell = 'https://localhost'
const service = 'https://service.example'
const kit = 'node_modules/@capacitor'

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

interface Plugin {
  name?: string
  methods: (string | undefined)[]
}

/** Of each system the plugins' sources, what the kit reads off one, and how the page reaches the native half. */
const systems = {
  Android: {
    folders: [`${kit}/android/capacitor/src/main/java/com/getcapacitor/plugin`, 'native/android'],
    ofPlugin: 'android/src/main',
    read(source: string): Plugin {
      const [, options = '', className] = source.match(/@CapacitorPlugin([^]*?)\n(?:public )?class (\w+)/) ?? []
      const methods = source.matchAll(/@PluginMethod.*\s+(?:public void|(?:override )?fun) (\w+)/g)
      return { name: options.match(/\bname = "(\w+)"/)?.[1] ?? className, methods: [...methods].map(([, name]) => name) }
    },
    bridge: `window.androidBridge = { postMessage: text => void toPhone(text) }
  window.CapacitorHttpAndroidInterface = { isEnabled: () => true }`,
  },
  iOS: {
    folders: [`${kit}/ios/Capacitor/Capacitor/Plugins`, 'native/ios'],
    ofPlugin: 'ios/Sources',
    read(source: string): Plugin {
      const [methods = ''] = source.match(/(?<=pluginMethods: \[CAPPluginMethod\] = )[^]*?\n(?=\s*\n|\s*(?:@|private|\}))/) ?? []
      return { name: source.match(/jsName = "(\w+)"/)?.[1], methods: [...methods.matchAll(/"(\w+)"/g)].map(([, name]) => name) }
    },
    bridge: `window.webkit = { messageHandlers: { bridge: { postMessage: call => void toPhone(JSON.stringify(call)) } } }
  window.prompt = question => String(JSON.parse(question).type === 'CapacitorHttp')`,
  },
}
type System = keyof typeof systems

/** Every plugin has inherited the first five functions. */
function pluginHeaders({ folders, ofPlugin, read }: typeof systems[System]) {
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: object }
  const plugins = Object.keys(dependencies).filter(name => /^@capacitor\/(?!core)/.test(name))
  const inherited = ['addListener', 'removeListener', 'removeAllListeners', 'checkPermissions', 'requestPermissions']
  return [...folders, ...plugins.map(name => `node_modules/${name}/${ofPlugin}`)].flatMap(folder =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(file => /\.(java|kt|swift)$/.test(file)).flatMap((file) => {
      const { name, methods } = read(readFileSync(`${folder}/${file}`, 'utf8'))
      const functions = [...new Set([...inherited, ...methods])]
        .map(name => ({ name, rtype: /^(add|remove)Listener$/.test(name!) ? undefined : 'promise' }))
      return name ? [{ name, methods: functions }] : []
    }))
}

/** What the page gets before any script of ours, in the kit's order. An iPhone gives it to the app's own window alone. */
const scripts = (system: System) => `if (location.origin === '${shell}' && (top === window || ${system === 'Android'})) {
  ${systems[system].bridge}
  window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} }
  window.WEBVIEW_SERVER_URL = '${shell}'
  ${readFileSync(`${kit}/android/capacitor/src/main/assets/native-bridge.js`, 'utf8')}
  window.Capacitor.PluginHeaders = ${JSON.stringify(pluginHeaders(systems[system]))}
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
 * Puts the app into a phone: the kit's own script runs in the page, and this answers in place of its native half. A plugin's
 * function that is not among the answers stays silent and is listed.
 */
export async function startPhone(system: System, context: BrowserContext, baseURL: string, answers: Answers = {}) {
  const calls: string[] = []
  const unanswered: string[] = []
  let listeners: Call[] = []
  let shown: Page | undefined
  const toUs = (address: string) => address.replace(service, baseURL)

  const own: Answers = {
    'Console.log': () => {},
    'SplashScreen.hide': () => {},
    'App.minimizeApp': () => {},
    'Network.getStatus': () => ({ connected: true, connectionType: 'wifi' }),
    'PhonePermissions.authorisation': () => ({ state: 3 }),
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
    answer => (window as never as { Capacitor: { fromNative(answer: object): void } }).Capacitor.fromNative(answer),
    { ...call, ...result },
  )

  await context.exposeBinding('toPhone', async ({ frame, page }, text: string) => {
    const call = JSON.parse(text) as Call
    const { pluginId, methodName, callbackId, options } = call
    const name = `${pluginId}.${methodName}`
    // The kit hears the app's own window alone.
    if (frame !== page.mainFrame()) return void unanswered.push(`${name} in a frame`)
    shown = page
    if (methodName === 'addListener') return void listeners.push(call)
    if (methodName === 'removeListener') return void (listeners = listeners.filter(one => one.callbackId !== options.callbackId))
    if (!['CapacitorHttp', 'Console', 'Network', 'SplashScreen'].includes(pluginId)) calls.push(name)
    const answer = answers[name] ?? own[name]
    if (!answer) return void unanswered.push(name)
    const result = await Promise.resolve(options as never).then(answer).then(
      data => ({ success: true, data }),
      ({ message, code }) => ({ success: false, error: { message, code } }),
    )
    // A page that has gone hears nothing.
    await reply({ pluginId, methodName, callbackId } as Call, { save: false, ...result }).catch(() => {})
  })
  await context.addInitScript({ content: scripts(system) })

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
