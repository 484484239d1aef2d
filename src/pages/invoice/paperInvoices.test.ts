import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, fire, navigateBack, type Opened, openPage, pages, type Query } from '@/kit/page'
import { GetSystemTime } from '@/common/endpoints/app/config'
import { AddCustomerInvoice, GetHistoryInvoiceList, GetInvoiceOrderList } from '@/common/endpoints/invoices/invoices'
import { SubmitMailInfo } from '@/common/endpoints/invoices/mail'
import { GetInvoiceTitleList } from '@/common/endpoints/invoices/titles'
import { changeSettings } from '@/common/settings'
import { linkedColumns } from '@/componentsV3/common/nv-roller/linkedColumns'
import { downToDistrict } from '@/mixins/bills/fields/areas'
import type { ChosenTitle } from '@/mixins/invoices/handOver'
import { amountFacts } from '@/mixins/invoices/paper'
import { pickerPage } from '@/mixins/pickers/picker'
import { enterPage, refuse, startService } from '../../../service/testing'
import { InvoiceAddressFormPage } from './address/InvoiceAddressFormPage'
import { InvoiceAddressListPage } from './address/InvoiceAddressListPage'
import { InvoiceApplyDetailPage } from './apply/InvoiceApplyDetailPage'
import { InvoiceApplyPage } from './apply/InvoiceApplyPage'
import { InvoiceDetailPage } from './detail/InvoiceDetailPage'
import { InvoiceHistoryPage } from './history/InvoiceHistoryPage'
import { AddTitlePage } from './title/AddTitlePage'
import { InvoiceTitleListPage } from './title/InvoiceTitleListPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('accountant')
})

const open = <Logic extends object>(logic: () => Logic, query?: Query) => loaded(openPage(logic, query))
async function loaded<Logic extends object>(page: Opened<Logic>) {
  await page.fire('load')
  await page.fire('show')
  return page
}
const toast = () => dialogs.toast?.title

test('own orders add up exactly, need a title and an address, and wait for the delivery fee', async () => {
  const apply = await open(InvoiceApplyPage)
  expect([apply.InvoiceType, apply.currentDate, apply.nowDate, apply.endDate]).toEqual([1, '2026-03', '2026-3', '2024-3'])
  apply.list.rows.slice(0, 2).forEach(apply.selectOrder)
  expect([apply.orderNums, apply.allPrice, apply.isAllSelect]).toEqual([2, 0.3, false])
  apply.step()

  const form = await loaded(enterPage(InvoiceApplyDetailPage))
  expect(form.amounts).toEqual([['用车金额', '0.3元']])
  await form.submit()
  expect(toast()).toBe('请选择发票抬头')
  form.toTitles()
  const titles = await loaded(enterPage(InvoiceTitleListPage))
  titles.select(titles.list.rows[1]!)
  await form.fire('show')
  expect(form.invoiceTitle).toEqual({ Tid: '3', Title: '温然', No: '' })
  await form.submit()
  expect(toast()).toBe('请选择配送地址')
  form.toAddresses()
  const addresses = await loaded(enterPage(InvoiceAddressListPage))
  addresses.select(addresses.list.rows[0]!)
  await form.fire('show')
  await Promise.all([form.submit(), form.submit()])
  expect(service.calls(AddCustomerInvoice.address)).toHaveLength(1)
  expect(addressOf(currentPage()!)).toMatch(/pay\/pay\?serialNo=\d+&productType=30/)

  const detail = await open(InvoiceDetailPage, { id: currentPage()!.query.serialNo! })
  expect([detail.canPay, detail.content?.OrderCount]).toEqual([true, 2])
  expect((await open(InvoiceApplyPage)).list.rows).toHaveLength(apply.list.rows.length - 2)
})

test('another month drops the choice; an empty one is silent, a refusal is not', async () => {
  changeSettings({ IsManage: 1 })
  service.failNext(GetSystemTime.address)
  const page = await open(InvoiceApplyPage)
  await page.setData('2026-02')
  page.allSelect()
  await page.setData('2026-02')
  expect([page.InvoiceType, page.orderNums > 0, page.isAllSelect]).toEqual([0, true, true])
  await page.setData('2024-05')
  expect([page.list.isEmpty, page.orderNums, page.isAllSelect, page.list.failure, toast()]).toEqual([true, 0, false, undefined, undefined])
  service.answerNext(GetInvoiceOrderList.address, refuse('系统繁忙', '0500'))
  await page.changeTab(1)
  expect([page.list.failure, page.InvoiceType]).toEqual(['系统繁忙', 1])
})

test('the history lists each page once, also after a failure, and stops at its end', async () => {
  const page = await open(InvoiceHistoryPage)
  service.failNext(GetHistoryInvoiceList.address)
  await page.fire('reachBottom')
  for (let times = 0; times < 3; times++) await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
  expect([new Set(page.list.rows.map(({ Id }) => Id)).size, page.list.rows.length]).toEqual([25, 25])
  expect(service.calls(GetHistoryInvoiceList.address)).toHaveLength(4)
})

/** Opens the list for a form that holds this title. */
function openTitles({ Tid }: ChosenTitle, take: (title: ChosenTitle) => void = () => {}) {
  openPage(() => ({ choose: pickerPage<ChosenTitle, string>('/pages/invoice/title/title', 'title', take) })).choose(Tid)
  return loaded(enterPage(InvoiceTitleListPage))
}

test('the title in use cannot be deleted, another can', async () => {
  const page = await openTitles({ Tid: '2', Title: '远帆物流有限公司', No: '' })
  for (const [index, question] of ['该发票抬头正在被使用，不可删除！', '确定删除该发票抬头吗？'].entries()) {
    const removing = page.remove(page.list.rows[index]!)
    expect(dialogs.modals[0]).toMatchObject({ content: question })
    dialogs.modals[0]!.close({ confirm: true, cancel: false })
    await removing
  }
  expect([page.list.rows.map(({ id }) => id), toast()]).toEqual([['2'], '删除成功'])
})

test('a corrected title is what the request holds, though its list did not come again', async () => {
  for (const [No, spoil] of [['91310000MA1K009999', service.failNext], ['91310000MA1K008888', service.slow]] as const) {
    const held: ChosenTitle[] = []
    const list = await openTitles({ Tid: '2', Title: '远帆物流有限公司', No: '' }, title => held.push(title))
    const form = pages.at(-2)!
    const [before] = list.list.rows
    list.edit(before!)
    const editor = await loaded(enterPage(AddTitlePage))
    editor.content!.No = No
    spoil(GetInvoiceTitleList.address)
    await editor.save()
    await Promise.race([list.fire('show'), new Promise(resolve => setTimeout(resolve, 20))])
    await list.select(before!)
    navigateBack()
    await Promise.resolve(fire(form, 'show', undefined))
    expect(held.at(-1)).toMatchObject({ Tid: '2', No })
  }
})

test('what was corrected in another tab is told before it is sent', async () => {
  const apply = await open(InvoiceApplyPage)
  apply.selectOrder(apply.list.rows[0]!)
  apply.step()
  const form = await loaded(enterPage(InvoiceApplyDetailPage))
  Object.assign(form, {
    invoiceTitle: { Tid: '2', Title: '远帆物流有限公司', No: 'before it was corrected' },
    invoiceAddress: { Mid: '1', Contact: '温然', Address: 'before it was corrected' },
  })
  const sending = form.submit()
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toMatch(/税号由.*配送地址由/))
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await sending
  expect([form.invoiceTitle?.No, service.calls(AddCustomerInvoice.address)]).toEqual(['91310000MA1K000133', []])
})

test('an address is checked in order, and a city without districts is sent alone', async () => {
  const roller = linkedColumns(() => downToDistrict)
  await roller.start([5, 504])
  const page = await open(InvoiceAddressFormPage, { type: '0' })
  const steps = [
    ['请输入收件人姓名', { name: '温然' }],
    ['请输入手机号', { phone: '1234' }],
    ['请输入正确的手机号', { phone: '13800000041' }],
    ['请选择省市区', { region: roller.chosen }],
    ['请输入详细地址', { address: '松山湖1号' }],
    ['保存成功', {}],
  ] as const
  for (const [message, mend] of steps) {
    await page.save()
    expect(toast()).toBe(message)
    Object.assign(page, mend)
  }
  expect(page.areaStr).toBe('广东省/东莞市')
  expect((await open(InvoiceAddressListPage)).list.rows.at(-1)!.note).toBe('广东省东莞市松山湖1号')
})

test('an edited address keeps what was typed, and its region', async () => {
  const page = await open(InvoiceAddressFormPage, { type: '1', mid: '1' })
  Object.assign(page, { name: '前台', phone: '13911112222', address: '世纪大道8号' })
  await page.fire('show')
  await page.save()
  expect(service.sent(SubmitMailInfo.address)).toEqual([{
    Mid: '1',
    ContactName: '前台',
    ContactPhone: '13911112222',
    CityId: 201,
    DisAreaId: 20105,
    Address: '世纪大道8号',
    IsTravelBussiness: 1,
  }])
})

test('amounts that come as texts have no line, and no service fee, where they are nothing', () =>
  expect(amountFacts(['320.00', '0.00'], ['0.00', '0.00'], ['86.00', '3.50']))
    .toEqual([['酒店金额', '320.00元'], ['用车金额', '86.00元（含3.50元服务费）']]))
