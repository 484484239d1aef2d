import { expect, test } from 'vitest'
import { noAddressBar } from './web/addressBar'
import { showModal } from './dialogs'
import { draft, draftsOfPages, giveDrafts } from './draft'
import { carry, fixLuggage } from './frame/luggage'
import {
  addressOf,
  asAddress,
  currentPage,
  navigateBack,
  navigateTo,
  onBackPress,
  openPage,
  pages,
  pressBack,
  reLaunch,
  startPages,
} from './page'
import { fire, setUpAs } from './pageLife'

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

test('the history names all open pages, so that a reload, back and forward lead to them', async () => {
  let history = ['/home', '/list?city=%E4%B8%8A%E6%B5%B7', '/detail?id=1']
  let goBackOrForward!: (addresses: string[]) => void
  startPages({
    entryPage: 'start',
    routes: Object.fromEntries(['start', 'home', 'list', 'detail'].map(route => [route, { title: '' }])),
    addressBar: {
      ...noAddressBar,
      read: () => history,
      goTo: count => void (history = history.slice(0, count)),
      onUserMove: follow => (goBackOrForward = follow),
    },
  })
  const open = () => pages.map(addressOf)
  expect(open()).toEqual(history)

  const [home, list] = pages
  goBackOrForward(history.slice(0, 1))
  await expect.poll(open).toEqual(['/home'])
  expect(pages[0]).toBe(home)
  goBackOrForward(history)
  expect(open()).toEqual(history)
  expect(pages[1]).not.toBe(list)

  navigateBack()
  expect(history).toHaveLength(2)
  for (const unknown of ['/removed', '/constructor']) {
    goBackOrForward(['/home', unknown])
    expect(open()).toEqual(['/home', '/start'])
  }
  reLaunch(asAddress('/detail'))
  expect(open()).toEqual(['/detail'])
  expect(history).toHaveLength(1)
})

test('back on a page, what pages leave for one another is as that page has known it, but for a picker\'s choice', () => {
  let record = { train: '' }
  carry({ pack: () => ({ ...record }), unpack: packed => (record = { ...packed as typeof record }) })
  const routes = { home: { title: '' }, form: { title: '' }, trains: { title: '' }, picker: { title: '', isPicker: true } }
  startPages({ entryPage: 'home', routes, addressBar: { ...noAddressBar, read: () => ['/home'] } })
  const visit = (route: string, train: string) => {
    navigateTo(asAddress(`/${route}`))
    record.train = train
  }
  record.train = 'G2'
  visit('form', 'G1')
  setUpAs(currentPage()!, fixLuggage)
  // Its load has its own way with what was left.
  record.train = 'G2'
  void fire(currentPage()!, 'ready', undefined)
  // For the next form, before the way there.
  record.train = 'G6'
  visit('trains', 'G8')
  navigateBack()
  expect(record.train).toBe('G2')
  visit('picker', 'G4')
  navigateBack()
  expect(record.train).toBe('G4')
  visit('trains', 'G10')
  reLaunch(asAddress('/home'))
  expect(record.train).toBe('G2')
})

test('a draft waits over reloads until its page takes it; a page opened later starts empty', () => {
  const start = () => startPages({
    entryPage: 'form',
    routes: { form: { title: '' }, picker: { title: '' } },
    addressBar: { ...noAddressBar, read: () => ['/form', '/form', '/picker'] },
  })
  function reload() {
    const stored = JSON.stringify(draftsOfPages())
    start()
    giveDrafts(JSON.parse(stored))
  }
  const form = (place: number, typed?: string) => setUpAs(pages[place]!, () => draft('remark', () => typed))
  start()
  form(0, '春游')
  form(1, '秋游')

  reload()
  form(1)
  reload()
  const take = form(1)
  expect([take(), take()]).toEqual(['秋游', undefined])

  reLaunch(asAddress('/form'))
  expect(form(0)()).toBeUndefined()
})
