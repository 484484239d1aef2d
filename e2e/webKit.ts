import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { createServer } from 'node:net'
import { expect } from '@playwright/test'

/** The middle of the control on top whose name is the given one, or else begins with it, once nothing covers it. */
const find = `
  const [wanted] = arguments
  const nameOf = element => (element.ariaLabel || element.placeholder || element.labels?.[0]?.textContent || element.textContent).trim()
  for (const frame of [...Array.from(frames), window]) {
    const controls = [...frame.document.querySelectorAll('button, input, [role]')]
      .filter(element => nameOf(element).startsWith(wanted) && element.checkVisibility({ visibilityProperty: true }))
    const control = controls.findLast(element => nameOf(element) === wanted) ?? controls.at(-1)
    if (!control) continue
    control.scrollIntoViewIfNeeded()
    const { x, y, width, height } = control.getBoundingClientRect()
    const middle = [x + width / 2, y + height / 2]
    if (!control.contains(frame.document.elementFromPoint(...middle))) continue
    const around = frame.frameElement?.getBoundingClientRect()
    return { x: Math.round(middle[0] + (around?.x ?? 0)), y: Math.round(middle[1] + (around?.y ?? 0)) }
  }`

async function freePort() {
  const server = createServer().listen(0)
  await once(server, 'listening')
  const { port } = server.address() as { port: number }
  server.close()
  return port
}

/** The engine of Safari, driven by the WebDriver protocol. */
export async function startWebKit(address: string) {
  const started: ChildProcess[] = []
  function start(program: string, parameters: string[], DISPLAY?: string) {
    const env = { ...process.env, DISPLAY, TZ: 'America/New_York' }
    const child = spawn(program, parameters, { env, stdio: ['ignore', 'pipe', 'ignore'] })
    started.push(child)
    // A road that runs out of time may close nothing.
    process.once('exit', () => child.kill())
    return child
  }
  // The browser ends with its screen.
  const close = () => started.reverse().forEach(child => child.kill())

  const screen = start('Xvfb', ['-displayfd', '1', '-screen', '0', '1000x1000x24', '-nolisten', 'tcp'])
  const [display] = await once(screen.stdout!, 'data')
  const port = await freePort()
  start('WebKitWebDriver', [`--port=${port}`], `:${String(display).trim()}`)

  let session = ''
  async function call<Value>(path: string, body: object): Promise<Value> {
    const reply = await fetch(`http://127.0.0.1:${port}/session${session}${path}`, { method: 'POST', body: JSON.stringify(body) })
    const { value } = await reply.json()
    if (value?.error) throw new Error(value.message)
    return value
  }
  await expect(async () => {
    const { sessionId } = await call<{ sessionId: string }>('', { capabilities: {} })
    session = `/${sessionId}`
  }).toPass()
  const run = <Value>(script: string, ...args: unknown[]) => call<Value>('/execute/sync', { script, args })
  const act = (type: string, actions: object[], more = {}) => call('/actions', { actions: [{ type, id: type, actions, ...more }] })

  async function tap(name: string) {
    let last = ''
    await expect.poll(async () => {
      const before = last
      last = JSON.stringify(await run(find, name))
      return last !== 'null' && last === before
    }, { message: name, timeout: 30_000, intervals: [250] }).toBe(true)
    await act('pointer', [
      { type: 'pointerMove', ...JSON.parse(last) },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ])
  }
  return {
    close,
    tap,
    run,
    open: (path: string) => call('/url', { url: new URL(path, address).href }),
    setCookie: ({ name, value }: { name: string, value: string }) => call('/cookie', { cookie: { name, value, path: '/' } }),
    async fill(name: string, text: string) {
      await tap(name)
      await act('key', [...text].flatMap(value => [{ type: 'keyDown', value }, { type: 'keyUp', value }]))
    },
    see: (text: RegExp) =>
      expect.poll(() => run('return document.body.innerText'), { message: String(text), timeout: 30_000 }).toMatch(text),
  }
}
