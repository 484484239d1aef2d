import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, navigateTo, openPage, pages, type Query } from '@/kit/page'
import type { TransferRoute } from '@/common/endpoints/train/search'
import { changeSettings } from '@/common/settings'
import { routeParams, stationPlace } from '@/mixins/search/trainRoute'
import {
  bookedTrain, openedTrain, openedTransfer, outdatedList, rebookedTrain, trainChange, trainOrderForm,
} from '@/mixins/train/handOver'
import { ticketListMixin } from '@/mixins/train/ticketList'
import { okFields } from '../../../../../service/machinery/answer'
import { findTrain, ticketsOf } from '../../../../../service/subjects/trains/tickets'
import { givenTop, openGiven, refuse, reloadPage, startService } from '../../../../../service/testing'
import { TrainDetailIndexPage, TrainDetailPageV3 } from './TrainDetailPage'
import { TrainTransferDetailPageV3 } from './TrainTransferDetailPage'

let service: ReturnType<typeof startService>

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-16T10:00:00') })
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
})
afterEach(() => void vi.useRealTimers())

const trip = { departId: 'SHA', arriveId: 'BJS', departTime: '2026-03-17 07:00' }
async function open(trainid: string, query: Query = {}, logic = TrainDetailIndexPage) {
  const page = openPage(logic, { trainid, ...trip, ...query })
  await Promise.all([page.fire('load'), page.fire('show')])
  return page
}
const address = () => addressOf(currentPage()!)
/** The railway has ids of its own. */
const idOf = (no: string) => expect.stringMatching(new RegExp(`.${no}`))

test('a mode hands its seat to an empty order form', async () => {
  const { tickets, navbarTitle } = await open('G2', { orderNo: 'T1' })
  expect(navbarTitle).toBe('上海-北京')
  tickets.chooseSeat(1)
  await tickets.buy(tickets.TicketModes[1]!)
  expect(address()).toBe(trainOrderForm)
  expect(givenTop(bookedTrain)).toMatchObject({
    legs: [{ TrainId: 'G2', DepCode: 'SHA', DepDate: '2026-03-17 07:00', SeatCode: 'M', TicketModel: 3, RepairOrderSerialNo: 'T1' }],
    heads: [{ seatName: '一等座', price: 922, DepartTimeWeek: '明天' }],
    is12306Account: false,
    IsChangeRebuy: false,
  })
})

test.each([
  ['an address', false],
  ['the list', true],
])('back from an order form, the page from %s shows the day booked there, of its own train; also after a reload', async (_, isListed) => {
  const departTime = '2026-04-05 07:00'
  const listed = findTrain(service.world, { TrainId: 'G2', DepCode: 'SHA', ArrCode: 'BJS', DepDate: departTime })!
  const query = { ...trip, trainid: listed.TrainId, departTime, IsToBeSold: 'true' }
  const page = openGiven(openedTrain, isListed ? { ...listed, IsCommonlyUsed: false } : undefined, TrainDetailIndexPage, query)
  await Promise.all([page.fire('load'), page.fire('show')])
  const below = pages.length
  for (const [TrainId, DepartDate] of [['G2', '2026-03-19'], ['G8', '2026-03-20']] as const) {
    navigateTo(trainOrderForm)
    const train = () => ({ TrainId, DepartStationCode: 'SHA', ArriveStationCode: 'BJS', DepartDate })
    const tickets = openPage(() => ticketListMixin({ source: 'writeOrder', train }))
    await tickets.fetchData()
    await tickets.buy(tickets.TicketModes[1]!)
    navigateBack(pages.length - below)
    await vi.waitFor(() => expect([page.trainDetailData.DepartTimeMD, page.navbarTitle]).toEqual(['03月19日', '上海-北京']))
  }
  expect(page.tickets.isReserve).toBe(false)
  const again = reloadPage(page, TrainDetailIndexPage)
  await again.loaded
  expect(again.page.trainDetailData.DepartTimeMD).toBe('03月19日')
})

test('whoever comes by a link finds further trains on its route, not on that of his last search', async () => {
  changeSettings({ tapDepat: stationPlace('杭州东', 'HGH'), tapArrive: stationPlace('上海虹桥', 'SHA') })
  await open('G2')
  const stations = { DepartStationList: ['上海虹桥'], ArriveStationList: ['北京南'] }
  expect(routeParams()).toEqual({ DepartStationCode: 'SHA', ArriveStationCode: 'BJS', ...stations })
})

test('an order form stays when the tickets of another day are refused', async () => {
  const tickets = openPage(() => ticketListMixin({ source: 'writeOrder', train: () => ({}) }))
  service.answerNext('GetTrainDetail', refuse('系统繁忙'))
  await tickets.fetchData()
  expect([tickets.failure, dialogs.modals]).toEqual(['系统繁忙', []])
})

test.each([TrainDetailIndexPage, TrainDetailPageV3])('a sold-out seat is grabbed unless the company forbids it: %o', async (logic) => {
  const { tickets } = await open('G8', {}, logic)
  expect(tickets.ticketGrabList.map(({ ProductId }) => ProductId)).toEqual([15794, 15793, 15792, 15791, 15789])
  await tickets.buy(tickets.TicketModes[0]!)
  tickets.chooseSeat(2)
  void tickets.grab(tickets.ticketGrabList[0]!)
  expect([dialogs.modals[0]?.content, currentPage()!.route]).toEqual(['根据公司政策，商务座不可抢票。', 'pages/test'])

  tickets.chooseSeat(0)
  await tickets.grab(tickets.ticketGrabList[1]!)
  expect(address()).toBe(`${trainOrderForm}?isGrab=true&isReserve=false&ProductId=15793`)
  expect(givenTop(bookedTrain)).toMatchObject({ is12306Account: true, legs: [{ SeatName: '二等座', TicketModel: 1 }] })
  expect(givenTop(bookedTrain)?.seats?.length).toBe(tickets.ticketList.length)
})

test.each([
  [TrainDetailIndexPage, [1], { pageType: 3 }],
  [TrainDetailPageV3, [1, 3, 2], {}],
])('%o has its own modes of a change and request', async (logic, types, fields) => {
  const { tickets } = await open('G2', { departTime: '2026-04-05 07:00', isChangeTicket: 'true' }, logic)
  expect([tickets.isReserve, tickets.TicketModes.map(({ Type }) => Type), tickets.SaleDateTime]).toEqual([true, types, '03月22日 08:00'])
  const { pageType, PageType } = service.calls('GetTrainDetail')[0]!.body
  expect({ pageType, PageType }).toEqual(fields)
})

test('a change is checked once and carries the approval flags; a refusal stays', async () => {
  const query = { ...trip, trainid: 'G2', isChangeTicket: 'true' }
  const { tickets } = openGiven(trainChange, { OrderSerialNo: 'T1' }, TrainDetailIndexPage, query)
  await tickets.fetchData()
  service.answerNext('CheckTrainStandard', refuse('不符合差旅标准'))
  await expect(tickets.buy(tickets.TicketModes[0]!)).rejects.toMatchObject({ Msg: '不符合差旅标准' })
  await Promise.all([tickets.buy(tickets.TicketModes[0]!), tickets.buy(tickets.TicketModes[0]!)])
  expect([address(), service.calls('CheckTrainStandard').length]).toEqual(['/pages/order3.0/train/modifyInfo/index', 2])
  const newTicket = { SeatCode: 'O', TrainId: idOf('G2'), IsUseZorvelApproval: expect.any(Boolean) }
  expect(givenTop(trainChange)).toMatchObject({ OrderSerialNo: 'T1', newTicket })
})

test('a class is kept by what it is: over a reload, and on a day whose list differs', async () => {
  const page = await open('K2')
  page.tickets.chooseSeat(1)
  const again = reloadPage(page, TrainDetailIndexPage)
  await again.loaded
  const { tickets } = again.page
  expect(tickets.seat?.SeatName).toBe('硬卧')
  const offer = (...names: string[]) => {
    const train = findTrain(service.world, { TrainId: 'K2', DepCode: 'SHA', ArrCode: 'BJS', DepDate: '2026-03-17' })!
    const TicketList = ticketsOf(service.world, train)
    const offered = TicketList.filter(({ SeatName }) => names.includes(SeatName))
    service.answerNext('GetTrainDetail', okFields({ TrainDetailInfo: { TicketList: offered } }))
    return tickets.fetchData()
  }
  await offer('硬卧', '软卧')
  expect([tickets.seat?.SeatName, tickets.lostSeat]).toEqual(['硬卧', ''])
  await offer('硬座', '软卧')
  expect([tickets.seat, tickets.TicketModes, tickets.lostSeat]).toEqual([undefined, [], '暂无硬卧，请重新选择座席'])
  tickets.chooseSeat(0)
  expect([tickets.seat?.SeatName, tickets.lostSeat]).toEqual(['硬座', ''])
})

test('follows the choice made on the order form, but takes no other class for the chosen one', async () => {
  const page = await open('K2')
  page.tickets.chooseSeat(3)
  const train = () => ({ TrainId: 'K2', DepartStationCode: 'SHA', ArriveStationCode: 'BJS', DepartDate: '2026-03-18' })
  const popup = openPage(() => ticketListMixin({ source: 'writeOrder', train }))
  await popup.fetchData()
  expect(service.calls('GetTrainDetail')[1]!.body.PageType).toBe(1)
  rebookedTrain.give({ ...train(), TrainId: 'G2' })
  navigateBack()
  await page.fire('show')
  expect([page.tickets.lostSeat, page.trainDetailData.DepartTimeMD]).toEqual(['暂无无座，请重新选择座席', '03月18日'])
})

test('says of a train that it is often used now', async () => {
  const page = await open('G4')
  await page.handleAddFrequentlyUsed()
  expect(page.train.IsCommonlyUsed).toBe(1)
})

test('without a reply the tickets can be asked for again; a refusal is a dialog', async () => {
  service.failNext('GetTrainDetail')
  const { tickets } = await open('G2')
  expect([tickets.failure, dialogs.modals]).toEqual(['网络异常，请检查网络', []])
  service.answerNext('GetTrainDetail', refuse('已停运'))
  void tickets.fetchData()
  await expect.poll(() => dialogs.modals[0]).toMatchObject({ content: '已停运', confirmText: '确定' })
})

function openTransfer(...trains: string[]) {
  const cities = ['SHA', 'NKG', 'BJS']
  const Segments = trains.map((TrainId, leg) =>
    findTrain(service.world, { TrainId, DepCode: cities[leg], ArrCode: cities[leg + 1], DepDate: '2026-03-17' }))
  const page = openGiven(openedTransfer, { Segments } as TransferRoute, TrainTransferDetailPageV3)
  return { page, loaded: page.fire('load') }
}

test('a transfer adds up a seat of each leg, warns, and hands both on', async () => {
  service.withoutGaps()
  const { page, loaded } = openTransfer('G2', 'G6')
  await loaded
  page.chooseTicket(1, page.travelList[1]!.TicketList![1])
  expect(page.ticketModeList.map(({ totalPrice, points }) => [totalPrice, points])).toEqual([[827, 40], [847, 60], [867, 0]])
  expect(page.ticketModeList[0]!.showDesc[1]).toEqual({ text: '￥827', isPrice: true })

  const { page: reloaded, loaded: isBack } = reloadPage(page, TrainTransferDetailPageV3)
  await isBack
  expect(reloaded.chosen.map(seat => seat?.SeatName)).toEqual(['二等座', '一等座'])
  const modeOf = () => reloaded.ticketModeList[0]!
  const TrainSegmentList = reloaded.travelList.map(leg => ({ ...leg, TicketList: leg.TicketList!.slice(0, 1) }))
  service.answerNext('SearchTransferTrainTicket', okFields({ TrainSegmentList }))
  await reloaded.getTransferDetail()
  await reloaded.handleReserve(modeOf())
  expect([dialogs.toast?.title, dialogs.modals]).toEqual(['第2程暂无一等座，请重新选择座席', []])
  await reloaded.getTransferDetail()

  const reserved = Promise.all([page.handleReserve(page.ticketModeList[0]!), page.handleReserve(page.ticketModeList[0]!)])
  expect(dialogs.modals.map(({ title }) => title)).toEqual(['换乘提示'])
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await reserved
  expect(address()).toBe(`${trainOrderForm}?ispoint=0`)
  expect(givenTop(bookedTrain)).toMatchObject({
    legs: [{ TrainId: idOf('G2'), SeatCode: 'O' }, { TrainId: idOf('G6'), SeatCode: 'M', DepCode: 'NKG', TicketModel: 1 }],
    heads: [{ TrainNo: 'G2', price: 157 }, { TrainNo: 'G6', seatName: '一等座' }],
  })
})

test('a transfer whose first class is sold out, and has no way of buying, can be bought at the fares of both legs', async () => {
  service.withoutGaps()
  const { page, loaded } = openTransfer('G2', 'G6')
  await loaded
  const [first, second] = page.travelList
  const soldOut = { ...first!.TicketList![2]!, TicketCount: 0, IsGrabed: true, TicketModes: undefined }
  const agencyOnly = second!.TicketList!.map(seat => ({ ...seat, TicketModes: seat.TicketModes!.slice(1, 2) }))
  const legs = [{ ...first, TicketList: [soldOut, ...first!.TicketList!] }, { ...second, TicketList: agencyOnly }]
  service.answerNext('SearchTransferTrainTicket', okFields({ TrainSegmentList: legs }))
  await page.getTransferDetail()
  const fares = page.chosen[0]!.Price + page.chosen[1]!.Price
  expect(page.ticketModeList.map(({ Type, totalPrice }) => [Type, totalPrice - fares])).toEqual([[1, 0], [3, 20], [2, 20]])
})

test('a transfer with a sold-out leg cannot be booked', async () => {
  const { page, loaded } = openTransfer('G6', 'G8')
  await loaded
  await page.handleReserve(page.ticketModeList[0]!)
  expect([dialogs.toast?.title, dialogs.modals]).toEqual(['第2行程所有座位已售罄', []])
})

test.each([[[]], [['G2', 'G6']]])('the transfer %j, missing or refused, leads back to a fresh list', async (trains) => {
  service.answerNext('SearchTransferTrainTicket', refuse('已售罄'))
  const heard = vi.fn()
  const list = openPage(() => ({ hear: outdatedList.onGiven(heard) }))
  const { loaded } = openTransfer(...trains)
  await expect.poll(() => dialogs.modals[0]?.confirmText).toBe('重新选择')
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await loaded
  await list.fire('show')
  expect(heard).toHaveBeenCalledWith('transfers')
})
