// Sizes and times that others can repeat. `npm run bench -- --keep` keeps the numbers in bench.json, with which later
// runs are compared; `--json` prints them as JSON.
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { findBrowser, installBrowser, installPackages, root } from './install.mjs'

const login = 'pages/loginAndRegister/login/login'
const home = 'pages/index3.0/veldra/index'

/** One entry is one row of the table. `goal` is the most that it should be. */
const measurements = [
  { name: 'Login page: script and style', unit: 'KB', goal: 110, measure: async () => (await visit(login)).size },
  { name: 'Home: script and style', unit: 'KB', measure: async () => (await visit(home, await member())).size },
  { name: 'Script of a further page, median', unit: 'KB', goal: 25, measure: () => median(pageSizes()) },
  { name: 'Script of a further page, largest', unit: 'KB', measure: () => Math.max(...pageSizes()) },
  {
    name: 'Drawing the login page, to a bare Vue page',
    unit: '×',
    goal: 2,
    measure: () => repeat(15, async () => (await visit(login)).time / (await visit()).time),
  },
  { name: 'Opening a page', unit: 'ms', measure: async () => (await tour()).opening },
  { name: 'Leaving a page', unit: 'ms', measure: async () => (await tour()).leaving },
  { name: 'Hotel list: its script', unit: 'KB', goal: 40, measure: () => pageSizes(/product3.0\/hotel\/list\/list.vue$/)[0] },
  { name: 'Hotels: from "查 询" to the first rows', unit: 'ms', measure: async () => median((await hotelTours()).map(tour => tour.opening)) },
  { name: 'Hotels: from "完成" to new rows', unit: 'ms', measure: async () => median((await hotelTours()).map(tour => tour.searching)) },
  { name: 'Hotels: a frame while 200 are scrolled', unit: 'ms', measure: async () => median((await hotelTours()).map(tour => tour.frame)) },
  { name: 'Trains: a frame while 500 are scrolled', unit: 'ms', measure: () => repeat(3, scrollTrains) },
  { name: 'Memory with ten pages open', unit: 'MB', measure: async () => (await tour()).memory },
]

// ---- builds: the app with its navigation exposed, and a bare page to compare with

installPackages()
await installBrowser()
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
const address = server.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath: findBrowser() })

// ---- ways to measure

function median(values) {
  return values.sort((one, other) => one - other)[Math.floor(values.length / 2)]
}

async function repeat(times, measure) {
  const values = []
  for (let count = 0; count < times; count++) values.push(await measure())
  return median(values)
}

const compressedSize = content => gzipSync(content).length / 1000

/** Opens a page, or the bare one, as a phone with an empty cache and a slow processor does. */
async function open(route, storageState) {
  const context = await browser.newContext({ ...devices['Pixel 7'], storageState })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const files = []
  page.on('response', response => /\.(js|css)$/.test(response.url()) && files.push(response))
  await page.addInitScript(watchDrawing, route ? `[data-route="${route.replace(/\?.*/, '')}"] .kit-content > *` : 'form')
  await page.goto(route ? `${address}#/${route}` : `${address}bare/`)
  const time = await page.evaluate('firstDrawn')
  // What comes later was not needed to draw it.
  return { context, page, devtools, files: [...files], time }
}

/** Runs in the browser: `drawn` tells when so many elements are on the screen, in ms since the navigation. */
function watchDrawing(firstSelector) {
  window.drawn = (selector, count) => new Promise((resolve) => {
    const look = () => document.querySelectorAll(selector).length === count
      ? requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))
      : requestAnimationFrame(look)
    look()
  })
  window.firstDrawn = window.drawn(firstSelector, 1)
}

async function visit(route, storageState) {
  const { context, files, time } = await open(route, storageState)
  const contents = await Promise.all(files.map(file => file.body()))
  await context.close()
  return { time, size: contents.reduce((size, content) => size + compressedSize(content), 0) }
}

/** The storage state of a signed-in member. */
async function member() {
  const context = await browser.newContext()
  const [{ backLoginToken }] = await (await context.request.get(`${address}desk/members`)).json()
  const page = await context.newPage()
  await page.goto(`${address}#/pages/index2.0/start?backlogintoken=${backLoginToken}`)
  await page.waitForURL(`**/${home}`)
  const state = await context.storageState()
  await context.close()
  return state
}

/** Opens and leaves a page again and again, then opens ten. */
let travelled
const tour = () => (travelled ??= travel())
async function travel() {
  const { context, page, devtools } = await open(home, await member())
  const { opening, leaving } = await page.evaluate(async ({ login, home }) => {
    const take = async (step, openPages) => {
      const start = performance.now()
      step()
      return await window.drawn('.kit-page:has(.kit-content > *)', openPages) - start
    }
    const [opening, leaving] = [[], []]
    for (let count = 0; count < 15; count++) {
      opening.push(await take(() => window.navigateTo(`/${login}`), 2))
      leaving.push(await take(() => window.navigateBack(), 1))
    }
    for (let openPages = 2; openPages <= 10; openPages++) await take(() => window.navigateTo(`/${home}`), openPages)
    return { opening, leaving }
  }, { login, home })
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  await context.close()
  return { opening: median(opening), leaving: median(leaving), memory: usedSize / 1e6 }
}

/** Searches the hotels of a city from the form on, searches again, and scrolls through 200. */
let hotelsToured
const hotelTours = () => (hotelsToured ??= tourHotels())
async function tourHotels() {
  const state = await member()
  const settings = state.origins[0].localStorage.find(({ name }) => name === 'settings')
  settings.value = JSON.stringify({ ...JSON.parse(settings.value), HotelSearchData: { CityId: '5_321', CityName: '上海' } })
  const tours = []
  for (let count = 0; count < 3; count++) {
    const { context, page } = await open('pages/product3.0/hotel/index/index', state)
    // The form asks for the first hotels ahead.
    await page.waitForLoadState('networkidle')
    tours.push(await page.evaluate(async () => {
      const list = '[data-route="pages/product3.0/hotel/list/list"]'
      const rows = `${list} li:has(img)`
      const tap = text => [...document.querySelectorAll('button')]
        .find(button => button.textContent.includes(text) && button.checkVisibility({ visibilityProperty: true }))
        .click()
      const timeToRows = async (text) => {
        for (const old of document.querySelectorAll(rows)) old.dataset.old = ''
        const start = performance.now()
        tap(text)
        return await window.drawn(`${rows}:not([data-old])`, 20) - start
      }
      const opening = await timeToRows('查 询')
      tap('住 ')
      await window.drawn(`${list} section`, 1)
      const searching = await timeToRows('完成')

      const scroller = document.querySelector(`${list} .kit-scroller`)
      const start = performance.now()
      let frames = 0
      for (; document.querySelectorAll(rows).length < 200; frames++) {
        scroller.scrollTop += 40
        await new Promise(requestAnimationFrame)
      }
      return { opening, searching, frame: (performance.now() - start) / frames }
    }))
    await context.close()
  }
  return tours
}

/** Scrolls through the popup with alternative trains. */
async function scrollTrains() {
  const { context, page } = await open('pages/demo', await member())
  await page.route('**/GetTrainList', async (route) => {
    const response = await route.fetch()
    const reply = await response.json()
    const { TrainList: trains } = reply.TrainResponse
    reply.TrainResponse.TrainList = Array.from({ length: 500 }, (_, index) => ({ ...trains[index % trains.length], TrainSign: `${index}` }))
    await route.fulfill({ response, json: reply })
  })
  await page.getByRole('button', { name: '火车票多选车次' }).click()
  const frame = await page.evaluate(async () => {
    const rows = '[role=dialog] li'
    await window.drawn(rows, 500)
    const scroller = document.querySelector(rows).closest('.overflow-y-auto')
    const start = performance.now()
    let frames = 0
    for (; scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - 1; frames++) {
      scroller.scrollTop += 60
      await new Promise(requestAnimationFrame)
    }
    return (performance.now() - start) / frames
  })
  await context.close()
  return frame
}

/** What each page loads beyond what the app has loaded already. */
function pageSizes(files = /^src\/(pages|components)\/.*\.vue$/) {
  const manifest = JSON.parse(readFileSync(`${output}/.vite/manifest.json`, 'utf8'))
  const filesOf = (key, files = new Set()) => {
    if (files.has(manifest[key].file)) return files
    files.add(manifest[key].file)
    for (const other of manifest[key].imports ?? []) filesOf(other, files)
    return files
  }
  const loaded = filesOf('index.html')
  return Object.keys(manifest)
    .filter(key => files.test(key) && manifest[key].isDynamicEntry)
    .map(key => [...filesOf(key)].filter(file => !loaded.has(file)).reduce(
      (size, file) => size + compressedSize(readFileSync(`${output}/${file}`)),
      0,
    ))
}

// ---- the table

const kept = existsSync(`${root}/bench.json`) ? JSON.parse(readFileSync(`${root}/bench.json`, 'utf8')) : {}
const rows = []
for (const { name, unit, goal, measure } of measurements) {
  const value = Number((await measure()).toPrecision(3))
  rows.push({ name, value, unit, goal, last: kept[name], isOverGoal: value > goal })
}
await browser.close()
await server.close()

if (process.argv.includes('--keep')) {
  const figures = Object.fromEntries(rows.map(({ name, value }) => [name, value]))
  writeFileSync(`${root}/bench.json`, `${JSON.stringify(figures, null, 2)}\n`)
}
if (process.argv.includes('--json')) console.log(JSON.stringify(rows, null, 2))
else {
  for (const { name, value, unit, goal, last, isOverGoal } of rows) {
    console.log([
      name.padEnd(44),
      `${value} ${unit}`.padStart(9),
      last === undefined ? ''.padEnd(14) : `  last ${last}`.padEnd(14),
      goal ? `  goal ${goal}${isOverGoal ? '  ← over' : ''}` : '',
    ].join(''))
  }
}
