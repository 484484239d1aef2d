import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { navigateBack, openPage } from '@/kit/page'
import { HotelInvoiceApply } from '@/common/endpoints/hotel/order'
import { changeSettings, GetSettings } from '@/common/settings'
import { startService } from '../../../../service/testing'
import { HotelInvoiceInfoPage } from './HotelInvoiceInfoPage'

test('a hotel order is invoiced once; only the order form\'s mobile number is kept', async () => {
  const service = startService()
  service.signIn('traveller')
  async function save(source: string, phone: string) {
    const page = openPage(HotelInvoiceInfoPage, { source, serialNo: 'H20260005' })
    page.phone = phone
    await page.save()
    return dialogs.toast?.title
  }
  expect(await save('orderDetail', '')).toBe('请选择发票抬头')
  changeSettings({ invoiceTitle: { Tid: '1', Title: '江畔酒店集团有限公司', No: 'before it was corrected' } })
  expect(await save('orderDetail', '2380000000')).toBe('请输入正确的手机号')
  const saved = save('orderDetail', '13800000001')
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain('税号由“before it was corrected”'))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  expect(await saved).toBe('申请成功')
  expect(service.sent(HotelInvoiceApply.address)).toMatchObject([{ InvoiceTaxNum: '91310000MA1K000017' }])
  await expect(save('orderDetail', '13800000001')).rejects.toMatchObject({ Msg: '该订单已申请过发票或不可开票' })
  expect(GetSettings().invoiceTitlePhone).toBeUndefined()
  await save('writeOrder', '13800000002')
  expect(GetSettings()).toMatchObject({ invoiceTitlePhone: '13800000002', invoiceTitle: { Tid: '1', Mobile: '13800000002' } })
})

test('a number typed before the title is chosen stays', () => {
  startService().signIn('traveller')
  const page = openPage(HotelInvoiceInfoPage, { source: 'writeOrder' })
  page.phone = '13800000002'
  page.toInvoiceTitle()
  navigateBack()
  expect(page.phone).toBe('13800000002')
})
