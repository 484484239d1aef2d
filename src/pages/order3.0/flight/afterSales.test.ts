import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, openPage, pages, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { setClock } from '@/common/clock'
import * as calls from '@/common/endpoints/flight/changeAndRefund'
import { globalData } from '@/common/globalData'
import { changeSettings, GetSettings } from '@/common/settings'
import { changeApplicationMixin } from '@/mixins/change/application'
import { wantedChange } from '@/mixins/change/flight'
import { reasonPageMixin } from '@/mixins/change/reason'
import { decide } from '../../../../service/subjects/orders/approvals'
import { applyChange } from '../../../../service/subjects/orders/changes'
import { memberNamed, orderWithNo } from '../../../../service/subjects/orders/orders'
import { statusOf } from '../../../../service/subjects/orders/products'
import { totalOf } from '../../../../service/subjects/orders/record'
import { answerRow, enterPage, givenTop, leaveSettings, okFields, openGiven, refuse, startService } from '../../../../service/testing'
import { correctionOf, type EditedPassenger, FlightModifyNamePage } from './rebook/FlightModifyNamePage'
import { FlightRebookApplyPage } from './rebook/FlightRebookApplyPage'
import { FlightRebookDatePage } from './rebook/FlightRebookDatePage'
import { FlightRebookListPage } from './rebook/modifyList/FlightRebookListPage'
import { FlightRefundPage } from './refund/FlightRefundPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('owner')
  globalData.clockLag = service.world.clock.now().valueOf() - Date.now()
})

const address = () => addressOf(currentPage()!)
const sent = ({ address }: { address: string }) => service.calls(address).map(({ body }) => body)
const orderOf = (no: string) => orderWithNo(service.world, no, 'flight')!

async function open<Page extends object>(logic: () => Page, query?: Query) {
  const page = openPage(logic, query)
  await page.fire('load')
  return page
}

/** The page that the one below has just opened. */
async function enter<Page extends object>(logic: () => Page) {
  const page = enterPage(logic)
  await page.fire('load')
  return page
}

async function reply(confirm = true) {
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm, cancel: !confirm })
  await new Promise(resolve => setTimeout(resolve))
  return modal.content
}

/** The first passenger of three changes, of his own accord. */
async function openList(OrderSerialNo = 'F20260401') {
  const reasonType = { Code: '1', Description: '自愿' }
  const ChangeReason = { ReasonId: 142, Reason: '其他原因', textarea: '客户改期' }
  changeSettings({ changeFlightDate: { fulldate: '2026/03/20', week: '周五' } })
  const list = openGiven(wantedChange, { OrderSerialNo, PassengerList: [1], reasonType, ChangeReason }, () => FlightRebookListPage())
  await list.fire('load')
  await vi.waitUntil(() => !list.loading)
  async function cabin(no: string, code: string) {
    await list.showSeats(list.flightList.find(({ FlightNo }) => FlightNo === no)!)
    return list.opened!.cabins.find(({ SeatCode }) => SeatCode === code)!
  }
  return { list, cabin }
}

async function openApplication(flightNo: string, code: string) {
  const { list, cabin } = await openList()
  await list.handleRebook(await cabin(flightNo, code))
  return enter(FlightRebookApplyPage)
}

test.each([
  [[['甲', '']], '请填写修改信息'],
  [[['丙', '9'], ['丁', '']], '一次只能修改一个乘客'],
  [[['丙', '9']], '姓名和身份证只能修改一项'],
  [[['甲', '9'], ['', '']], { PassengerId: 0, Name: '甲', IdentityNo: '9' }],
])('the correction %j', (typed, outcome) => {
  expect(correctionOf(typed.map(([modifyName = '', modifyNumber = ''], PassengerId) =>
    ({ PassengerId, Name: '甲', IdentityNo: '1', IsOperationable: true, modifyName, modifyNumber })))).toEqual(outcome)
})

test('what was corrected since is not taken back with the next correction', async () => {
  const page = await open(FlightModifyNamePage, { OrderSerialNo: 'F20260401' })
  async function correct(typed: Partial<EditedPassenger>) {
    Object.assign(page.passengers[0]!, { modifyName: '', modifyNumber: '', ...typed })
    await Promise.all([page.handleSubmit(), reply()])
  }
  await correct({ modifyName: '沈清' })
  navigateBack()
  await correct({ modifyNumber: '310101 19900101 1037' })
  const [corrected] = sent(calls.FlightPassengersModify).at(-1)!.PassengerList as object[]
  expect(corrected).toEqual({ PassengerId: 1, Name: '沈清', IdentityNo: '310101199001011037' })
})

test('the date page drops who may not change, asks for what is missing and hands over', async () => {
  const page = await open(FlightRebookDatePage, { OrderSerialNo: 'F20260401', PassengerId: '3' })
  const missing = () => [page.handleSubmit(), dialogs.toast?.title][1]
  const [voluntary, byAirline] = page.content!.Reasons!
  expect([missing(), page.dateData.date]).toEqual(['请选择乘机人', '03月19日'])
  page.passengerList.toReversed().forEach(page.selectPassenger)
  await Promise.all([page.handleAfterReasonTypeSelect(byAirline!), reply(false)])
  expect(missing()).toBe('请选择改签原因类型')
  await page.handleAfterReasonTypeSelect(voluntary!)
  expect(missing()).toBe('请选择改签原因')

  page.onReasonClick()
  const picker = enterPage(() => reasonPageMixin('flight'))
  Object.assign(picker.chooser, { selectedReasonId: 142, textarea: '客户改期' })
  picker.handleConfirm()
  await page.fire('show')
  expect(page.reasonText).toBe('客户改期')

  page.openDateControl()
  page.handleSubmit()
  expect(GetSettings().changeFlightDate).toMatchObject({ fulldate: '2026/03/19' })
  expect(givenTop(wantedChange)).toMatchObject({ PassengerList: [2, 1], ChangeReason: { textarea: '客户改期' } })
  expect(GetSettings().DepartDateFlightJson).toBeUndefined()
})

test('who has missed his flight looks for one from today on', async () => {
  const OriginalFlightInfos = { DepartureDate: '2026-03-15', WeekDay: '周日', DepartureTime: '22:50' }
  service.answerNext(calls.GetPassengersAndReasons.address, okFields({ PassengerList: [], Reasons: [], OriginalFlightInfos }))
  const page = await open(FlightRebookDatePage, { OrderSerialNo: 'F20260401' })
  expect(page.dateData).toEqual({ fulldate: '2026/03/16', date: '03月16日', week: '今天' })
  setClock('2026-03-17 00:00:10')
  expect(page.dateData).toMatchObject({ date: '03月17日', week: '今天' })

  const { list } = await openList()
  setClock('2026-03-21 08:00:00')
  list.initDateList()
  expect([list.requestParam.DepartDate, list.currentDateObj.week]).toEqual(['2026-03-21', '今天'])
})

test('the list is sorted by the service, and shows only the newest search', async () => {
  const { list, cabin } = await openList()
  await cabin('NV1021', 'V')
  for (const by of ['time', 'price', 'price', 'time'] as const) await list.handleFilter(by)
  expect(sent(calls.GetChangeFlightList).map(({ Rank, FlightNo }) => `${Rank}${FlightNo}`)).toEqual(['0', '1', '3', '2', '0'])

  const arrive = service.slow(calls.GetChangeFlightList.address)
  const late = list.handleFilter('time')
  await vi.waitUntil(() => sent(calls.GetChangeFlightList).length === 6)
  await list.handleFilter('time')
  arrive()
  await late
  expect(list.flightList[0]!.FlightNo).toBe('HU7604')

  service.answerNext(calls.GetChangeFlightList.address, refuse('系统繁忙'))
  await list.getFlightChangeList()
  expect([list.noDataMsg, list.flightList]).toEqual(['系统繁忙', []])
  list.requestParam.DepartDate = '2026-03-15'
  await list.getFlightChangeList()
  expect([list.noDataMsg, list.flightList]).toEqual(['', []])
})

test('cabins on demand are asked for at each opening; a refused cabin is greyed, an unanswered one is not', async () => {
  const { list, cabin } = await openList()
  await cabin('NV1021', 'V')
  const soldOut = await cabin('CA1502', 'T')
  service.failNext(calls.CheckFlightStandard.address)
  await expect(list.handleRebook(soldOut)).rejects.toBeNull()
  await expect(list.handleRebook(soldOut)).rejects.toMatchObject({ Msg: '该舱位已售罄，请选择其他舱位' })
  await list.handleRebook(soldOut)
  await cabin('NV1021', 'V')
  expect([sent(calls.CheckFlightStandard).length, sent(calls.GetChangeFlightDetail).length]).toEqual([2, 2])
})

test('a substitute cabin is what is sent, once; the paid change gives its passenger an order of his own', async () => {
  const page = await openApplication('MU5109', 'V')
  expect(await reply()).toBe('您预订的机票由V舱变为L舱')
  await Promise.all([page.beforeSubmit(), page.beforeSubmit()])
  expect(address()).toBe('/pages/payment/pay/pay?serialNo=F20260401&productType=5')
  await page.beforeSubmit()
  expect(service.sent(calls.ChangeFlightOrder.address)).toEqual([{
    OrderSerialNo: 'F20260401',
    FlightInfoKey: 'F20260401:1:2026-03-20',
    FlightNo: 'MU5109',
    SeatCode: 'L',
    PolicyId: '321-53:MU5109:2026-03-20:V',
    IsSelfPaid: false,
    ResonId: '',
    Reson: '',
    OtherReson: '',
    OtherCostDepartments: '',
    ChangeReasonCode: '1',
    ChangeReason: '客户改期',
    ChangePassengerList: [expect.objectContaining({ ChangePassengerId: 1, Name: '沈青', OverReason: '' })],
    IsTravelBussiness: 1,
  }])

  const order = orderOf('F20260401')
  applyChange(order)
  const child = orderOf(order.travellers[0]!.movedTo!)
  expect([order, child].map(part => [part.details.flights[0].flightNo, totalOf(part)])).toEqual([['MU5103', 1600], ['MU5109', 1013]])
})

test('an order abroad changes to a flight of its own route, by its own standard, and leads back to its own page', async () => {
  openPage(() => ({}), { isInternational: 'true' }, 'pages/order3.0/flight/rebook/index')
  const { list, cabin } = await openList('F20260405')
  expect(list.flightList.map(({ ArriveAirport }) => ArriveAirport)).toEqual(Array.from({ length: 11 }, () => '香港国际机场'))
  await list.handleRebook(await cabin('HU507', 'C'))
  const page = await enter(FlightRebookApplyPage)
  page.application.checkOverReason()
  answerRow({ ReasonId: 132, Reason: '陪同客户出行' })
  pages.pop()
  await page.fire('show')
  await page.application.approval.settled()
  await page.beforeSubmit()
  expect(address()).toBe('/pages/order2.0/flight/detail?orderNo=F20260405')
  expect(statusOf(orderOf('F20260405')).title).toBe('改签待审批')
})

test('a new price is told, and a change that is not paid in time leaves the ticket', async () => {
  const page = await openApplication('CA1520', 'V')
  expect(await reply()).toBe('机票改签价格从273变为303。')
  service.failNext(calls.GetFlightOrderChange.address)
  void page.beforeSubmit()
  expect([await reply(false), sent(calls.ChangeFlightOrder)]).toEqual([expect.stringContaining('没有读到最新的改签费用'), []])
  await page.beforeSubmit()
  expect(statusOf(orderOf('F20260401')).title).toBe('改签待支付')
  orderOf('F20260401').change!.deadline = service.world.clock.now()
  expect(statusOf(orderOf('F20260401')).title).toBe('已出票')
})

test('a change that has come to lie over the standard since the tap waits for its reason', async () => {
  const page = await openApplication('MU5113', 'V')
  const PassengerList = page.preview!.PassengerList!.map(one => ({ ...one, IsOver: true }))
  service.answerNext(calls.GetFlightOrderChange.address, okFields({ ...page.preview, PassengerList }))
  await page.beforeSubmit()
  expect([dialogs.toast?.title, sent(calls.ChangeFlightOrder)]).toEqual(['请输入超规原因', []])
})

test('over the standard: no reason from who pays himself; else a reason, an approver and the order\'s page', async () => {
  const page = await openApplication('MU5113', 'Y')
  const { application } = page
  await page.beforeSubmit()
  expect(dialogs.toast?.title).toBe('请输入超规原因')
  application.checkOverReason()
  answerRow({ ReasonId: 132, Reason: '陪同客户出行' })
  pages.pop()
  await page.fire('show')
  application.changePayType(1)
  await page.fire('show')
  expect([application.isOver, application.showApproval, (await application.collect())?.IsSelfPaid]).toEqual([false, false, true])

  application.changePayType(0)
  await application.approval.settled()
  await page.beforeSubmit()
  expect(address()).toBe('/pages/order3.0/flight/detail?orderNo=F20260401')
  const order = orderOf('F20260401')
  expect(statusOf(order).title).toBe('改签待审批')
  decide(service.world, memberNamed(service.world, 'approver'), order.approval!, true)
  expect(statusOf(order).title).toBe('改签待支付')
})

test.each([['train', 3], ['flight', 1]] as const)('a %s that the company pays after all needs a reason again', (product, BreakRuleType) => {
  const application = openPage(() => changeApplicationMixin(product))
  application.takeTerms({ IsCanSelfPay: true, ExceedPrice: 50, BreakRuleList: [{ BreakRuleType } as never] })
  const isOver = [1, 0].map(payType => [application.changePayType(payType), application.isOver][1])
  expect(isOver).toEqual([false, true])
})

test('nothing is submitted before the preview, and a submission without a reply points to the order', async () => {
  service.failNext(calls.GetFlightOrderChange.address)
  const page = await openApplication('MU5113', 'V')
  await page.beforeSubmit()
  expect([page.hasFailed, sent(calls.ChangeFlightOrder)]).toEqual([true, []])
  await page.loadModifyInfo()
  service.failNext(calls.ChangeFlightOrder.address)
  const [, told] = await Promise.all([page.beforeSubmit(), reply()])
  expect([told, address()]).toEqual([expect.stringContaining('可能已经提交'), '/pages/order3.0/flight/detail?orderNo=F20260401'])
})

test.each([
  ['train', 1, 50.4, true],
  ['flight', 1, 50.4, false],
  ['flight', 0, 1231.1, true],
  ['flight', 0, 1231.09, false],
] as const)('cashback for a %s, method %i, balance %d: %s', (product, bookingMethod, CashbackAccountBalance, isOffered) => {
  leaveSettings({ bookingMethod })
  const application = openPage(() => changeApplicationMixin(product))
  application.takeTerms({ totalPrice: 1180.7 + 50.4, IsCanSelfPay: true, ExceedPrice: 50.4, CashbackAccountBalance })
  expect(application.showCashbackAccountBalanceTip).toBe(isOffered)
})

test('the estimate follows passengers and reason, and a refund against proof needs its picture', async () => {
  const page = await open(FlightRefundPage, { OrderSerialNo: 'F20260401', PassengerId: '2' })
  const [voluntary, , illness] = page.content!.Reasons!
  await page.handleAfterReasonTypeSelect(voluntary!)
  expect(page.estimate.value?.AmountOfRefundable).toBe(654)
  service.failNext(calls.GetRefundTicketCostInfo.address)
  await page.selectPassenger(page.passengerList[0]!)
  expect(page.estimate).toMatchObject({ value: undefined, failure: '网络异常，请检查网络' })
  await page.handleAfterReasonTypeSelect(illness!)
  expect(page.estimate.value?.AmountOfRefundable).toBe(1600)
  await page.handleSubmit()
  expect(dialogs.toast?.title).toBe('请上传其他原因证明')
  page.otherImageList = ['/uploads/1']
  await page.handleAfterReasonTypeSelect(voluntary!)
  expect(page.otherImageList).toEqual([])
  await page.handleAfterReasonTypeSelect(illness!)
  await Promise.all([page.handleSubmit(), reply()])
  expect(service.sent(calls.ApplyFlightOrderRefund.address)).toEqual([{
    OrderSerialNo: 'F20260401',
    PassengerList: [2, 1],
    RefundReasonCode: '3',
    RefundReason: '',
    ProveFileUrl: '/uploads/1',
    IsTravelBussiness: 1,
  }])
  expect([address(), totalOf(orderOf('F20260401'))]).toEqual(['/pages/order3.0/flight/detail?orderNo=F20260401', 800])
})

test('who was ticked at the tap is refunded, whatever the list says under the question', async () => {
  const page = await open(FlightRefundPage, { OrderSerialNo: 'F20260401', PassengerId: '2' })
  await page.handleAfterReasonTypeSelect(page.content!.Reasons![1]!)
  const submitted = page.handleSubmit()
  page.content = { ...page.content, PassengerList: page.passengerList.map(one => ({ ...one, IsOperationable: false })) }
  await Promise.all([submitted, reply()])
  expect([page.selectPassengerList, sent(calls.ApplyFlightOrderRefund).map(({ PassengerList }) => PassengerList)]).toEqual([[], [[2]]])
})

test('a refused refund shows the text and dials the number behind it', async () => {
  service.signIn('traveller')
  phone.makeCall = vi.fn()
  const page = await open(FlightRefundPage, { OrderSerialNo: 'F20260003' })
  await page.handleAfterReasonTypeSelect(page.content!.Reasons![1]!)
  const submitted = page.handleSubmit()
  await reply()
  expect(await reply(false)).toBe('中转机票须由客服办理退票')
  await submitted
  expect(phone.makeCall).toHaveBeenCalledWith('4008000000')
})
