import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { startService } from '../../../../service/testing'
import { FlightOrderDetail2Page } from './FlightOrderDetail2Page'

async function open(orderNo: string) {
  startService().signIn('owner')
  const page = openPage(FlightOrderDetail2Page, { orderNo })
  await page.fire('show')
  return page
}

const button = (Type: number) => ({ Type, Name: '', Link: 'another order', DescText: '' })

test.each([
  [601, '/pages/order3.0/flight/rebook/index?OrderSerialNo=F20260405&isInternational=true'],
  [602, '/pages/order3.0/flight/refund/index?OrderSerialNo=F20260405&isInternational=true'],
  [304, '/pages/product3.0/integratedTraffic/index?productType=5&isPrivate=0&isInternational=true'],
])('button %i of an international order opens %s', async (Type, opened) => {
  await (await open('F20260405')).headerBtnClick(button(Type))
  expect(addressOf(currentPage()!)).toBe(opened)
})

test('who may not change is offered the phone of the reply', async () => {
  const page = await open('F20260401')
  phone.makeCall = vi.fn()
  const tapped = page.personBtnClick({ ...button(601), passenger: { PassengerId: 3, Name: '刘洋' } })
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm: false, cancel: true })
  await tapped
  expect(phone.makeCall).toHaveBeenCalledWith('4008000000')
})
