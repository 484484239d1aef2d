import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage, type Query } from '@/kit/page'
import { noRows } from '@/common/endpoint'
import { type ApprovalItem, GetApproveOrderList } from '@/common/endpoints/approval/lists'
import { TMCApprovalTravelBusinessOrder, TMCGetHotelOrderDetail } from '@/common/endpoints/approval/orders'
import { tellOrdersChanged } from '@/common/orderNews'
import { changeSettings } from '@/common/settings'
import { approvalsOf, decide } from '../../../service/subjects/orders/approvals'
import { ok, refuse, startService } from '../../../service/testing'
import { markDecided } from './handOver'
import { hotelApprovalMixin } from './hotelApproval'
import { inboxMixin } from './inbox'
import { approvalList, classicTodo, expenseTodo, type Inbox } from './inboxes'
import { faceOf } from './items'
import { offeredTypes, types } from './types'

const { address } = GetApproveOrderList

let service: ReturnType<typeof startService>
let approver: ReturnType<typeof service.signIn>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  approver = service.signIn('approver')
})
afterEach(() => void vi.useRealTimers())

async function opened(inbox: Inbox, query: Query = {}) {
  const page = openPage(() => inboxMixin(inbox), query)
  await page.fire('load')
  return page
}
const numbersOf = ({ list: { rows } }: { list: { rows: ApprovalItem[] } }) => rows.map(row => row.OrderSerialNo)
const askedPages = () => service.calls(address).map(({ body }) => (body.Page as { Index: number }).Index)

test('pages come one after the other, and one that failed is asked for again', async () => {
  const page = await opened(approvalList)
  await page.choose({ selectedType: types.orders })
  service.failNext(address)
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.list.isEmpty, dialogs.toast?.title]).toEqual([10, false, '网络异常，请检查网络'])
  await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.footerTexts.contentnomore]).toEqual([25, '没有更多了'])
  await page.fire('reachBottom')
  expect([page.footerTexts.contentnomore, askedPages()]).toEqual(['没有更多了!', [1, 1, 2, 2, 3]])
})

test('decided rows leave, and no waiting item is skipped for them, even when the catching up fails', async () => {
  const all = await opened(approvalList)
  while (all.list.status === 'more') await all.next()
  const page = await opened(approvalList)
  await page.next()

  page.open(page.list.rows[2]!)
  await page.fire('show')
  expect(page.list.rows).toHaveLength(20)

  const decided = [page.list.rows[2]!, page.list.rows[12]!]
  for (const row of decided) {
    page.open(row)
    decide(service.world, approver, approvalsOf(service.world).find(({ no }) => no === row.OrderSerialNo)!, false)
    markDecided()
    if (row === decided[1]) service.failNext(address)
    await page.fire('show')
    expect(page.isLoading).toBe(false)
  }
  while (page.list.status === 'more') await page.next()
  expect(numbersOf(page)).toEqual(numbersOf(all).filter(no => !numbersOf({ list: { rows: decided } }).includes(no)))
})

test('what others decide meanwhile hides no waiting item', async () => {
  const page = await opened(approvalList)
  const gone = page.list.rows[2]!.OrderSerialNo
  decide(service.world, approver, approvalsOf(service.world).find(({ no }) => no === gone)!, false)
  while (page.list.status === 'more') await page.next()
  const waiting = await opened(approvalList)
  while (waiting.list.status === 'more') await waiting.next()
  expect(numbersOf(page).filter(no => no !== gone)).toEqual(numbersOf(waiting))
})

test.each(['comes', 'goes', 'moves'])('nor does a row that %s while he reads', async (change) => {
  service.withTraits(`list: a row ${change} while it is read`)
  const page = await opened(approvalList)
  while (page.list.status === 'more') await page.next()
  const waiting = await opened(approvalList)
  while (waiting.list.status === 'more') await waiting.next()
  const numbers = numbersOf(page)
  expect(new Set(numbers).size).toBe(numbers.length)
  expect(numbersOf(waiting).filter(no => !numbers.includes(no))).toHaveLength(Number(change === 'comes'))
})

const { address: decision } = TMCApprovalTravelBusinessOrder
test.each([decision, address])('a late reply from %s leaves no decided row, and skips no waiting one', async (late) => {
  const page = await opened(approvalList)
  const isDecisionLate = late === decision
  const arrive = service.slow(late)
  const paging = isDecisionLate ? undefined : page.next()
  page.open(page.list.rows.find(row => row.OrderSerialNo === 'H20260301')!)
  const order = openPage(hotelApprovalMixin, currentPage()!.query)
  await Promise.all([order.fire('load'), order.fire('show')])
  const deciding = order.headerBtnClick(order.statusEntity.value.buttonList.find(({ Type }) => Number(Type) === 605)!)
  await vi.waitFor(() => dialogs.modals[0]!.close({ confirm: true, cancel: false }))
  await (isDecisionLate ? vi.waitFor(() => expect(service.calls(late)).toHaveLength(1)) : deciding)
  navigateBack(2)
  await page.fire('show')
  arrive()
  await Promise.all([deciding, paging])
  await vi.waitFor(() => expect(page.isLoading).toBe(false))
  while (page.list.status === 'more') await page.next()
  const waiting = await opened(approvalList)
  while (waiting.list.status === 'more') await waiting.next()
  expect(numbersOf(page)).toEqual(numbersOf(waiting))
})

test('the decided row leaves, not the one that a late search has put in its place', async () => {
  const page = await opened(approvalList)
  page.open(page.list.rows.find(row => row.OrderSerialNo === 'H20260301')!)
  await page.choose({ keyWords: 'T2026' })
  markDecided()
  await page.fire('show')
  expect(numbersOf(page)).toEqual(['T20260301'])
})

test('a row whose decision is answered while the next one is decided leaves with that one', async () => {
  const page = await opened(approvalList)
  const rows = page.list.rows.slice(0, 2)
  page.open(rows[1]!)
  for (const row of rows) {
    decide(service.world, approver, approvalsOf(service.world).find(({ no }) => no === row.OrderSerialNo)!, false)
    tellOrdersChanged()
  }
  markDecided()
  await page.fire('show')
  expect(rows.filter(({ OrderSerialNo }) => numbersOf(page).includes(OrderSerialNo))).toEqual([])
})

test.each([
  ['approval: one approver on two levels', 'is', [1, 1, 0]],
  ['approval: one approver on two levels', 'cannot be', [1, 1, 0]],
  ['approval: two requests under one order', 'is', [2, 1, 0]],
])('%s: he keeps what still waits for him, where the order %s read again', async (trait, isRead, counts) => {
  service.withTraits(trait)
  const page = await opened(approvalList)
  const rows = () => page.list.rows.filter(row => row.OrderSerialNo === 'H20260301')
  const listed = [rows().length]
  while (rows().length && listed.length < 4) {
    page.open(rows().at(-1)!)
    const order = openPage(hotelApprovalMixin, currentPage()!.query)
    await Promise.all([order.fire('load'), order.fire('show')])
    if (isRead !== 'is') service.failNext(TMCGetHotelOrderDetail.address)
    const deciding = order.headerBtnClick(order.statusEntity.value.buttonList.find(({ Type }) => Number(Type) === 605)!)
    await vi.waitFor(() => dialogs.modals[0]!.close({ confirm: true, cancel: false }))
    await deciding
    navigateBack(2)
    await page.fire('show')
    await service.settled()
    listed.push(rows().length)
  }
  expect(listed).toEqual(counts)
})

test('after a refused refresh, trying again asks for the first page', async () => {
  const page = await opened(expenseTodo)
  service.answerNext(address, refuse('系统繁忙'))
  await page.fire('pullDownRefresh')
  await page.retry()
  expect([askedPages(), page.list.isEmpty]).toEqual([[1, 1, 1], false])
})

test('tab, filter and search combine, and only the newest reply counts', async () => {
  const page = await opened(approvalList, { IsApproved: '2' })
  expect(numbersOf(page)).toEqual(['H20260331', 'H20260332'])

  const arrive = service.slow(address)
  const older = page.choose({ IsApproved: 0, selectedType: types.orders })
  await page.choose({ keyWords: 't2026' })
  arrive()
  await older
  expect([numbersOf(page), page.isLoading]).toEqual([['T20260301'], false])
  expect(service.calls(address).at(-1)!.body).toMatchObject({ EliminateBillTypeList: [11], ApprovalOrderType: 1, ProductType: 0 })

  await page.choose({ selectedType: types.dailyReimbursement })
  expect(service.calls(address).at(-1)!.body).toMatchObject({ ApprovalOrderType: 2, ProductType: 5, IsApproved: 0, FilterStr: 't2026' })
  expect(page.list.isEmpty).toBe(true)
})

test('an empty later page of a search keeps what was found', async () => {
  const page = await opened(approvalList)
  await page.choose({ keyWords: 'H2026' })
  for (let asked = 0; asked < 2; asked++) service.answerNext(address, ok({ OrderList: [] }))
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.list.isEmpty, page.list.status]).toEqual([10, false, 'noMore'])
})

test('an inbox that is refused for want of rows is empty', async () => {
  const page = await opened(classicTodo)
  service.answerNext(address, refuse('您没有待办事项', noRows))
  await page.choose({ selectedType: types.orders })
  const { isEmpty, failure, answer } = page.list
  expect([isEmpty, failure, answer?.emptyNote, dialogs.toast]).toEqual([true, undefined, '您没有待办事项', undefined])
})

test('a page that is gone, since others have decided much meanwhile, hides none that has moved up', async () => {
  const page = await opened(classicTodo)
  service.answerNext(address, refuse('您没有待办事项', noRows))
  await page.next()
  expect([page.list.rows.length, page.list.status, page.list.failure]).toEqual([20, 'more', undefined])
})

test('a first page without a reply ends the placeholder and can be asked for again', async () => {
  service.failNext(address)
  const page = await opened(expenseTodo)
  expect([page.isLoading, page.list.failure]).toEqual([false, '网络异常，请检查网络'])
  await page.next()
  expect([page.list.rows.length, page.list.isEmpty]).toEqual([10, false])
})

test.each([expenseTodo, classicTodo])('a refusal is told beside the rows, or in their place (%#)', async (inbox) => {
  const page = await opened(inbox)
  service.answerNext(address, refuse('没有权限', '0002'))
  await page.fire('pullDownRefresh')
  expect([page.list.rows.length, page.list.failure, dialogs.toast?.title]).toEqual([10, '没有权限', '没有权限'])
  service.answerNext(address, refuse('没有权限', '0002'))
  await page.choose({ keyWords: 'H2026' })
  expect([page.list.rows.length, page.list.failure, page.list.isEmpty]).toEqual([0, '没有权限', false])
})

test('the older lists pause before they ask for more', async () => {
  const page = await opened(expenseTodo)
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await page.fire('reachBottom')
  await vi.advanceTimersByTimeAsync(359)
  expect(askedPages()).toEqual([1])
  await vi.advanceTimersByTimeAsync(1)
  expect(askedPages()).toEqual([1, 2])
})

const item = (key: string, more: Partial<ApprovalItem> = {}): ApprovalItem => ({
  ApprovalOrderType: Number(key[0]),
  ProductType: Number(key.slice(1)),
  OrderSerialNo: 'N1',
  ProductName: '名称',
  CreateTime: '2026-05-01 08:00:00',
  TravelDateStart: '2026-05-01 08:30:00',
  TravelDateEnd: '2026-05-03 10:00:00',
  BookUserName: '沈青',
  BookMemberId: 'a+b==',
  EnterpriseId: 7,
  TravelBusinessId: 'TB1',
  OrderStatusDesc: '待审批',
  ReportMonth: '4',
  ...more,
})
const bill = { isApproval: '1', enterpriseId: '7' }
const order = { isApproval: '1', ProductType: '6', MemberId: 'a+b==', orderNo: 'N1', enterpriseId: '7', BusinessId: 'TB1' }

test.each([
  ['17', approvalList, 'pages/order2.0/car/approval', order],
  ['11', expenseTodo, 'pages/order2.0/hotel/approval', { ...order, ProductType: '0' }],
  ['23', approvalList, 'pages/bill/LoanApplyBillDetail', { ...bill, billType: '3', BillSerialNo: 'N1' }],
  ['23', expenseTodo, 'pages/expenseControl/LoanApplyBillDetail', { ...bill, orderId: 'N1' }],
  ['210', approvalList, 'pages/bill/subsidy-v3/subsidy-detail',
    { ...bill, billType: '10', BillSerialNo: 'N1', month: '4', memberId: 'a+b==' }],
  ['210', classicTodo, 'pages/bill/subsidy-v3/subsidy-detail', { ...bill, serialNo: 'N1', month: '4', memberId: 'a+b==' }],
  ['17', expenseTodo, 'pages/test', {}],
  ['29', classicTodo, 'pages/test', {}],
])('item %s opens its page (%#)', async (key, inbox, route, query) => {
  const page = await opened(inbox)
  await page.choose({ IsApproved: 2, selectedType: types.orders })
  page.open(item(key))
  expect([currentPage()!.route, currentPage()!.query]).toEqual([route, query])
  if (route === 'pages/test') expect(dialogs.toast?.title).toBe('此类单据暂不支持在这里查看')
})

test.each([
  [item('11', { Nights: 2 }), approvalList, { tag: '差旅订单', lines: ['05-01入住 05-03离店 共2晚', '下单人：沈青', '订单号：N1'] }],
  [item('16', { IsGrabOrder: true, TotalPrice: 0 }), approvalList, { badge: '抢票', price: undefined }],
  [item('16', { TravelDateStart: '', TravelDateEnd: undefined }), approvalList, { lines: ['下单人：沈青', '订单号：N1'] }],
  [item('17', { TravelDateEnd: '0001-01-01 00:00:00' }), approvalList, { lines: ['05-01 08:30出发', '下单人：沈青', '订单号：N1'] }],
  [item('15', { SecondProductName: '回程' }), expenseTodo,
    { secondName: undefined, lines: ['05-01 08:30起飞 05-03 10:00抵达', '下单人：沈青', '订单号：N1'] }],
  [item('17', { TotalPrice: 9.5 }), expenseTodo, { tag: '名称', lines: [], price: '￥9.5' }],
  [item('27', { LoanAmount: 80, TotalPrice: 80, ProductDesc: '场地' }), classicTodo,
    { name: '沈青', date: '2026-05-01', price: undefined, lines: ['付款描述：场地', '付款金额：80元', '所在部门：--'] }],
])('a row shows what its list knows of its kind (%#)', (row, inbox, face) => {
  expect(faceOf(row, inbox.itemMap)).toMatchObject(face)
})

test.each([
  [true, [0, 1, 3, 9, 4, 5, 6, 10]],
  [false, [0, 1, 2, 3, 7, 4, 5, 6, 10]],
])('the filter offers what fits the expense module (new: %s)', (IsUserNewExpense, keys) => {
  changeSettings({ IsUserNewExpense })
  expect(offeredTypes(approvalList.typeData).flatMap(({ entries }) => entries.map(({ key }) => key))).toEqual(keys)
})
