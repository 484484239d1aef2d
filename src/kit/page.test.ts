import { expect, test } from 'vitest'
import { type HistoryPage, noAddressBar } from './web/addressBar'
import { showModal } from './dialogs'
import { draft, keepPages } from './draft'
import {
  addressOf,
  asAddress,
  currentPage,
  forgetParameter,
  navigateBack,
  navigateTo,
  onBackPress,
  openLink,
  openPage,
  pages,
  pressBack,
  reLaunch,
  startPages,
  updateShown,
} from './page'
import { setUpAs } from './pageLife'

test('the way back closes what lies on top, and the page last of all', async () => {
  const open = ['form', 'example']
  const popup = (name: string) => () => open.at(-1) === name && !!open.pop()
  openPage(() => ({}), {}, 'pages/below')
  openPage(() => {
    open.forEach(name => onBackPress(popup(name)))
    return {}
  })
  const answer = showModal({ title: '', content: '提交吗？', showCancel: true })

  const seen = []
  for (let tap = 0; tap < 4; tap++) {
    await pressBack()
    seen.push([open.length, currentPage()!.route])
  }
  expect(await answer).toEqual({ confirm: false, cancel: false })
  expect(seen).toEqual([[2, 'pages/test'], [1, 'pages/test'], [0, 'pages/test'], [0, 'pages/below']])
})

test('the history names all open pages, so that a reload, back and forward lead to them, with what they held', async () => {
  const typed = (...addresses: string[]): HistoryPage[] => addresses.map(address => ({ address }))
  let history = typed('/home', '/form?city=%E4%B8%8A%E6%B5%B7', '/form?city=%E4%B8%8A%E6%B5%B7')
  let goBackOrForward!: (pages: HistoryPage[]) => void
  const write = (pages: HistoryPage[]) => void (history = pages)
  const start = () => startPages({
    entryPage: 'start',
    routes: Object.fromEntries(['start', 'home', 'form', 'detail'].map(route => [route, { title: '' }])),
    addressBar: {
      ...noAddressBar,
      read: () => history,
      push: write,
      replace: write,
      goTo: write,
      onUserMove: follow => (goBackOrForward = follow),
    },
  })
  const open = () => pages.map(addressOf)
  start()
  expect([open(), history.map(({ address }) => address)]).toEqual([open(), open()])
  const form = (place: number, remark?: string) => setUpAs(pages[place]!, () => draft('remark', () => remark))
  form(1, '春游')
  form(2, '秋游')

  // The phone has ended the app: nobody hears of it, and the next start finds what was kept in time.
  const all = history
  keepPages()
  start()
  expect(history).toEqual(all)
  const take = form(2, '秋游')
  expect([take(), take()]).toEqual(['秋游', undefined])

  const [home] = pages
  goBackOrForward(all.slice(0, 1))
  await expect.poll(open).toEqual(['/home'])
  expect(pages[0]).toBe(home)
  // Forms with one address are not taken for one another.
  goBackOrForward(all)
  expect([form(1)(), form(2)()]).toEqual(['春游', '秋游'])

  navigateBack()
  expect(history).toEqual(all.slice(0, 2))
  for (const unknown of ['/removed', '/constructor']) {
    goBackOrForward([all[0]!, ...typed(unknown)])
    expect(open()).toEqual(['/home', '/start'])
  }
  reLaunch(asAddress('/form?city=%E4%B8%8A%E6%B5%B7'))
  expect([history.length, form(0)()]).toEqual([1, undefined])
})

test('what a web page leads to takes its place, and the page from which he came is not opened twice', () => {
  const open = (address: string) => {
    const addressBar = { ...noAddressBar, read: () => ['/home?city=1', '/web'].map(address => ({ address })) }
    const routes = Object.fromEntries(['start', 'home', 'web', 'paid'].map(name => [name, { title: '' }]))
    startPages({ entryPage: 'start', routes, addressBar })
    openLink(address)
    return pages.map(addressOf)
  }
  expect(open('/paid?no=1')).toEqual(['/home?city=1', '/paid?no=1'])
  expect(open('/home?city=1')).toEqual(['/home?city=1'])
  expect(open('?from=bank')).toEqual(['/home?city=1', '/start?from=bank'])
})

test('a secret stays in an address only until its page has it, and the first page\'s until it is used', () => {
  let history: HistoryPage[] = []
  const write = (pages: HistoryPage[]) => void (history = pages)
  const open = (address: string) => {
    const addressBar = { ...noAddressBar, read: () => [{ address }], push: write, replace: write }
    startPages({ entryPage: 'start', routes: { start: { title: '' }, bill: { title: '' } }, addressBar })
  }
  const shown = () => {
    currentPage()!.isLoaded = true
    updateShown()
    return history.at(-1)!.address
  }
  open('/bill?no=1&approvetoken=a')
  expect(history).toMatchObject([{ address: '/bill?no=1&approvetoken=a' }])
  expect([shown(), currentPage()!.query]).toEqual(['/bill?no=1', { no: '1', approvetoken: 'a' }])
  navigateTo(asAddress('/bill?no=2'), { Token: 'b' })
  expect([history.at(-1)!.address, currentPage()!.query]).toEqual(['/bill?no=2', { no: '2', Token: 'b' }])

  open('/start?backlogintoken=c')
  expect(shown()).toBe('/start?backlogintoken=c')
  forgetParameter('backlogintoken')
  expect(history).toMatchObject([{ address: '/start' }])
})
