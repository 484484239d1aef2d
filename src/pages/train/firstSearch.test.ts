import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateTo } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetCommonConfig } from '@/common/endpoints/app/config'
import { GetCommonCurrentLocation } from '@/common/endpoints/cities/location'
import { changeSettings, GetSettings } from '@/common/settings'
import { cityPolicies } from '@/components/epidemic/cityPolicies'
import { askedRow } from '@/mixins/pickers/picker'
import { TrainStationPicker2Page, TrainStationPickerV1Page } from '@/mixins/places/olderStationPicker'
import { routeOf } from '@/mixins/search/trainRoute'
import { bookedTrain } from '@/mixins/train/handOver'
import { signInToRail } from '../../../service/subjects/railAccounts/accounts'
import { enterPage, givenTop, okFields, openShown, refuse, startService } from '../../../service/testing'
import { TrainDetailPageV1 } from './detail/TrainDetailPageV1'
import { TrainSearchPageV1 } from './index/TrainSearchPageV1'
import { TrainListPageV1 } from './list/TrainListPageV1'

let service: ReturnType<typeof startService>
let member: ReturnType<typeof service.signIn>

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-16T10:00:00') })
  service = startService({ now: '2026-03-16 10:00' })
  member = service.signIn('traveller')
})
afterEach(() => void vi.useRealTimers())

const address = () => addressOf(currentPage()!)

test.each([
  [TrainStationPickerV1Page, 'city', '北京'],
  [TrainStationPicker2Page, 'station', '北京站'],
])('%o hands its letter list back as a %s, and says so', async (logic, type, name) => {
  navigateTo('/pages/train/index/index')
  askedRow.give({ row: 'arrival' }, () => navigateTo('/pages/product3.0/train/departure/departure', { title: 2 }))
  const picker = enterPage(logic)
  await picker.fire('load')
  picker.selectEntry(picker.book.groups.flatMap(({ StationList }) => StationList).find(({ SZM }) => SZM === 'BJS')!)
  expect(currentPage()!.drafts['chosen for arrival']).toEqual({ id: 10053, szm: 'BJS', name, cityName: '北京', type })
})

test('whoever has no city reads that locating has failed, unless the phone tells no position', async () => {
  const { position } = phone
  const shows = async () => (await openShown(TrainStationPickerV1Page)).isGetCurrentLat
  try {
    phone.position = async () => ({ latitude: 31.23, longitude: 121.47 })
    service.answerNext(GetCommonCurrentLocation.address, okFields({ Result: {} }))
    expect(await shows()).toBe(true)
    // He has denied it.
    phone.position = () => Promise.reject()
    expect(await shows()).toBe(false)
  }
  finally {
    phone.position = position
  }
})

test('a search keeps ids and station names through a swap and the history', async () => {
  const page = await openShown(TrainSearchPageV1)
  page.query()
  expect(dialogs.toast?.title).toBe('请选择出发地')
  changeSettings({
    tapDepat: { id: 1, szm: 'BJS', name: '北京', cityName: '北京', type: 'city' },
    tapArrive: { id: 2, szm: 'SHA', name: '上海站', cityName: '上海', type: 'station' },
  })
  page.changeArea()
  page.query()
  page.selRecord(page.historyCityList[0]!)
  page.query()
  expect(page.historyCityList).toMatchObject([{ dId: 2, dName: '上海', DepartStationList: ['上海站'], aId: 1, ArriveStationList: ['不限'] }])
})

test('the form shows the day that it searches, also where the calendar does not load', async () => {
  const page = await openShown(TrainSearchPageV1)
  changeSettings({ DepartDateTrainJson: { fulldate: '2026-03-20', week: '周五' } })
  service.failNext(GetCommonConfig.address)
  await page.fire('show')
  expect(page.calendar.dateDate.monthDay).toBe('03月20日')
})

describe('the list', () => {
  function openList(own = {}) {
    const search = { dSzm: 'SHA', aSzm: 'NKG', DepartStationList: ['不限'], ArriveStationList: ['不限'], ...own }
    changeSettings({ ...routeOf(search), DepartDateTrainJson: { fulldate: '2026-03-17', week: '明天' } })
    return openShown(TrainListPageV1)
  }
  const lastSearch = () => service.calls('GetTrainList').at(-1)!.body

  test('grows by 21, and steps through the days, of which the last one counts', async () => {
    const page = await openList()
    await page.fire('reachBottom')
    expect(page.list.shownTrains).toHaveLength(41)
    await page.fire('reachBottom')
    expect(page.list.shownTrains).toHaveLength(45)

    const arrive = service.slow('GetTrainList')
    const late = page.stepDay(1)
    await page.stepDay(-1)
    arrive()
    await late
    expect([page.week, page.list.shownTrains.length, page.list.trains[0]!.DepartTime]).toEqual(['周二', 20, expect.stringContaining('03-17')])
    await page.stepDay(-1)
    await page.stepDay(-1)
    expect([page.isDisabled, lastSearch().DepartDate]).toEqual([true, '2026-03-16'])
  })

  test('keeps unconfirmed filters for the next search, back from a train too; a chip takes its station away', async () => {
    const page = await openList({ DepartStationList: ['上海站'] })
    page.tapFilter(page.sections[0]!, page.sections[0]!.entries[4]!)
    changeSettings(routeOf({ dSzm: 'BJS', aSzm: 'HRB' }))
    await page.fire('show')
    await page.list.bottomScreens[1]!.tap()
    expect(lastSearch()).toMatchObject({ Rank: 2, TrainTypeList: [4], DepartStationCode: 'SHA', DepartStationList: ['上海站'] })
    await page.removeChip(page.chips[1]!)
    expect([lastSearch().DepartStationList, page.hasDot]).toEqual([['不限'], true])
    await page.clearFilter()
    expect([page.chips, page.hasDot]).toEqual([[], false])
  })

  test('tells a failure', async () => {
    service.answerNext('GetTrainList', refuse('查询繁忙'))
    const page = await openList()
    expect([page.list.hasFailed, page.list.noDataMsg]).toEqual([true, '查询繁忙'])
  })

  test('has the rules of the searched cities', async () => {
    changeSettings(routeOf({ dSzm: 'BJS', aSzm: 'HRB' }))
    expect(await cityPolicies(6)).toMatchObject([{ CityName: '哈尔滨', policyInfos: [{ content: expect.stringContaining('。<br>如') }] }])
    expect(await cityPolicies(1)).toBeUndefined()
  })
})

describe('"买票"', () => {
  async function buy(seatIndex: number, modeIndex?: number) {
    const page = await openShown(TrainDetailPageV1, { trainid: 'K2', departId: 'SHA', arriveId: 'BJS', departTime: '2026-03-17 05:50' })
    const seat = page.tickets.ticketList[seatIndex]!
    return () => page.book(seat, seat.TicketModes![modeIndex ?? -1])
  }

  test.each([
    ['by the agency', 0, 1, {}, '/pages/train/writeOrder/writeOrder', 1],
    ['through the finance system', 0, 1, { openFinanceSystem: 1 }, '/pages/train/writeOrder/financeOrderWrite', 1],
    ['a sold-out seat', 2, undefined, {}, '/pages/train/grabbWriteOrder/grabbWriteOrder', 1],
    ['the same on a distribution platform', 2, undefined, { RefId: '151' }, '/pages/train/writeOrder/writeOrder', 0],
    ['without the rail account', 0, 0, {}, '/pages/product2.0/train/login12306', 1],
  ])('%s', async (_, seat, mode, settings, form, checks) => {
    changeSettings(settings)
    await (await buy(seat, mode))()
    expect([address().split('?')[0], service.calls('CheckTrainStandard').length]).toEqual([form, checks])
    expect(givenTop(bookedTrain)?.legs[0].TrainId).toBe('K2')
  })

  test('works again after a lost check, and takes the signed-in account along', async () => {
    signInToRail(service.world, member)
    const tap = await buy(1, 0)
    service.failNext('CheckTrainStandard')
    await tap().catch(() => {})
    await tap()
    expect([address(), GetSettings().account12306]).toEqual(['/pages/train/writeOrder/writeOrder', 'rail_ok'])
    expect(givenTop(bookedTrain)).toMatchObject({ is12306Account: true, legs: [{ SeatName: '硬卧', TicketModel: 1 }] })
  })
})
