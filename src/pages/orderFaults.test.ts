import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs, hideToast } from '@/kit/dialogs'
import { report } from '@/kit/errors'
import { carrier } from '@/kit/http'
import { currentPage, navigateBack, navigateTo, type Opened, openPage, type Query } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { ApplyFlightOrderRefund } from '@/common/endpoints/flight/changeAndRefund'
import { HotelOrderRefundApply } from '@/common/endpoints/hotel/earlyDeparture'
import { CancelHotelOrder } from '@/common/endpoints/hotel/order'
import { ApplyTrainOrderRefund } from '@/common/endpoints/train/changeAndRefund'
import { GetPassengerListV3 } from '@/common/endpoints/travellers/passengers'
import { globalData } from '@/common/globalData'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { setCustomerNull } from '@/common/members/member'
import { chosenFlights } from '@/mixins/flight/handOver'
import { flightFormMixin } from '@/mixins/flight/v1/form/flightForm'
import { bookedTrain } from '@/mixins/train/handOver'
import { TrainGrabWriteOrderPageV1, TrainWriteOrderPageV1 } from '@/mixins/train/v1/writeOrderPage'
import { outdateTraveller } from '@/mixins/travellers/corrections'
import { chosenTravellers, passengerPage } from '@/mixins/travellers/handOver'
import { cityNamed } from '../../service/subjects/cities/cities'
import { offersOf } from '../../service/subjects/flights/offers'
import { tripsOn } from '../../service/subjects/flights/timetable'
import { quoteWithId } from '../../service/subjects/hotels/quotes'
import type { Member } from '../../service/subjects/members/members'
import { asPassenger, selfOf, staffOf } from '../../service/subjects/travellers/travellers'
import { answerRow, leaveSettings, openGiven, refuse, reloadPage, startService } from '../../service/testing'
import { HotelWriteOrderPage } from './hotel/writeOrder/HotelWriteOrderPage'
import { FlightRefundPage } from './order3.0/flight/refund/FlightRefundPage'
import { HotelCancelOrder3Page } from './order3.0/hotel/HotelCancelOrder3Page'
import { HotelEarlyDeparture3Page } from './order3.0/hotel/HotelEarlyDeparture3Page'
import { TrainRefundPage } from './order3.0/train/returnTicket/TrainRefundPage'
import { TrainOrderDetailPage } from './order3.0/train/TrainOrderDetailPage'
import { FlightWriteOrder2Page } from './product2.0/flight/writeOrder/FlightWriteOrder2Page'
import { HotelWriteOrder2Page } from './product2.0/hotel/writeOrder/HotelWriteOrder2Page'
import { TrainWriteOrderPageV2 } from './product2.0/train/writeOrder/TrainWriteOrderPageV2'
import { FlightWriteOrder3Page } from './product3.0/flight/writeOrder/FlightWriteOrder3Page'
import { HotelWriteOrder3Page } from './product3.0/hotel/writeOrder/HotelWriteOrder3Page'
import { TrainWriteOrderPageV3 } from './product3.0/train/writeOrder/TrainWriteOrderPageV3'

const now = '2026-03-16T10:00:00+08:00'
const overlay = { loading: () => {}, done: () => {} }
let service: ReturnType<typeof startService>
let member: Member
let opened: Opened<object>[]

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
  member = service.signIn('traveller')
  globalData.clockLag = 0
  opened = []
})
afterEach(() => {
  for (const page of opened.reverse()) page.close()
  vi.useRealTimers()
})

async function run(...actions: (() => unknown)[]) {
  for (const action of actions) Promise.resolve(action()).catch(report)
  await vi.advanceTimersByTimeAsync(1000)
}

const open = <Logic extends object>(logic: () => Logic, query?: Query) => begin(openPage(logic, query))

async function begin<Logic extends object>(page: Opened<Logic>) {
  opened.push(page)
  await run(() => page.fire('load'), () => page.fire('show'))
  return page
}

const goBack = () => opened.pop()!.close()

async function pick(openPicker: () => unknown, roomId?: number) {
  openPicker()
  chosenTravellers.give({ people: [self()], roomId })
  await run(navigateBack)
}

const told = () => dialogs.modals[0]?.content ?? dialogs.toast?.title
const self = () => asPassenger(selfOf(service.world, member, true))

function openRoom<Logic extends object>(logic: () => Logic) {
  const [stay, PolicyId] = [{ ArrivalDate: '2026-03-17', DepartureDate: '2026-03-19', Days: 2 }, '321002-1-plain']
  const { price } = quoteWithId(service.world, member, PolicyId, { ...stay, IsTravelBussiness: 1 })!
  const rate = { HotelId: '321002', PolicyId, SalesPrice: price, PolicyPriceInfo: { PolicyId, UnitPrice: price } }
  return begin(openGiven(bookedRoom, { ...stay, ...rate, lastGuests: [self()] }, logic))
}

function openFlight<Logic extends object>(logic: () => Logic) {
  const trip = tripsOn(service.world, cityNamed('上海'), cityNamed('北京'), '2026-03-17').find(({ flights }) => flights[0].no === 'MU5103')!
  const { policyId: PolicyId, cabin } = offersOf(service.world, trip).find(({ cabin }) => cabin.id === 'V')!
  const out = { FlightInfoKey: trip.key, FlightNo: 'MU5103', PolicyId, SeatCode: cabin.code, SeatPrice: cabin.price }
  return begin(openGiven(chosenFlights, { out }, logic))
}

function openTrain<Logic extends object>(logic: () => Logic, TrainId = 'G2', query: Query = {}) {
  const seat = { SeatName: '二等座', SeatCode: 'O', TicketModel: 3 }
  const ticket = { TrainId, DepCode: 'SHA', ArrCode: 'BJS', DepDate: '2026-03-17', ...seat }
  return begin(openGiven(bookedTrain, { legs: [ticket], heads: [] }, logic, query))
}

/** Opens a form and fills it in; gives the tap on its button. */
type Form = () => Promise<() => unknown>

const orderForms: [string, string, () => unknown, Form][] = [
  ['hotel 3', 'SubmitHotelOrder', () => {}, async () => {
    const page = await openRoom(HotelWriteOrder3Page)
    return () => page.handleSubmit(overlay)
  }],
  ['hotel 2', 'SubmitHotelOrder', () => {}, async () => {
    const page = await openRoom(HotelWriteOrder2Page)
    await pick(() => page.addPerson(page.checkRoomList[0]!), 1)
    return page.submitOrder
  }],
  ['hotel 1', 'SubmitHotelOrder', () => {}, async () => (await openRoom(() => HotelWriteOrderPage(false))).submitHotelOrder],
  ['flight 3', 'CreateFlightOrder', () => {}, async () => {
    const page = Object.assign(await openFlight(FlightWriteOrder3Page), { isAgreement: true })
    return () => page.submitOrder(overlay)
  }],
  ['flight 2', 'CreateFlightOrder', () => {}, async () => {
    const page = Object.assign(await openFlight(FlightWriteOrder2Page), { isAgreement: true })
    await pick(page.selectPassenger)
    return page.submitOrder
  }],
  ['flight 1', 'CreateFlightOrder', () => {}, async () => {
    const page = await openFlight(() => flightFormMixin({ isRoundTrip: false, isFinance: false }))
    await pick(page.selectPassenger)
    page.kit.handleAgreement(true)
    return page.submitPlaneOrder
  }],
  ['train 3', 'CreateTrainOrder', () => {}, async () => {
    const page = await openTrain(TrainWriteOrderPageV3)
    await pick(page.addPassenger)
    return () => page.submitOrder(overlay)
  }],
  ['train 2', 'CreateTrainOrder', () => {}, async () => (await openTrain(TrainWriteOrderPageV2)).submitOrder],
  ['train 1', 'CreateTrainOrder', () => {}, async () => (await openTrain(TrainWriteOrderPageV1)).submitOrder],
  ['grab 3', 'CreateTrainOrder', () => {}, async () => {
    const page = await openTrain(TrainWriteOrderPageV3, 'G8', { isGrab: 'true' })
    await pick(page.addPassenger)
    return () => page.submitOrder(overlay)
  }],
  ['grab 1', 'CreateTrainOrder', () => {}, async () => (await openTrain(TrainGrabWriteOrderPageV1, 'G8')).submitOrder],
]

const confirmed = (tap: () => unknown) => () => Promise.all([tap(), dialogs.modals[0]?.close({ confirm: true, cancel: false })])
const asOwner = () => service.signIn('owner')

const afterSales: [string, string, () => unknown, Form][] = [
  ['hotel cancellation', CancelHotelOrder.address, () => {}, async () => {
    const page = await open(HotelCancelOrder3Page, { SerialNo: 'H20260001' })
    page.chooser.radioChange(101)
    return page.handleCancel
  }],
  ['early departure', HotelOrderRefundApply.address, () => {}, async () => {
    const page = await open(HotelEarlyDeparture3Page, { OrderSerialNo: 'H20260005' })
    page.textarea = '会议提前结束'
    page.handleAfterCheckDate({ fullDate: '2026/03/19' })
    return page.handleConfirmOk
  }],
  ['flight refund', ApplyFlightOrderRefund.address, asOwner, async () => {
    const page = await open(FlightRefundPage, { OrderSerialNo: 'F20260401', PassengerId: '2' })
    await run(() => page.handleAfterReasonTypeSelect(page.content!.Reasons![1]!))
    return confirmed(page.handleSubmit)
  }],
  ['train refund', ApplyTrainOrderRefund.address, asOwner, openTrainRefund],
]

async function openTrainRefund() {
  const page = await open(TrainRefundPage, { SerialNo: 'T20260401', personId: '2' })
  page.onReasonClick()
  answerRow(page.RefundInfo!.RefundReasonInfos![0]!)
  await run(navigateBack)
  return page.handleSubmit
}

function start(choose: () => unknown, form: Form) {
  leaveSettings({ bookingMethod: 1 })
  choose()
  navigateTo('/pages/order3.0/triplist')
  return form()
}

describe.each([...orderForms, ...afterSales])('%s', (_, address, choose, form) => {
  test('slow, it is sent once however often it is tapped, and told to who has gone back', async () => {
    const tap = await start(choose, form)
    const arrive = service.slow(address)
    await run(tap, tap)
    await run(tap)
    goBack()
    await run(arrive)
    expect([service.calls(address).length, told()]).toEqual([1, expect.stringMatching(/已提交|取消成功/)])
  })

  test.each([
    ['silence', () => service.silent(address), 119_500],
    ['a gateway\'s error page', () => {
      const send = carrier.fetch
      vi.spyOn(carrier, 'fetch').mockImplementation(async (url, init) =>
        url.includes(address) ? new Response('Gateway Timeout', { status: 504 }) : send(url, init))
    }, 0],
  ])('after %s the wait ends, and it may have been done', async (_, fault, ms) => {
    const tap = await start(choose, form)
    fault()
    await run(tap)
    await vi.advanceTimersByTimeAsync(ms)
    expect([told(), !!cover.value]).toEqual([expect.stringContaining('可能已'), false])
  })

  test('a refusal is read', async () => {
    const tap = await start(choose, form)
    service.answerNext(address, refuse('暂时无法办理'))
    await run(tap)
    expect([told(), !!cover.value]).toEqual(['暂时无法办理', false])
  })
})

test.each(orderForms)('%s, opened again while its order is under way, says so once', async (_, address, choose, form) => {
  const tap = await start(choose, form)
  service.slow(address)
  await run(tap)
  goBack()
  await form()
  expect(told()).toContain('上次提交的订单可能已经生成')
  await run(() => dialogs.modals[0]!.close({ confirm: false, cancel: true }), goBack, hideToast)
  await form()
  expect(dialogs.modals).toEqual([])
})

test.each(orderForms)('%s, whose session has ended before the reply, says that the order may exist', async (_, address, choose, form) => {
  const tap = await start(choose, form)
  const arrive = service.slow(address)
  await run(tap)
  setCustomerNull()
  await run(arrive)
  service.signIn('traveller')
  await start(choose, form)
  expect(told()).toContain('上次提交的订单可能已经生成')
})

test.each(orderForms)('%s, whose order was refused with the end of the session, warns of none', async (_, address, choose, form) => {
  const tap = await start(choose, form)
  service.answerNext(address, refuse('登录已失效', '8000'))
  await run(tap)
  service.signIn('traveller')
  await start(choose, form)
  expect(dialogs.modals).toEqual([])
})

type AnyForm = () => { kit: { travellersOf(): { Name?: string }[] } }
const oneWay = () => flightFormMixin({ isRoundTrip: false, isFinance: false })
const hotelForms: AnyForm[] = [HotelWriteOrder3Page, HotelWriteOrder2Page, () => HotelWriteOrderPage(false)]
const flightForms: AnyForm[] = [FlightWriteOrder3Page, FlightWriteOrder2Page, oneWay]
const trainForms: AnyForm[] = [TrainWriteOrderPageV3, TrainWriteOrderPageV2, TrainWriteOrderPageV1]

test.each([
  ...hotelForms.map(logic => ['hotel', logic, openRoom] as const),
  ...flightForms.map(logic => ['flight', logic, openFlight] as const),
  ...trainForms.map(logic => ['train', logic, openTrain] as const),
])('whoever is chosen for a %s after a reload on the picker takes the place of the others', async (_, logic, open) => {
  leaveSettings({ bookingMethod: 1 })
  const page = await open(logic)
  await pick(() => navigateTo(passengerPage), 1)
  const names = (form: ReturnType<AnyForm>) => form.kit.travellersOf().map(({ Name }) => Name)
  expect(names(page)).toEqual([self().Name])
  navigateTo(passengerPage)
  const other = asPassenger(staffOf(service.world, member.enterprise).find(({ CustomerName }) => CustomerName === '孙悦')!)
  opened.pop()
  const again = reloadPage(page, logic, () => chosenTravellers.give({ people: [other], roomId: 1 }, currentPage()))
  opened.push(again.page)
  await run(() => again.loaded)
  expect(names(again.page)).toEqual(['孙悦'])
})

test.each(orderForms)('%s books a traveller as he was corrected meanwhile', async (name, address, choose, form) => {
  const tap = await start(choose, form)
  const him = selfOf(service.world, member, true)
  navigateTo('/pages/my/passenger/passengerList')
  Object.assign(him, { CustomerName: '陈大鸣', IdentityInfos: him.IdentityInfos.map(one => ({ ...one, IdentityNo: 'E7654321' })) })
  outdateTraveller({ PassengerId: him.Id })
  await run(navigateBack)
  await run(tap)
  const { ResidentInfos, BookPassengerList } = service.calls(address).at(-1)!.body
  if (name.startsWith('hotel')) expect(ResidentInfos).toMatchObject([{ ResidentName: '陈大鸣' }])
  else expect(BookPassengerList).toMatchObject([{ Name: '陈大鸣', IdentityNo: 'E7654321' }])
})

test.each(orderForms)('%s hears of a correction in another tab, though a call has failed', async (name, address, choose, form) => {
  const tap = await start(choose, form)
  const him = selfOf(service.world, member, true)
  Object.assign(him, { CustomerName: '陈大鸣', IdentityInfos: him.IdentityInfos.map(one => ({ ...one, IdentityNo: 'E7654321' })) })
  storage.set('savedTravellers', JSON.stringify({ [him.Id]: 1 }))
  service.failNext(GetPassengerListV3.address)
  for (const _ of ['failing', 'answering']) await run(() => opened.at(-1)!.fire('show'))
  await run(tap)
  const { ResidentInfos, BookPassengerList } = service.calls(address).at(-1)!.body
  if (name.startsWith('hotel')) expect(ResidentInfos).toMatchObject([{ ResidentName: '陈大鸣' }])
  else expect(BookPassengerList).toMatchObject([{ Name: '陈大鸣', IdentityNo: 'E7654321' }])
})

test.each(orderForms)('%s sends nobody as he was before he was corrected, and says why', async (_, address, choose, form) => {
  const tap = await start(choose, form)
  const him = selfOf(service.world, member, true)
  him.CustomerName = '陈大鸣'
  for (const _ of ['on the page', 'at the tap']) service.failNext(GetPassengerListV3.address)
  outdateTraveller({ PassengerId: him.Id })
  await run(tap)
  expect([service.calls(address), told()]).toEqual([[], expect.stringContaining('网络异常')])
  await run(tap)
  await run(() => dialogs.modals[0]?.close({ confirm: true, cancel: false }))
  const sent = JSON.stringify(service.sent(address))
  expect([sent.includes('陈大鸣'), sent.includes('_asOf')]).toEqual([true, false])
})

test('who leaves while his refund\'s sum is read again returns no ticket', async () => {
  const tap = await start(asOwner, openTrainRefund)
  const arrive = service.slow('TrainTicket/GetTrainRefundInfo')
  await run(tap)
  goBack()
  await run(arrive)
  expect(service.calls(ApplyTrainOrderRefund.address)).toEqual([])
})

test('the order\'s page shows a refund that went through after the way back', async () => {
  asOwner()
  const order = await open(TrainOrderDetailPage, { orderNo: 'T20260401' })
  const total = order.resData!.TotalPrice
  const tap = await openTrainRefund()
  const arrive = service.slow(ApplyTrainOrderRefund.address)
  await run(tap)
  await run(goBack, arrive)
  expect(order.resData!.TotalPrice).not.toBe(total)
})
