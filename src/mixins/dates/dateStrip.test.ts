import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setClock } from '@/common/clock'
import { globalData } from '@/common/globalData'
import { SetSettings, type Settings } from '@/common/settings'
import { DateStripMixin } from './dateStrip'

beforeEach(() => {
  setActivePinia(createPinia())
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-20T09:00:00') })
})
afterEach(() => void vi.useRealTimers())

function open(settings: Settings, host: Partial<Parameters<typeof DateStripMixin>[0]> = {}) {
  SetSettings(settings)
  const searched: string[] = []
  let day = ''
  const strip = DateStripMixin({ productType: 5, setDate: DepartDate => (day = DepartDate), search: () => searched.push(day), ...host })
  return {
    ...strip,
    searched,
    checked: () => strip.dateList.value.findIndex(({ checked }) => checked),
    first: () => strip.dateList.value[0]!.fulldate,
  }
}

test.each([
  ['today', '2026-03-20', '2026-03-20', 0],
  ['in three days', '2026-03-23', '2026-03-20', 3],
  ['in twenty days', '2026-04-09', '2026-04-02', 7],
  ['past', '2026-03-01', '2026-03-20', -1],
])('the strip around a day %s', (_, fulldate, first, index) => {
  const strip = open({ DepartDateFlightJson: { fulldate } })
  strip.initDateList()
  expect(strip.dateList.value).toHaveLength(15)
  expect([strip.first(), strip.checked()]).toEqual([first, index])
  expect(strip.searched).toEqual([fulldate])
})

test('the way back begins with the way there; a later way there moves it on', () => {
  const strip = open({
    DepartDateFlightJson: { fulldate: '2026-03-25' },
    backDepartDateFlightJson: { fulldate: '2026-03-27' },
  }, { isLoaded: () => false })
  strip.currentLineType.value = 2
  strip.initDateList()
  expect([strip.first(), strip.checked()]).toEqual(['2026-03-25', 2])
  expect(strip.searched).toEqual([])

  strip.currentLineType.value = 1
  strip.initDateList()
  strip.checkHeaderDate(strip.dateList.value[8]!)
  strip.currentLineType.value = 2
  strip.initDateList(true)
  expect(strip.searched).toEqual(['2026-03-28', '2026-03-29'])
})

test('the days of a strip left open overnight get their new names', () => {
  const strip = open({ DepartDateFlightJson: { fulldate: '2026-03-20' } })
  strip.initDateList()
  const names = () => strip.dateList.value.slice(0, 3).map(({ label }) => label)
  expect([names(), strip.currentDateObj.value.week]).toEqual([['今天', '明天', '后天'], '今天'])
  setClock('2026-03-21 00:05:00')
  expect([names(), strip.currentDateObj.value.week]).toEqual([['周五', '今天', '明天'], '周五'])
  expect(strip.checked()).toBe(0)
  globalData.clockLag = 0
})
