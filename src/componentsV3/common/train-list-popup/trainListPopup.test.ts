import { afterEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import type { Train } from '@/common/endpoints/train/search'
import { changeSettings } from '@/common/settings'
import { routeOf } from '@/mixins/search/trainRoute'
import { startService } from '../../../../service/testing'
import { searchDay, trainListPopup } from './trainListPopup'

const address = 'TrainTicket/GetTrainList'
const evening = { type: 2, value: 4 } as const
const highSpeed = { type: 1, value: [1, 2] } as const

function openPopup(mainTrain = 'G2_SHA_BJS') {
  const service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
  changeSettings(routeOf({ dSzm: 'SHA', aSzm: 'BJS', DepartStationList: ['不限'], ArriveStationList: ['不限'] }))
  const popup = openPage(() => trainListPopup({
    mainTrain,
    DepartTime: '2026-03-18 07:00',
    selectedDate: [],
    defaultSelected: [],
    fieldsName: 'TrainSign',
  }))
  return { service, popup, lastSearch: () => service.calls(address).at(-1)!.body }
}

afterEach(() => void vi.useRealTimers())

test.each([
  ['2026-07-08 08:00', ['2026-07-10', '2026-07-09'], '2026-07-10'],
  ['2026-07-08 08:00', ['2026-07-08'], '2026-07-08'],
  ['2026-07-08 08:00', [], '2026-07-08'],
])('the latest day is searched: %s and %j', (DepartTime, selectedDate, day) => {
  expect(searchDay(DepartTime, selectedDate)).toBe(day)
})

test('only the newest search fills the list, and none that failed reads as an empty one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { service, popup } = openPopup()
  const arrive = service.slow(address)
  const first = popup.open()
  await popup.submitFilter({ sortType: 5, filterList: [highSpeed] })
  arrive()
  await first.catch(() => {})
  expect(popup.trainList.rows[0]!.TrainNo).toBe('G2')
  expect(popup.trainList.rows.every(({ TrainNo }) => /[GD]/.test(TrainNo))).toBe(true)

  service.failNext(address)
  await expect(popup.fetchTrains()).rejects.toBe(null)
  expect([popup.trainList.status, popup.trainList.isEmpty]).toEqual(['more', false])
})

test('the bar and the advanced filter share one search', async () => {
  const { popup, lastSearch } = openPopup()
  await popup.open()
  const lists = { DepartStationList: ['不限'], ArriveStationList: ['北京南'], TrainArriveTimeList: [], isSetFilterCount: false }
  await popup.confirmFilter({ ...lists, TrainTypeList: [1, 3], TrainDepartTimeList: [1, 3] })
  expect(popup.searchFilterValues).toEqual([{ type: 2, value: 1 }, { type: 2, value: 3 }])
  expect(popup.filterCount).toBe(5)

  await popup.submitFilter({ sortType: 1, filterList: [highSpeed, evening, { type: 3, value: 'commonlyUsed' }] })
  expect(lastSearch()).toMatchObject({ Rank: 1, TrainTypeList: [3, 1, 2], TrainDepartTimeList: [1, 4], IsCommonlyUsed: 1 })
  expect(popup.selectScreenList[0]).toMatchObject({ Type: 'commonlyUsed', Name: '常乘车次' })

  // Opened again: the filters stay, the order and the stations are those of the search page.
  await popup.open()
  expect(lastSearch()).toMatchObject({ Rank: 0, TrainTypeList: [3, 1, 2], ArriveStationList: ['不限'] })
  await popup.confirmFilter({ ...lists, TrainTypeList: [], TrainDepartTimeList: [], isSetFilterCount: true })
  expect(popup.searchFilterValues).toEqual([{ type: 1, value: true }, { type: 2, value: 1 }, { type: 2, value: 4 }, { type: 3 }])
})

test.each(['G2_SHA_BJS', 'G2'])('up to 49 trains are picked besides the main one, known as %s, which stays', (mainTrain) => {
  vi.useFakeTimers()
  const { popup } = openPopup(mainTrain)
  const train = (number: number) => ({ TrainSign: `K${number}` }) as Train
  popup.pick({ TrainNo: 'G2', TrainSign: 'G2_SHA_BJS' } as Train)
  expect([dialogs.toast?.title, popup.selectedData.length, popup.isAnimation]).toEqual(['不可删除主选车次', 0, false])

  for (let number = 1; number <= 50; number++) popup.pick(train(number))
  expect([dialogs.toast?.title, popup.selectedData.length, popup.isAnimation]).toEqual(['最多选择50个车次', 49, true])
  vi.advanceTimersByTime(2000)
  expect(popup.isAnimation).toBe(false)

  popup.pick(train(1))
  popup.pick(train(50))
  expect(popup.selectedData.map(({ TrainSign }) => TrainSign)).toEqual(Array.from({ length: 49 }, (_, index) => `K${index + 2}`))
})
