import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { currentPage, openPage, pages } from '@/kit/page'
import type { LegParams } from '@/common/endpoints/flight/cabins'
import { changeSettings, GetSettings } from '@/common/settings'
import { enterPage, givenTop, okFields, openGiven, startService, leaveSettings } from '../../../../service/testing'
import { type ChosenFlights, chosenFlights } from '@/mixins/flight/handOver'
import { FlightDetail2Page } from './detail/FlightDetail2Page'
import { FlightCityAirport2Page } from './index/FlightCityAirport2Page'
import { FlightIndex2Page } from './index/FlightIndex2Page'
import { FlightList2Page } from './list/FlightList2Page'

let service: ReturnType<typeof startService>
const place = (cityId: number, cityName: string, airCode: string) =>
  ({ cityId, cityName, airName: cityName, airCode, international: false })
const [listCall, checkCall] = ['Flight/GetFlightListV2', 'Flight/ValidateFlightOrder']
const form = 'pages/product2.0/flight/writeOrder/writeOrder'
const sent = (address: string) => service.calls(address).at(-1)!.body
const top = () => [currentPage()!.route, currentPage()!.query]

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService()
  service.signIn('traveller')
  changeSettings({
    depAddressData: place(321, '上海', 'SHA'),
    arrAddressData: place(53, '北京', 'BJS'),
    DepartDateFlightJson: { fulldate: '2026-05-12' },
    backDepartDateFlightJson: { fulldate: '2026-05-13' },
  })
})
afterEach(() => void vi.useRealTimers())

async function open<Logic extends object>(logic: () => Logic, query = {}) {
  const page = openPage(logic, query)
  await page.fire('load')
  return page
}

/** `out`: what has been chosen for the way out. */
async function openFlight(no: string, query = {}, out: ChosenFlights = {}) {
  const list = openGiven(chosenFlights, out, () => FlightList2Page(), query)
  await list.fire('load')
  list.jumpDetail(list.flightList1.find(({ FlightNo }) => !no || FlightNo === no)!)
  const detail = enterPage(FlightDetail2Page)
  await detail.fire('load')
  const seat = (id: string) => detail.tabs.flatMap(({ list }) => list).find(({ PolicyId }) => `${PolicyId}`.endsWith(`:${id}`))!
  return { list, detail, seat, book: (id: string) => detail.yuding(seat(id)) }
}

test('a place from the picker reaches the form, whose search opens the newest list', async () => {
  const home = await open(FlightIndex2Page, { ispoint: '1' })
  const picker = openPage(FlightCityAirport2Page, { type: '2' })
  picker.selectCity({ Id: 415, Name: '成都', SZM: 'CTU', IsAirport: false })
  leaveSettings({ bookingMethod: 0 })
  await home.fire('show')
  expect([home.arrAddress, GetSettings().arrAddressData]).toEqual(['成都', place(415, '成都', 'CTU')])
  home.changeTab(1)
  await home.goToList()
  expect(top()).toEqual(['pages/product3.0/flight/list', { lineType: '1', ispoint: '1' }])
})

describe('the list', () => {
  test('gives every flight a row, and names the order that is in force', async () => {
    const list = await open(FlightList2Page)
    expect([currentPage()!.title, list.flightList1.length, list.flightList1.at(-1)!.ArriveDateStr]).toEqual(['上海 ⇀ 北京', 25, '05:13'])
    for (const [button, Rank, ...labels] of [[1, 3, '时间', '价格 低 → 高'], [1, 2, '时间', '价格 高 → 低'], [0, 0, '时间 早 → 晚', '价格']] as const) {
      await list.bottomScreens[button]!.tap()
      expect([sent(listCall).Rank, ...list.bottomScreens.map(({ label }) => label)]).toEqual([Rank, ...labels])
    }
  })

  test('the view of big planes can be left when a reply has none', async () => {
    const list = await open(FlightList2Page)
    list.setBigModelList()
    await list.confirmFilter([{ Type: 1, Id: 'HU', Name: '' }, { Type: 4, Id: 2, Name: '' }])
    expect([list.flightList1.length, list.quickFilters.filter(({ isOn }) => isOn).map(({ name }) => name)]).toEqual([0, ['上午飞', '大机型']])
  })

  test('a choice that leaves no flight can still be changed', async () => {
    const list = await open(FlightList2Page)
    service.answerNext(listCall, okFields({ FlightResponse: { DepartCityName: '上海', ArriveCityName: '北京' } }))
    await list.confirmFilter([{ Type: 1, Id: 'CZ', Name: '' }])
    expect(list).toMatchObject({ flightList1: [], hasFilter: true, isShowFooter: true, chosen: [{ Id: 'CZ' }] })
  })

  test('a day tapped during a search is searched, and its lost reply is told', async () => {
    const list = await open(FlightList2Page)
    const arrive = service.slow(listCall)
    const earlier = list.getFlightlist()
    await vi.waitFor(() => expect(service.calls(listCall)).toHaveLength(2))
    service.failNext(listCall)
    list.checkHeaderDate(list.dateList[4]!)
    await vi.waitFor(() => expect(list.isLoaded).toBe(true))
    arrive()
    await earlier
    expect(list).toMatchObject({ flightList1: [], noDataMsg: '网络异常，请检查网络', isShowFooter: true })
  })
})

describe('a cabin', () => {
  test('goes to the form, after a check that had no reply', async () => {
    const { book, seat } = await openFlight('MU5103', { ispoint: '1' })
    service.failNext(checkCall)
    await book('V')
    await book('V')
    const { PolicyId, SeatCode, SeatName, SeatNameNew, SalePrice: SeatPrice } = seat('V')
    const { FlightInfoKey } = sent(checkCall).DepartParams as LegParams
    expect(givenTop(chosenFlights)!.out)
      .toEqual({ FlightInfoKey, FlightNo: 'MU5103', PolicyId, SeatCode, SeatName, SeatNameNew, SeatPrice, lineType: 0 })
    expect(top()).toEqual([form, { lineType: '0', ispoint: '1' }])
  })

  test.each(['V', 'C'])('in class %s is checked under a covered page, so that no tap on another one is lost', async (id) => {
    const { book } = await openFlight('MU5101')
    const arrive = service.slow(checkCall)
    const isBooked = book(id)
    expect(cover.value?.text).toBe('验舱验价中...')
    arrive()
    await isBooked
    expect(cover.value).toBeUndefined()
  })

  test('that has not passed opens nothing; one over the standard is paid in money', async () => {
    const { book } = await openFlight('MU5103', { ispoint: '1' })
    service.answerNext(checkCall, okFields({ IsOver: '0', DepartValidate: 0 }))
    await book('V')
    expect(currentPage()!.route).toBe('pages/product2.0/flight/detail/detail')
    await book('Y')
    const { route, query } = currentPage()!
    expect([route, query.ispoint, givenTop(chosenFlights)!.out!.lineType]).toEqual([form, undefined, undefined])
  })

  test('that is recommended takes the place of the first choice, through the way back', async () => {
    const out = await openFlight('MU5101', { lineType: '1' })
    await out.book('Y')
    await out.detail.bookRecommended()
    expect([sent(checkCall).IsValidateTravelStandard, out.detail.isRecommending]).toEqual([false, false])
    const taken = givenTop(chosenFlights)
    const back = await openFlight('', pages.pop()!.query, taken)
    await back.book('V')
    expect([back.list.goInfo?.FlightNo, currentPage()!.query.lineType]).toEqual(['HU7604', '2'])
    expect(sent(checkCall)).toMatchObject({ DepartParams: { FlightNo: 'HU7604' } })
    expect(givenTop(chosenFlights)).toMatchObject({
      out: { FlightNo: 'HU7604', PolicyId: out.detail.recommendation!.seat.PolicyId },
      back: { SeatPrice: back.seat('V').SalePrice, lineType: 2 },
    })
  })

  test('that is forbidden cannot be continued with', async () => {
    const { detail, book } = await openFlight('CZ8882')
    await book('Y')
    detail.ContinueOld()
    expect([dialogs.modals[0]?.content, currentPage()!.route]).toEqual(['该舱位超出差旅标准，贵公司不允许预订', 'pages/product2.0/flight/detail/detail'])
  })

  test('stays grey until a reload, which also leaves a tab that is gone', async () => {
    const { detail, book, seat } = await openFlight('CA1502')
    await book('N')
    await book('N')
    expect(service.calls(checkCall)).toHaveLength(1)
    detail.changeListType(1)
    service.answerNext('Flight/GetFlightSeatList', okFields({ SeatItems: [{ ...seat('N'), disabled: undefined }] }))
    emitEvent('cabinGone')
    await detail.fire('show')
    expect([detail.seatListType, detail.tabs.length, seat('N').disabled]).toEqual([0, 1, undefined])
  })
})
