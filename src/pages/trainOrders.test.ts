import { setTimeout as sleep } from 'node:timers/promises'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { addressOf, currentPage, navigateBack, openPage, type Query } from '@/kit/page'
import { GetMyApprovaler } from '@/common/endpoints/approval/flow'
import * as calls from '@/common/endpoints/train/changeAndRefund'
import { GetOrderInfoAfterPayment } from '@/common/endpoints/payment/pay'
import { GetTrainOrderStatus, trainOrderInfo } from '@/common/endpoints/train/order'
import { globalData } from '@/common/globalData'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { reasonPageMixin } from '@/mixins/change/reason'
import { progressOf } from '@/mixins/orders/seatPoll'
import { chosenFor } from '@/mixins/pickers/picker'
import { searchRecordOf } from '@/mixins/search/trainRoute'
import { trainChange } from '@/mixins/train/handOver'
import { railAdvice } from '@/mixins/train/rail/handOver'
import { TrainOrderDetail2Page } from './order2.0/train/TrainOrderDetail2Page'
import { TrainChangeDetailPage } from './train/modifyDetail/TrainChangeDetailPage'
import { memberNamed, orderWithNo } from '../../service/subjects/orders/orders'
import { totalOf } from '../../service/subjects/orders/record'
import { changePayableOf } from '../../service/subjects/payment/changes'
import { signInToRail } from '../../service/subjects/railAccounts/accounts'
import { grabPackages } from '../../service/subjects/trains/tickets'
import { answerRow, enterPage, givenTop, ok, okFields, openGiven, refuse, reloadPage, startService } from '../../service/testing'
import { upgradeOffer } from './order3.0/train/grabSpeed'
import { TrainChangeDatePage } from './order3.0/train/modifyDate/TrainChangeDatePage'
import { TrainChangeApplyPage } from './order3.0/train/modifyInfo/TrainChangeApplyPage'
import { TrainRefundPage } from './order3.0/train/returnTicket/TrainRefundPage'
import { TrainOrderDetailPage } from './order3.0/train/TrainOrderDetailPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('owner')
  globalData.clockLag = service.world.clock.now().valueOf() - Date.now()
})
afterEach(() => void vi.useRealTimers())

const address = () => addressOf(currentPage()!)
const sent = ({ address }: { address: string }) => service.calls(address).map(({ body }) => body)
const orderOf = (no: string) => orderWithNo(service.world, no, 'train')!
const settle = () => sleep(20)
const fakeTimers = () => vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'setTimeout', 'clearTimeout'] })

async function open<Page extends object>(logic: () => Page, query?: Query) {
  const page = openPage(logic, query)
  await page.fire('load')
  await page.fire('show')
  return page
}

async function reply(confirm = true) {
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm, cancel: !confirm })
  await settle()
  return modal.content
}

type Detail = Pick<ReturnType<typeof TrainOrderDetail2Page>, 'headerBtnClick' | 'statusEntity' | 'trains' | 'personBtnClick'>
const tap = (page: Detail, Type: number) => page.headerBtnClick(page.statusEntity.buttonList.find(button => button.Type === Type)!)
function tapPassenger(page: Detail, Type: number) {
  const passenger = page.trains.passengers[0]!
  return page.personBtnClick({ ...passenger.ButtonList!.find(button => button.Type === Type)!, passenger })
}

test.each([['00:01', 0], ['00:10', 25], ['00:37', 90], ['09:00', 95]])('after %s the bar shows %i', (time, percent) => {
  expect(progressOf({ CreateTime: '2026-03-16 10:00:00', SystemTime: `2026-03-16 10:${time}` })).toBe(percent)
})

test('a changed ticket can be returned after its old train has left', async () => {
  const reply = await $request({ apiName: trainOrderInfo, params: { OrderSerialNo: 'T20260404' } })
  const [train] = reply.Data.TrainList!
  reply.Data.TrainList!.unshift({ ...train!, IsNewTrain: 2, TrainInfo: { ...train!.TrainInfo, DepartTime: '2026-03-15 09:00' } })
  service.answerNext(trainOrderInfo.address, ok(reply.Data))
  void tapPassenger(await open(TrainOrderDetailPage, { orderNo: 'T20260404' }), 604)
  expect(dialogs.modals[0]?.content).toContain('不足30分钟')
})

test('who has missed his connection can return the ticket for its second train', async () => {
  const reply = await $request({ apiName: trainOrderInfo, params: { OrderSerialNo: 'T20260405' } })
  const [train] = reply.Data.TrainList!
  reply.Data.TrainList!.push({ ...train!, TrainInfo: { ...train!.TrainInfo, DepartTime: '2026-03-16 14:00' } })
  service.answerNext(trainOrderInfo.address, ok(reply.Data))
  await tapPassenger(await open(TrainOrderDetailPage, { orderNo: 'T20260405' }), 604)
  expect(address()).toBe('/pages/order3.0/train/returnTicket/index?SerialNo=T20260405&personId=1')
})

test.each([
  [5, 1, '推荐升至极速抢票', [10, 20, 40], 15793],
  [5, 3, '推荐升至光速抢票', [20], 15794],
  [5, 4, '光速抢票中', [], undefined],
  [3, -1, '推荐升至高速抢票', [0, 10, 20], 15792],
])('of %i levels, the one at %i is offered %s', (count, current, headline, prices, preselected) => {
  const offer = upgradeOffer(grabPackages.slice(0, count), current)
  expect([offer.headline, offer.faster.map(({ payPrice }) => payPrice), offer.preselected]).toEqual([headline, prices, preselected])
})

describe.each([
  [2, TrainOrderDetail2Page],
  [3, TrainOrderDetailPage],
] as [number, () => Detail & { progressAccount: number }][])('generation %i', (generation, logic) => {
  async function tick(seconds = 3) {
    service.world.clock.set(service.world.clock.now().add(seconds, 'second'))
    vi.advanceTimersByTime(3000)
    await settle()
  }
  async function watching() {
    fakeTimers()
    return open(logic, { orderNo: 'T20260402' })
  }

  test('the wait for the seats is watched, through a lost reply, until it turns', async () => {
    const page = await watching()
    service.failNext(GetTrainOrderStatus.address)
    await tick()
    await tick(7)
    expect(page.progressAccount).toBe(25)
    await tick(25)
    await tick()
    expect([page.statusEntity.title, sent(GetTrainOrderStatus).length]).toEqual(['待支付', 3])
  })

  test('a refused poll ends the watching', async () => {
    await watching()
    service.answerNext(GetTrainOrderStatus.address, refuse('系统繁忙'))
    await tick()
    expect(dialogs.toast?.title).toBe('系统繁忙')
    await tick()
    expect(sent(GetTrainOrderStatus)).toHaveLength(1)
  })

  test('a page that was left polls no more, and keeps quiet about a late reply', async () => {
    const page = await watching()
    const arrive = service.slow(GetTrainOrderStatus.address)
    await tick()
    page.close()
    arrive()
    await settle()
    await tick()
    expect(sent(GetTrainOrderStatus)).toHaveLength(1)
  })

  test('a refund warns shortly before departure, and is refused after it', async () => {
    const soon = await open(logic, { orderNo: 'T20260404' })
    const before = address()
    void tapPassenger(soon, 604)
    expect([await reply(false), address()]).toEqual([expect.stringContaining('不足30分钟'), before])
    await Promise.all([tapPassenger(soon, 604), reply()])
    expect(address()).toBe('/pages/order3.0/train/returnTicket/index?SerialNo=T20260404&personId=1')
    await tapPassenger(await open(logic, { orderNo: 'T20260405' }), 604)
    expect(dialogs.toast?.title).toBe('列车已发车，12306不支持退订')
  })

  test('the failed leg is booked anew, for the order of the other', async () => {
    const page = await open(logic, { orderNo: 'T20260407' })
    await settle()
    tap(page, 617)
    expect(searchRecordOf()).toMatchObject({ dName: '南京南', aSzm: 'SHA', aType: 'station', ArriveStationList: ['上海虹桥'] })
    expect(GetSettings().DepartDateTrainJson!.fulldate).toBe('2026-03-19')
    const firstLeg = generation === 3 && { rechargeBookingInfo: '{"DepStationQuanPin":"beijing","DepCityName":"北京"}' }
    expect(currentPage()!.query).toEqual({ orderNo: 'T20260406', showTrainTabs: 'false', ...firstLeg })
  })

  test('the order is loaded again after a verification', async () => {
    const page = await open(logic, { orderNo: 'T20260411' })
    tap(page, 612)
    expect([address(), givenTop(railAdvice)?.length]).toEqual(['/pages/train/modifyVerification/modifyVerification?needPhone=1', 2])
    orderOf('T20260411').details.railDemand = undefined
    await page.fire('show')
    expect(page.statusEntity.title).toBe('占座中')
  })
})

test('a new booking error reloads once, and so does the sign-in that mends it', async () => {
  fakeTimers()
  const page = await open(TrainOrderDetailPage, { orderNo: 'T20260412' })
  for (const _ of [1, 2]) await Promise.all([vi.advanceTimersByTime(3000), settle()])
  expect(sent(trainOrderInfo)).toHaveLength(2)
  tap(page, 802)
  signInToRail(service.world, memberNamed(service.world, 'owner'))
  emitEvent('login12306Success')
  await settle()
  expect([page.isLogin12306Open, page.statusEntity.title]).toEqual([false, '占座中'])
})

test.each([
  ['traveller', 'T20260005', 108, '待支付'],
  ['traveller', 'T20260005', 115, '已取消'],
  ['owner', 'T20260403', 801, '已取消'],
  ['owner', 'T20260410', 6, '已取消'],
] as const)('%s taps on %s button %i', async (member, orderNo, Type, title) => {
  service.signIn(member)
  const page = await open(TrainOrderDetailPage, { orderNo })
  await Promise.all([tap(page, Type), Type !== 108 && reply()])
  expect(page.statusEntity.title).toBe(title)
})

async function pickReason(page: { onReasonClick: () => void, fire: (hook: 'show') => unknown }, textarea: string) {
  page.onReasonClick()
  const picker = enterPage(() => reasonPageMixin('train'))
  picker.chooser.radioChange(142)
  picker.handleConfirm()
  const question = dialogs.toast?.title
  picker.chooser.textarea = textarea
  picker.handleConfirm()
  await page.fire('show')
  return question
}

test('a refund needs its own reason, and is sent once', async () => {
  const page = await open(TrainRefundPage, { SerialNo: 'T20260401', personId: '2' })
  page.onReasonClick()
  navigateBack()
  await page.fire('show')
  await page.handleSubmit()
  expect(dialogs.toast?.title).toBe('请选择退票原因')

  await pickReason(page, '客户改期')
  service.failNext(calls.GetTrainRefundInfo.address)
  void page.handleSubmit()
  expect([await reply(false), cover.value]).toEqual([expect.stringContaining('没有读到最新的可退金额'), undefined])
  const RefundInfo = { ...page.RefundInfo, TrainRefundPriceDetail: { TotalPrice: 300 } }
  service.answerNext(calls.GetTrainRefundInfo.address, okFields({ RefundInfo }))
  void page.handleSubmit()
  expect(await reply(false)).toContain('预计可退金额由“￥395”变为“￥300”')
  await Promise.all([page.handleSubmit(), page.handleSubmit(), reply()])
  expect(service.sent(calls.ApplyTrainOrderRefund.address)).toEqual([
    { OrderSerialNo: 'T20260401', PassengerIdList: ['2'], RefundReason: '客户改期', IsTravelBussiness: 1 },
  ])
  expect([address(), totalOf(orderOf('T20260401'))]).toEqual(['/pages/order3.0/train/detail?orderNo=T20260401&isList=1', 872 - 395])
})

describe('a change', () => {
  const openDates = () => open(TrainChangeDatePage, { SerialNo: 'T20260401', personId: '1' })

  async function openApplication(seatName: string) {
    const train = { DepartStationCode: 'BJS', ArriveStationCode: 'SHA', DepartDate: '2026-03-20', TrainId: 'G1' }
    const seats = openGiven(trainChange, { OrderSerialNo: 'T20260401', PassengerIds: [1] }, TrainChangeDetailPage, train)
    await seats.fire('load')
    await seats.goToOrderInfo(seats.content!.TicketList!.find(({ SeatName }) => SeatName === seatName)!)
    const page = enterPage(TrainChangeApplyPage)
    await page.fire('load')
    return page
  }

  test('begins afresh with the booked train, and hands the wish to the list', async () => {
    const page = await openDates()
    expect([page.ArriveStation.Name, page.dateLabel]).toEqual(['南京南', '03-19 周四'])
    async function arriveAt(szm: string) {
      chosenFor('arrival').give({ szm, name: szm, type: 'city' }, currentPage())
      await page.fire('show')
    }
    const pick = (fullDate: string) => page.checkDateEvent({ fullDate, monthDay: '', weekView: '周五' })

    await arriveAt('BJS')
    await page.nextStep()
    expect(dialogs.toast?.title).toBe('出发城市与到达城市不能相同')
    await arriveAt('SHA')
    pick('2026/04/10')
    await page.nextStep()
    expect(await reply()).toContain('尚未开售')
    const arrive = service.slow(calls.TrainValidateChangeable.address)
    const checked = page.nextStep()
    pick('2026/03/20')
    arrive()
    await checked
    expect([givenTop(trainChange)?.DepartTime, GetSettings().DepartDateTrainJson]).toEqual(['2026-03-20', undefined])
    navigateBack()
    await page.fire('show')
    const again = reloadPage(page, TrainChangeDatePage)
    await again.loaded
    await again.page.nextStep()
    expect(givenTop(trainChange)).toMatchObject({
      OrderSerialNo: 'T20260401',
      DepartStation: { Code: 'BJS', Station: ['北京南'] },
      ArriveStation: { Code: 'SHA', Station: ['不限'] },
      DepartTime: '2026-03-20',
    })
    expect(address()).toBe('/pages/product3.0/train/list?showTrainTabs=false&isChangeTicket=true&ApiUpgradeVersion=2')
  })

  test('the end of the session at its check is the login page\'s matter', async () => {
    const page = await openDates()
    service.answerNext(calls.TrainValidateChangeable.address, refuse('登录已失效', '8000'))
    await page.nextStep()
    expect([currentPage()!.route, dialogs.modals, GetSettings().isLogin]).toEqual(['pages/loginAndRegister/login/login', [], false])
    expect(sent(calls.TrainValidateChangeable)).toMatchObject([{ IsTravelBussiness: 1 }])
  })

  test('a seat above the standard that costs no more wants a reason, since nobody pays an excess', async () => {
    const { application, preview, getTrainOderInfo } = await openApplication('一等座')
    service.answerNext(calls.GetTrainOrderChange.address, okFields({ ...preview, ExceedPrice: 0 }))
    await getTrainOderInfo()
    expect(application).toMatchObject({ canChoosePayer: false, isOver: true })
  })

  test('asks for a reason and approval only when the company pays the excess, and splits the order', async () => {
    const page = await openApplication('一等座')
    const { application } = page
    expect([application.totalPrice, application.companyAmount, application.isOver]).toEqual([506, 406, false])
    await page.submitModify()
    expect(dialogs.toast?.title).toBe('请选择改签原因')
    expect(await pickReason(page, '会议延期')).toBe('请输入改签原因')
    application.changePayType(0)
    await page.submitModify()
    expect([dialogs.toast?.title, application.showApproval]).toEqual(['请选择超规原因', true])

    application.changePayType(1)
    service.failNext(calls.GetTrainOrderChange.address)
    void page.submitModify()
    expect(await reply(false)).toContain('没有读到最新的改签费用')
    const dearer = { ...page.preview, TrainChangePriceDetail: { TotalPrice: 531 } }
    service.answerNext(calls.GetTrainOrderChange.address, okFields(dearer))
    void page.submitModify()
    expect(await reply(false)).toContain('订单金额由￥506变为￥531')
    await page.submitModify()
    expect(service.sent(calls.ChangeTrainOrder.address)).toEqual([{
      OrderSerialNo: 'T20260401',
      DepCode: 'BJS',
      ArrCode: 'SHA',
      DepDate: '2026-03-20',
      TrainId: 'G1',
      SeatCode: 'M',
      ResonId: 0,
      Reson: '',
      OtherReson: '',
      OtherCostDepartments: '',
      IsSelfPaid: true,
      ChangePassengerList: [],
      ChangeReason: '会议延期',
      ChangePassengerOverReasonList: [{ ChangePassengerId: 1, OverReason: '' }],
      IsTravelBussiness: 1,
    }])
    expect(address()).toBe('/pages/payment/pay/pay?serialNo=T20260401&productType=6')
    changePayableOf(orderOf('T20260401'))!.settle({ type: 1, reduction: 0 }, () => {})
    const params = { OrderSerialNo: 'T20260401', ProductType: '6' }
    expect(await $request({ apiName: GetOrderInfoAfterPayment, params }))
      .toMatchObject({ OrderInfo: { ChangeOrderNo: 'T20269001' }, ProductInfo: { TrainInfo: { SeatMsg: '一等座' } } })
    const order = await open(TrainOrderDetailPage, { orderNo: 'T20260401' })
    await tapPassenger(order, 5)
    expect([order.orderNo, order.resData?.TotalPrice, totalOf(orderOf('T20260401'))]).toEqual(['T20269001', 922, 456])
    void tapPassenger(order, 304)
    expect(await reply()).toContain('只可改签一次')
  })

  test('whoever taps while his approvers are looked up waits for them', async () => {
    const arrive = service.slow(GetMyApprovaler.address)
    const page = await openApplication('一等座')
    await pickReason(page, '会议延期')
    page.application.changePayType(0)
    page.application.checkOverReason()
    answerRow({ ReasonId: 132, Reason: '陪同客户出行' })
    navigateBack()
    await page.fire('show')
    const isSent = page.submitModify()
    expect(cover.value).toBeDefined()
    arrive()
    await isSent
    expect(dialogs.toast?.title).toBe('请选择第（1）级审批人')
  })

  test.each([['0009', true], ['9999', false]])('refused with %s, stays: %s', async (code, stays) => {
    const page = await openApplication('二等座')
    const here = currentPage()
    await pickReason(page, '会议延期')
    service.answerNext(calls.ChangeTrainOrder.address, refuse('不能改签', code))
    await page.submitModify()
    expect([await reply(), currentPage() === here]).toEqual(['不能改签', stays])
  })
})
