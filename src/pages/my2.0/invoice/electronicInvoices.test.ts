import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, type Opened, openPage, type Query } from '@/kit/page'
import { applySettlementOrderApi, pageSettlementOrderApi, previewSettlementOrderApi } from '@/common/endpoints/invoices/settlement'
import {
  deleteMemberInvoiceApi,
  type MemberInvoiceTitle,
  pageMemberInvoiceApi,
  saveMemberInvoiceApi,
} from '@/common/endpoints/invoices/titles'
import { $request } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { chosenTitle, ordersToInvoice } from '@/mixins/invoices/handOver'
import { chosenFor } from '@/mixins/pickers/picker'
import { fixedStay } from '../../../../service/subjects/hotelOrders/fixed'
import { fixing } from '../../../../service/subjects/orders/fixing'
import { createOrder } from '../../../../service/subjects/orders/orders'
import { enterPage, givenTop, ok, openGiven, reloadPage, startService } from '../../../../service/testing'
import { InvoiceApplicationDetailPage } from './InvoiceApplicationDetailPage'
import { InvoiceApplicationPage } from './InvoiceApplicationPage'
import { InvoiceHistoryPage } from './InvoiceHistoryPage'
import { InvoiceTitleEditPage } from './InvoiceTitleEditPage'
import { InvoiceTitleListPage } from './InvoiceTitleListPage'
import { productLine, timeFormat, travellerLine } from './orderTexts'

let service: ReturnType<typeof startService>
const opened: { close(): void }[] = []
beforeEach(() => {
  for (const page of opened.splice(0).reverse()) page.close()
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('treasurer')
  changeSettings({ IsManage: 1 })
})

const open = <Logic extends object>(logic: () => Logic, query?: Query) => loaded(openPage(logic, query))
async function loaded<Logic extends object>(page: Opened<Logic>) {
  opened.push(page)
  await page.fire('load')
  await page.fire('show')
  return page
}
const toast = () => dialogs.toast?.title

test('a tick does not narrow the further pages, and all ticks are "all"', async () => {
  const page = await open(InvoiceApplicationPage)
  page.goNextStep()
  expect(toast()).toBe('请选择订单')
  await page.checkItem(page.list.rows[2]!)
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.isAll, page.count, page.amount]).toEqual([14, false, 1, '48.35'])
  for (const order of page.list.rows.filter(({ isCheck }) => !isCheck)) await page.checkItem(order)
  expect([page.isAll, page.amount]).toEqual([true, expect.closeTo(page.list.rows.reduce((sum, { amount }) => sum + amount, 0))])
})

test('one order less than all leaves the others, also those that were not loaded', async () => {
  const page = await open(InvoiceApplicationPage)
  await page.checkAll()
  await page.checkItem(page.list.rows[3]!)
  expect([page.isAll, page.list.rows.length, page.count]).toEqual([false, 14, 13])
})

test('one of hundreds is taken back with a few requests', async () => {
  const { by, now: at } = fixing(service.world)
  const stay = { ...by('treasurer'), state: 'confirmed', payment: { type: 97, at }, ...fixedStay(service.world, 321001, 2, 1) } as const
  for (let count = 0; count < 600; count++) createOrder(service.world, stay)
  const page = await open(InvoiceApplicationPage)
  await page.checkAll()
  const before = service.calls(pageSettlementOrderApi.address).length
  await page.checkItem(page.list.rows[3]!)
  expect([page.isAll, page.count, page.list.rows[3]!.isCheck]).toEqual([false, 613, false])
  expect(service.calls(pageSettlementOrderApi.address).length - before).toBeLessThan(5)
})

test('whoever has chosen all reads their sum anew when some have been invoiced elsewhere', async () => {
  const page = await open(InvoiceApplicationPage)
  await page.checkAll()
  const [{ orderSerialNo, amount }, before] = [page.list.rows[0]!, page.totalAmount!]
  const buyer = { baseInvoiceId: 2, invoiceTitle: '海棠传媒有限公司', invoiceTax: '91310000MA1K001011', email: '' }
  const orders = { enterpriseId: 1011, payCategory: 1, isAll: false, orderSerialNos: [orderSerialNo], orderInvoiceId: 0 }
  const params = { ...buyer, ...orders }
  await $request({ apiName: applySettlementOrderApi, params })
  await page.fire('show')
  await vi.waitFor(() => expect(page.count).toBe(13))
  expect(page.amount).toBeCloseTo(before - amount)
})

test('the total survives scrolling, but not a change of category', async () => {
  const page = await open(InvoiceApplicationPage)
  let arrive = service.slow(pageSettlementOrderApi.address)
  let total = page.checkAll()
  await page.fire('reachBottom')
  expect([page.count, page.amount, page.list.rows.at(-1)!.isCheck]).toEqual([14, '--', true])
  arrive()
  await total
  expect(page.amount).toBeGreaterThan(0)

  await page.checkAll()
  arrive = service.slow(pageSettlementOrderApi.address)
  total = page.checkAll()
  await page.checkOrderType(2)
  arrive()
  await total
  expect([page.isAll, page.totalAmount, page.amount]).toEqual([false, undefined, '0.00'])
})

test('who turns out to be a manager after he has chosen his own orders requests those', async () => {
  changeSettings({ IsManage: 0 })
  const page = await open(InvoiceApplicationPage)
  await page.checkAll()
  changeSettings({ IsManage: 1 })
  page.goNextStep()
  expect(givenTop(ordersToInvoice)).toMatchObject({ isAll: true, payCategory: 2 })
})

const addPerson = (invoiceTitle: string) =>
  $request({ apiName: saveMemberInvoiceApi, params: { type: 2, invoiceTitle, email: 'cheng@example.com', selectEnterpriseId: 1011 } })

test('the request holds its title as it is now, also from a further page of the list', async () => {
  for (let number = 1; number <= 50; number++) await addPerson(`抬头${number}`)
  const selection = { isAll: true, checkOrderSerialNos: [], payCategory: 1, totalCount: 14, selectEnterpriseId: 1011 }
  const form = await loaded(openGiven(ordersToInvoice, selection, InvoiceApplicationDetailPage))
  const params = { selectEnterpriseId: 1011, type: 1, pageIndex: 1, pageSize: 1 }
  const [title] = (await $request({ apiName: pageMemberInvoiceApi, params })).data.results!
  chosenTitle.give(title!, currentPage())
  await form.fire('show')
  const correct = (change: Partial<MemberInvoiceTitle>) =>
    $request({ apiName: saveMemberInvoiceApi, params: { ...title!, selectEnterpriseId: 1011, ...change } })

  // On the list above.
  await correct({ email: 'new@example.com' })
  await form.fire('show')
  await vi.waitFor(() => expect(form.title?.email).toBe('new@example.com'))

  // In another tab.
  await correct({ invoiceTax: '91310000MA1K001099', companyAddress: '上海市静安区南京西路1266号' })
  const reads = service.calls(pageMemberInvoiceApi.address).length
  const sending = form.submit()
  // He has left the app for a moment.
  await vi.waitFor(() => expect(service.calls(pageMemberInvoiceApi.address).length).toBeGreaterThan(reads))
  void form.fire('show')
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain('税号由'))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await sending
  expect(service.sent(applySettlementOrderApi.address)).toMatchObject([{
    invoiceTax: '91310000MA1K001099',
    companyAddress: '上海市静安区南京西路1266号',
  }])

  // A person's is none for a company's orders.
  await correct({ type: 2 })
  await form.fire('show')
  await vi.waitFor(() => expect(form.title).toBeUndefined())
})

test('a chosen title outlives the deletion of another, and goes from the request with its own', async () => {
  for (let number = 1; number <= 11; number++) await addPerson(`抬头${number}`)
  const form = await open(InvoiceApplicationDetailPage)
  const titles = await open(InvoiceTitleListPage, { isCheckTitle: '1' })
  await titles.fire('reachBottom')
  titles.chosen = titles.list.rows.at(-1)
  const removal = async (page: typeof titles, title = page.list.rows[0]!) => {
    const removing = page.remove(title)
    await vi.waitFor(() => dialogs.modals[0]!.close({ confirm: true, cancel: false }))
    return removing
  }
  await removal(titles)
  expect([titles.list.rows.length, toast()]).toEqual([10, '删除成功'])
  titles.confirm()
  await form.fire('show')
  const { title } = form
  expect(title).toBeTruthy()

  const again = await open(InvoiceTitleListPage, { isCheckTitle: '1' })
  await again.fire('reachBottom')
  const count = again.list.rows.length
  again.chosen = title
  await $request({ apiName: deleteMemberInvoiceApi, params: { id: title!.id } })
  service.failNext(deleteMemberInvoiceApi.address)
  await expect(removal(again, title)).rejects.toBeNull()
  await vi.waitFor(() => expect(again.list.rows).toHaveLength(count - 1))
  await form.fire('show')
  await vi.waitFor(() => expect(form.title).toBeUndefined())
  expect([form.title, again.chosen]).toEqual([undefined, undefined])
})

test('an enterprise that is chosen after a reload is the one whose orders are listed', async () => {
  const before = await open(InvoiceApplicationPage)
  const chosen = { EnterpriseId: 1012, EnterpriseName: '星河会展有限公司' }
  const { page, loaded } = reloadPage(before, InvoiceApplicationPage, () => chosenFor<object>('enterprise').give(chosen, currentPage()))
  await loaded
  await vi.waitFor(() => expect(page.list.rows).toHaveLength(10))
  expect(page.enterpriseinfo).toEqual(chosen)
  expect(service.sent(pageSettlementOrderApi.address).at(-1)).toMatchObject({ enterpriseId: 1012 })
})

test('all orders of another enterprise are previewed, requested once and found in the history', async () => {
  const page = await open(InvoiceApplicationPage)
  await page.fire('show')
  chosenFor<object>('enterprise').give({ EnterpriseId: 1012, EnterpriseName: '星河会展有限公司' }, currentPage())
  await page.fire('show')
  await vi.waitFor(() => expect(page.list.rows).toHaveLength(10))
  expect(service.calls(pageSettlementOrderApi.address)).toHaveLength(2)
  await page.checkAll()
  page.goNextStep()

  service.failNext(previewSettlementOrderApi.address)
  const form = await loaded(enterPage(InvoiceApplicationDetailPage))
  expect(form.failure).toBe('网络异常，请检查网络')
  await form.load()
  expect([form.orderCount, form.items.length, Number(form.total)]).toEqual([13, 5, page.amount])
  form.goPreviewOrders()
  const preview = await loaded(enterPage(InvoiceApplicationPage))
  expect(preview.list.rows[0]!.orderSerialNo).toBe(page.list.rows[0]!.orderSerialNo)
  preview.close()

  await form.submit()
  expect(toast()).toBe('请选择发票抬头')
  const titles = await open(InvoiceTitleListPage, { isCheckTitle: '1', payType: '1' })
  expect(titles.list.rows.map(({ type }) => type)).toEqual([1])
  titles.chosen = titles.list.rows[0]
  titles.confirm()
  await form.fire('show')
  // Paid since the preview: the history, below, has the sum that was shown.
  const { world } = service
  const { by, now: at } = fixing(world)
  createOrder(world, { ...by('treasurer', {}, 'xinghe'), state: 'confirmed', payment: { type: 97, at }, ...fixedStay(world, 321001, 2, 1) })
  await Promise.all([form.submit(), form.submit()])
  expect(service.sent(applySettlementOrderApi.address)).toEqual([{
    baseInvoiceId: titles.chosen!.id,
    invoiceTitle: '海棠传媒有限公司',
    invoiceTax: '91310000MA1K001011',
    email: 'finance@example.com',
    companyAddress: '上海市静安区南京西路966号',
    companyPhone: '13800000040',
    companyBankName: '招商银行静安支行',
    enterpriseId: 1012,
    payCategory: 1,
    isAll: true,
    orderSerialNos: [],
    orderInvoiceId: 1001,
    IsTravelBussiness: 1,
  }])
  expect(toast()).toBe('申请成功')

  expect((await open(InvoiceHistoryPage)).list.rows[0]).toMatchObject({ statusDesc: '开票中', invoiceAmount: Number(form.total) })
  service.world.clock.set('2026-03-16 11:00')
  expect((await open(InvoiceHistoryPage)).list.rows[0]!.statusDesc).toBe('已开票')
})

test('a title is checked in order, and a person\'s carries nothing of a company', async () => {
  const list = await open(InvoiceTitleListPage, { isCheckTitle: '1' })
  list.chosen = list.list.rows[0]
  const page = await open(InvoiceTitleEditPage)
  const steps = [
    ['请输入发票抬头', { invoiceTitle: '程先生' }],
    ['请输入纳税人识别号', { invoiceTax: '9131' }],
    ['请输入地址', { companyAddress: '南京西路' }],
    ['请输入电话', { companyPhone: '02162880000' }],
    ['请输入正确的电话', { companyPhone: '13800000040' }],
    ['请输入开户银行', { companyBankName: '招商银行' }],
    ['请输入邮箱', { email: 'cheng' }],
    ['请输入正确的邮箱地址', { email: 'cheng@example.com' }],
  ] as const
  for (const [message, mend] of steps) {
    await page.save()
    expect(toast()).toBe(message)
    Object.assign(page.texts, mend)
  }
  page.type = 2
  await page.save()
  expect(service.calls(saveMemberInvoiceApi.address)[0]!.body).not.toHaveProperty('invoiceTax')
  await vi.waitFor(() => expect(list.list.rows).toHaveLength(3))
  expect([toast(), list.chosen]).toEqual(['添加成功', undefined])

  list.edit(list.list.rows[0])
  const again = await loaded(enterPage(InvoiceTitleEditPage))
  expect([again.type, again.texts.invoiceTitle]).toEqual([2, '程先生'])
})

test('a title whose id is longer than a number holds is saved under that id', async () => {
  const list = await open(InvoiceTitleListPage)
  const id = '1749283300000003026'
  list.edit(Object.assign(list.list.rows[0]!, { id }))
  const form = await loaded(enterPage(InvoiceTitleEditPage))
  service.answerNext(saveMemberInvoiceApi.address, ok())
  await form.save()
  expect(service.sent(saveMemberInvoiceApi.address)).toMatchObject([{ id }])
})

test.each([
  [1, '03-01至03-02', '2间 甲(乙)', '出行人：'],
  [5, '03-01 08:00起飞 03-02 09:30抵达', '甲(乙)', '出行人：'],
  [7, '03-01 08:00出发 03-02 09:30到达', '甲(乙)', '乘车人：'],
  [10, '03-02 09:30送达', '甲(乙)', '订餐人：'],
  [20, '', '甲(乙)', '：'],
])('the lines of product %i', (productType, ...lines) => {
  const times = { departureTime: '2026-03-01 08:00:00', arrivalTime: '2026-03-02 09:30:00' }
  const order = { ...times, productType, orderSerialNo: '', resourceName: '', amount: 1, roomNum: 2, productName: '甲', priceName: '乙' }
  expect([timeFormat(order), productLine(order), travellerLine(order)]).toEqual(lines)
})

test('a meal without a product has an empty line', () => {
  const times = { departureTime: '2026-03-01 08:00:00', arrivalTime: '2026-03-02 09:30:00' }
  expect(productLine({ ...times, productType: 10, orderSerialNo: '', resourceName: '', amount: 1 })).toBe('')
})
