// Builds and serves the app when first imported, and gives the subjects their ways to measure.
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { findBrowser, installBrowser, installPackages, root } from '../install.mjs'

export const home = 'pages/index3.0/veldra/index'

// ---- builds: the app with its navigation exposed, and a bare page to compare with

installPackages()
await installBrowser()
// Before Vue's compiler is loaded, which would else keep the templates' comments as nodes.
process.env.NODE_ENV = 'production'
const { chromium, devices } = await import('@playwright/test')
const { build, preview } = await import('vite')
const { default: vue } = await import('@vitejs/plugin-vue')

const output = `${root}/.cache/bench`
const reachPages = {
  name: 'reach-pages',
  transform: (code, id) => id === `${root}/src/main.ts`
    ? `${code}\nimport { navigateBack, navigateTo } from './kit/page'\nObject.assign(window, { navigateBack, navigateTo })`
    : undefined,
}
await build({ root, mode: 'test', logLevel: 'error', plugins: [reachPages], build: { outDir: output, manifest: true } })
await build({
  root: `${root}/scripts/bench`,
  base: './',
  configFile: false,
  logLevel: 'error',
  plugins: [vue()],
  build: { outDir: `${output}/bare` },
})
const server = await preview({ root, mode: 'test', build: { outDir: output } })
export const address = server.resolvedUrls.local[0]
export const browser = await chromium.launch({ executablePath: findBrowser() })

export async function finish() {
  await browser.close()
  await server.close()
}

// ---- ways to measure

/** For a tour from which several rows read. */
export function once(run) {
  let result
  return () => (result ??= run())
}

export function median(values) {
  return values.sort((one, other) => one - other)[Math.floor(values.length / 2)]
}

export async function repeat(times, measure) {
  const values = []
  for (let count = 0; count < times; count++) values.push(await measure())
  return median(values)
}

const compressedSize = content => gzipSync(content).length / 1000

/**
 * Opens a page, or the bare one, as a phone with an empty cache and a slow processor does. `firstDrawn`: the page whose first
 * drawing counts, when the opened one leads on; `network`: of a weak signal.
 */
export async function open(route, storageState, { network, firstDrawn = route } = {}) {
  const context = await browser.newContext({ ...devices['Pixel 7'], storageState })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  if (network) await devtools.send('Network.emulateNetworkConditions', network)
  const files = []
  page.on('response', response => /\.(js|css)$/.test(response.url()) && files.push(response))
  await page.addInitScript(watchDrawing, route ? `[data-route="${firstDrawn.replace(/\?.*/, '')}"] .kit-content > *` : 'form')
  await page.goto(route ? `${address}#/${route}` : `${address}bare/`)
  const time = await page.evaluate('firstDrawn')
  // What comes later was not needed to draw it.
  return { context, page, devtools, files: [...files], time }
}

/** Runs in the browser: `drawn` tells when so many elements are on the screen, in ms since the navigation. */
function watchDrawing(firstSelector) {
  window.drawn = (selector, count) => new Promise((resolve, reject) => {
    setTimeout(() => reject(new Error(`Never drawn: ${count} of ${selector}`)), 30_000)
    const look = () => document.querySelectorAll(selector).length === count
      ? requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))
      : requestAnimationFrame(look)
    look()
  })
  /** The same for at least one. */
  window.drawnAny = selector => new Promise((resolve) => {
    const look = () => requestAnimationFrame(() => document.querySelector(selector) ? setTimeout(() => resolve(performance.now())) : look())
    look()
  })
  /** The mean ms of a frame while the element scrolls by `step` px a frame, to its end or until `isOver`. */
  window.scrollFrame = async (scroller, step, isOver = () => scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - 1) => {
    const start = performance.now()
    let frames = 0
    for (; !isOver(); frames++) {
      scroller.scrollTop += step
      await new Promise(requestAnimationFrame)
    }
    return (performance.now() - start) / frames
  }
  window.firstDrawn = window.drawn(firstSelector, 1)
}

export async function visit(route, storageState) {
  const { context, files, time } = await open(route, storageState)
  const contents = await Promise.all(files.map(file => file.body()))
  await context.close()
  return { time, size: contents.reduce((size, content) => size + compressedSize(content), 0) }
}

/** The storage state of a signed-in member, the first unless his phone number is given, with these changes to his settings. */
export async function member(changes = {}, phone) {
  const context = await browser.newContext()
  const members = await (await context.request.get(`${address}desk/members`)).json()
  const { backLoginToken } = members.find(one => one.phone === phone) ?? members[0]
  const page = await context.newPage()
  await page.goto(`${address}#/pages/index2.0/start?backlogintoken=${backLoginToken}`)
  await page.waitForURL(({ hash }) => !hash.includes('/start'))
  const state = await context.storageState()
  await context.close()
  const settings = state.origins[0].localStorage.find(({ name }) => name === 'settings')
  settings.value = JSON.stringify({ ...JSON.parse(settings.value), ...changes })
  return state
}

/** Changes the service's replies to an address from now on. */
export const changeReplies = (page, address, change) => page.route(`**/${address}`, async (route) => {
  const response = await route.fetch()
  const reply = await response.json()
  change(reply)
  await route.fulfill({ response, json: reply })
})

/** What each page loads beyond what the app has loaded already: its entry, the home's shared files, and the one that follows them. */
export function pageSizes(files = /^src\/(pages|components)\/.*\.vue$/) {
  const manifest = JSON.parse(readFileSync(`${output}/.vite/manifest.json`, 'utf8'))
  const filesOf = (key, files = new Set()) => {
    if (files.has(manifest[key].file)) return files
    files.add(manifest[key].file)
    for (const other of manifest[key].imports ?? []) filesOf(other, files)
    return files
  }
  const loaded = new Set(readFileSync(`${output}/index.html`, 'utf8').match(/assets\/[^"]+/g))
  for (const key in manifest) if (manifest[key].name === 'shared') filesOf(key, loaded)
  const withHome = filesOf(`src/${home}.vue`)
  for (const { name, file } of Object.values(manifest)) if (name?.startsWith('shared') && withHome.has(file)) loaded.add(file)
  return Object.keys(manifest)
    .filter(key => files.test(key) && manifest[key].isDynamicEntry)
    .map(key => [...filesOf(key)].filter(file => !loaded.has(file)).reduce(
      (size, file) => size + compressedSize(readFileSync(`${output}/${file}`)),
      0,
    ))
}

/** The scripts and styles that a built HTML file names; what they load later, such as a map, is not among them. */
export const entrySize = file => readFileSync(`${output}/${file}`, 'utf8').match(/assets\/[^"]+/g)
  .reduce((size, asset) => size + compressedSize(readFileSync(`${output}/${asset}`)), 0)
