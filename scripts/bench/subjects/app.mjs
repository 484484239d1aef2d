import { entrySize, home, median, member, once, open, pageSizes, repeat, visit } from '../tools.mjs'

const login = 'pages/loginAndRegister/login/login'
const tour = once(travel)

export const rows = [
  // The login page comes with the entry. The shared script and the styles of all follow while it is read.
  { name: 'Login page: script and style', unit: 'KB', goal: 90, measure: () => entrySize('index.html') },
  { name: 'Home: script and style', unit: 'KB', goal: 130, measure: async () => (await visit(home, await member())).size },
  { name: 'Script of a further page, median', unit: 'KB', goal: 15, measure: () => median(pageSizes()) },
  { name: 'Script of a further page, largest', unit: 'KB', goal: 60, measure: () => Math.max(...pageSizes()) },
  {
    name: 'Drawing the login page, to a bare Vue page',
    unit: '×',
    goal: 1.8,
    measure: () => repeat(15, async () => (await visit(login)).time / (await visit()).time),
  },
  { name: 'Opening a page', unit: 'ms', measure: async () => (await tour()).opening },
  { name: 'Leaving a page', unit: 'ms', measure: async () => (await tour()).leaving },
  { name: 'Memory with ten pages open', unit: 'MB', measure: async () => (await tour()).memory },
]

/** Opens and leaves a page again and again, then opens ten. */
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
