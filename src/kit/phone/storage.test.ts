import { beforeEach, expect, test, vi } from 'vitest'
import { openStorage } from './storage'

/** What a browser gives, with room for so many characters. */
function disk(room: number) {
  const texts: Record<string, string> = {}
  const methods = {
    getItem: (key: string) => texts[key] ?? null,
    setItem(key: string, text: string) {
      if (Object.values({ ...texts, [key]: text }).join('').length > room) throw new Error('full')
      texts[key] = text
    },
    removeItem: (key: string) => delete texts[key],
  }
  return Object.defineProperties(texts, Object.fromEntries(Object.entries(methods).map(([name, value]) => [name, { value }])))
}

beforeEach(() => void vi.stubGlobal('parent', {}))

test('what no longer fits is kept for the tab or the run, and its older text does not come back', () => {
  const [lasting, ofTab] = [disk(10), disk(30)]
  vi.stubGlobal('localStorage', lasting)
  vi.stubGlobal('sessionStorage', ofTab)
  const [app, webView] = [openStorage(), openStorage()]
  for (const length of [5, 15, 25, 6]) {
    app.set('settings', 'x'.repeat(length))
    app.set('small', 'y')
    expect([app, webView].map(({ get }) => get('settings')?.length)).toEqual([length, length])
    expect([lasting.settings?.length, !!ofTab.settings]).toEqual([length < 10 ? length : 5, length === 15])
    expect(lasting.small).toBe('y')
    expect(app.keys().sort()).toEqual(['settings', 'small'])
  }
  app.remove('settings')
  expect(webView.get('settings')).toBeNull()
})

test('of a record that no longer fits, other tabs know the older text, and what they write then is the newest for all', () => {
  const lasting = disk(10)
  vi.stubGlobal('localStorage', lasting)
  const [one, other] = [0, 1].map(() => {
    vi.stubGlobal('sessionStorage', disk(30))
    vi.stubGlobal('parent', {})
    return openStorage()
  })
  one!.set('settings', 'signed in')
  one!.set('settings', 'signed in, searches')
  const texts = () => [one, other].map(tab => tab!.get('settings'))
  expect(texts()).toEqual(['signed in, searches', 'signed in'])
  other!.set('settings', 'nobody')
  expect(texts()).toEqual(['nobody', 'nobody'])
  one!.newerBy.settings = text => text!.slice(0, 3)
  one!.set('settings', 'signed in again')
  other!.set('settings', 'nobody yet')
  expect(texts()).toEqual(['signed in again', 'nobody yet'])
  other!.set('settings', 'somebody')
  expect(texts()).toEqual(['somebody', 'somebody'])
})

test('on a forbidden disk all lasts as long as the run', () => {
  const forbidden = { getItem() { throw new Error('forbidden') } }
  vi.stubGlobal('localStorage', forbidden)
  vi.stubGlobal('sessionStorage', forbidden)
  openStorage().set('settings', '{}')
  expect(openStorage().get('settings')).toBe('{}')
  openStorage().clear()
  expect(openStorage().get('settings')).toBeNull()
})
