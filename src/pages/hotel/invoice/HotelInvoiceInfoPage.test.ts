import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { navigateBack, openPage } from '@/kit/page'
import { HotelInvoiceApply } from '@/common/endpoints/hotel/order'
import { forgetEnterprise, setCustomerNull } from '@/common/members/member'
import { chosenFor } from '@/mixins/pickers/picker'
import { startService } from '../../../../service/testing'
import { HotelInvoiceInfoPage } from './HotelInvoiceInfoPage'

test('a hotel order is invoiced once, under a title that is read again', async () => {
  const service = startService()
  service.signIn('traveller')
  const page = openPage(HotelInvoiceInfoPage, { source: 'orderDetail', serialNo: 'H20260005' })
  async function save(phone: string) {
    page.phone = phone
    await page.save()
    return dialogs.toast?.title
  }
  expect(await save('')).toBe('请选择发票抬头')
  page.invoiceDetail = { Tid: '1', Title: '江畔酒店集团有限公司', No: 'before it was corrected' }
  expect(await save('2380000000')).toBe('请输入正确的手机号')
  const saved = save('13800000001')
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain('税号由“before it was corrected”'))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  expect(await saved).toBe('申请成功')
  expect(service.sent(HotelInvoiceApply.address)).toMatchObject([{ InvoiceTaxNum: '91310000MA1K000017' }])
  const again = openPage(HotelInvoiceInfoPage, { source: 'orderDetail', serialNo: 'H20260005' })
  Object.assign(again, { invoiceDetail: page.invoiceDetail, phone: '13800000001' })
  await expect(again.save()).rejects.toMatchObject({ Msg: '该订单已申请过发票或不可开票' })
})

test('a number typed before the title is chosen stays', () => {
  startService().signIn('traveller')
  const page = openPage(HotelInvoiceInfoPage, { source: 'writeOrder' })
  page.phone = '13800000002'
  page.toInvoiceTitle()
  navigateBack()
  expect(page.phone).toBe('13800000002')
})

test('the title chosen last and the mobile saved last stand there for the next order, as long as they are the member\'s', async () => {
  startService().signIn('traveller')
  const opened = () => {
    const page = openPage(HotelInvoiceInfoPage, { source: 'writeOrder' })
    return [page.invoiceDetail?.Title, page.phone]
  }
  const page = openPage(HotelInvoiceInfoPage, { source: 'writeOrder' })
  page.phone = '13800000001'
  page.toInvoiceTitle()
  chosenFor('title').give({ Tid: '1', Title: '江畔酒店', No: '' })
  navigateBack()
  await vi.waitFor(() => expect(page.invoiceDetail?.Title).toBe('江畔酒店'))
  const saved = page.save()
  await vi.waitUntil(() => dialogs.modals[0])
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await saved
  const shown = [opened()]
  forgetEnterprise()
  shown.push(opened())
  setCustomerNull()
  shown.push(opened())
  expect(shown).toEqual([['江畔酒店集团有限公司', '13800000001'], [undefined, '13800000001'], [undefined, '']])
})
