import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, navigateTo, openPage, type Query } from '@/kit/page'
import { changeSettings } from '@/common/settings'
import { bookedTrain, type BookedTrain, outdatedList } from '@/mixins/train/handOver'
import { routeOf } from '@/mixins/search/trainRoute'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../service/subjects/orders/record'
import { seatCodes } from '../../../../service/subjects/trains/trains'
import { enterPage, givenTop, openGiven, reloadPage, startService, leaveSettings } from '../../../../service/testing'
import { TrainDetailPageV2 } from './detail/TrainDetailPageV2'
import { TrainTransferDetailPageV2 } from './detail/TrainTransferDetailPageV2'
import { TrainList2Page } from './list/TrainList2Page'
import { TrainWriteOrderPageV2 } from './writeOrder/TrainWriteOrderPageV2'

const now = '2026-03-16T10:00:00+08:00'
let service: ReturnType<typeof startService>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
  service.signIn('traveller')
  leaveSettings({
    bookingMethod: 1,
    trainTransferOpen: true,
    ...routeOf({ dSzm: 'SHA', aSzm: 'BJS' }),
    DepartDateTrainJson: { fulldate: '2026-03-17', week: '明天' },
  })
})
afterEach(() => void vi.useRealTimers())

async function settled(action?: unknown) {
  await vi.advanceTimersByTimeAsync(1000)
  return action
}
async function open<Logic extends object>(logic: () => Logic, query: Query = {}) {
  const page = openPage(logic, query)
  await settled([page.fire('load'), page.fire('show')])
  return page
}
const address = () => addressOf(currentPage()!)
const sent = (name: string) => service.calls(name).map(({ body }) => body)

describe('the list', () => {
  test('sorts, filters and grows by ten', async () => {
    changeSettings({ TrainTypeIndex: true })
    const page = await open(TrainList2Page, { orderNo: 'T1', showTrainTabs: 'false' })
    await page.fire('reachBottom')
    expect([page.showTrainTabs, page.filterCount, page.direct.shownTrains.length]).toEqual([false, 2, 20])
    for (const chip of [3, 0]) await settled(page.quickFilters[chip]!.toggle())
    await settled(page.direct.bottomScreens[0]!.tap())
    expect(sent('GetTrainList').at(-1)).toMatchObject({ Rank: 1, TrainTypeList: [], TrainDepartTimeList: [2], RepairOrderSerialNo: 'T1' })
    expect(page.direct.bottomScreens.map(({ label }) => label)).toEqual(['出发 晚 → 早', '到达'])
  })

  test('searches a day that was tapped meanwhile, whose reply counts', async () => {
    const arrive = service.slow('GetTrainList')
    const page = await open(TrainList2Page)
    page.checkHeaderDate(page.dateList[3]!)
    await settled()
    await settled(arrive())
    expect(page.direct.trains[0]!.DepartTime).toContain('03-19')
  })

  test('leaves a transfer, which any mode takes to the older form', async () => {
    service.withoutGaps()
    const list = await open(TrainList2Page)
    await settled(list.handleTabClick(1))
    list.toTransferDetail(list.transfer.trainList.find(({ Segments }) => Segments.every(({ HaveTicket }) => HaveTicket))!)
    const page = enterPage(TrainTransferDetailPageV2)
    await settled([page.fire('load'), page.fire('show')])
    void page.handleReserve({ ...page.ticketModeList[0]!, Type: 2 })
    await settled()
    await settled(dialogs.modals[0]!.close({ confirm: true, cancel: false }))
    expect([address(), givenTop(bookedTrain)?.legs.length]).toEqual(['/pages/product2.0/train/writeOrder/writeOrder?ispoint=0', 2])
  })
})

test('the detail page books the seats of the day chosen last', async () => {
  const heard = vi.fn()
  const list = openPage(() => ({ hear: outdatedList.onGiven(heard) }))
  const page = await open(TrainDetailPageV2, { trainid: 'G2', departId: 'SHA', arriveId: 'BJS', departTime: '2026-03-17 07:00' })
  const choose = (fullDate: string) => settled([page.checkDateEvent({ fullDate, monthDay: '', weekView: '' })])
  const arrive = service.slow('GetTrainDetail')
  await choose('2026/03/18')
  await choose('2026/03/19')
  await settled(arrive())
  await list.fire('show')
  expect([page.traindetailData?.DepartTimeMD, page.unfolded, heard.mock.calls]).toEqual(['03月19日', ['O'], [['day']]])
  page.toggleSeat(page.tickets.ticketList[0]!)
  page.toggleSeat(page.tickets.ticketList[1]!)
  await choose('2026/03/20')
  await choose('2026/03/19')
  const { page: again, loaded } = reloadPage(page, TrainDetailPageV2)
  await settled(loaded)
  expect([again.traindetailData?.DepartTimeMD, again.unfolded]).toEqual(['03月19日', ['M']])
  const [seat] = again.tickets.ticketList
  await again.verification(seat!, seat!.TicketModes![1]!)
  expect(givenTop(bookedTrain)?.legs[0]).toMatchObject({ DepDate: '2026/03/19', TicketModel: 3 })
  expect(address()).toBe('/pages/product3.0/train/writeOrder/writeOrder?ispoint=0&isInternational=0&bookType=0')
})

describe('the form', () => {
  const ticket = (TrainId: string, SeatName: string, DepCode: string, ArrCode: string) =>
    ({ TrainId, SeatName, SeatCode: seatCodes[SeatName], DepCode, ArrCode, DepDate: '2026-03-17', TicketModel: 3 })

  async function openForm(SeatName = '二等座', is12306Account = false) {
    const legs: BookedTrain['legs'] = [ticket('G2', SeatName, 'SHA', 'NKG'), ticket('G6', SeatName, 'NKG', 'BJS')]
    navigateTo('/pages/product2.0/train/detail/detailTransfer')
    const page = openGiven(bookedTrain, { legs, heads: [], is12306Account }, TrainWriteOrderPageV2)
    await settled([page.fire('load'), page.fire('show')])
    return page
  }

  test('charges each leg, tells which part is personal, and sends one standing-ticket flag', async () => {
    const page = await openForm()
    for (const index of [0, 1]) page.changeInsuranceChecked(index)
    page.checkGift()
    page.isAcceptNoseat = false
    const { total, insuranceInfo, pack } = page.periceDetailData
    expect([insuranceInfo?.total, insuranceInfo?.items?.[3]?.name, pack?.typeName]).toEqual([100, '列车延误险(第2程)(个人支付)', '礼包费用'])
    const own = page.kit.amountOfPersonal
    await settled(page.submitOrder())
    const [body] = sent('CreateTrainTransferOrder')
    expect(JSON.stringify(body).match(/"IsAcceptNoSeat":\w+/g)).toEqual(['"IsAcceptNoSeat":false'])
    const order = orderWithNo(service.world, currentPage()!.query.serialNo!)!
    expect([totalOf(order), order.selfPaid]).toEqual([total, own])
    expect(own).toBe(60)
  })

  test('takes the traveller of the last order on a private trip too', async () => {
    leaveSettings({ bookingMethod: 0 })
    const page = await openForm()
    await settled(page.submitOrder())
    expect(sent('CreateTrainTransferOrder')).toMatchObject([{ IsTravelBussiness: 0 }])
  })

  test('checks the travellers of the last order, and again after a removal', async () => {
    const page = await openForm('一等座')
    expect([page.kit.isOver, page.kit.canChoosePayer, sent('VerifyReservationPermissions').length]).toEqual([true, false, 1])
    await settled(page.submitOrder())
    expect(dialogs.toast?.title).toBe('请输入超规原因')
    await settled(page.delPassenger(page.passengerList[0]!))
    expect([page.kit.isOver, page.kit.needTravelForm, page.kit.totalPrice]).toEqual([false, 0, 0])
  })

  test('keeps the seats over a look at the picker, and drops the travellers with the account', async () => {
    const page = await openForm('二等座', true)
    page.seats.seatClick(page.seats.showSeatList[0]![0]![1]!)
    page.addPassenger()
    navigateBack()
    expect(page.seats.chosenCount).toBe(1)
    changeSettings({ account12306: 'other' })
    await settled(page.fire('show'))
    expect([page.passengerList, page.account12306, page.is12306Account]).toEqual([[], 'other', true])
    // The railway leaves its orders to the agency from now on.
    changeSettings({ IsChangeRebuy: 1 })
    await settled(page.fire('show'))
    expect(page.is12306Account).toBe(false)
  })

  test('asks for a finance system\'s reason, since a refusal would cost the form', async () => {
    service.signIn('projectStaff')
    leaveSettings({ bookingMethod: 1, openFinanceSystem: 1 })
    const page = await openForm()
    await settled(page.submitOrder())
    expect([dialogs.toast?.title, sent('CreateTrainTransferOrder')]).toEqual(['请选择消费事由', []])
  })

  test('can be sent again after an order without a reply', async () => {
    const page = await openForm()
    service.failNext('CreateTrainTransferOrder')
    await settled(page.submitOrder())
    expect([dialogs.modals[0]?.content, page.kit.isClickCreateOrder]).toEqual([expect.stringContaining('订单可能已经生成'), false])
  })
})
