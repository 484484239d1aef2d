import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, type Query } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { CancelHotelOrder } from '@/common/endpoints/hotel/order'
import { changeSettings } from '@/common/settings'
import { startService } from '../../../../service/testing'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { OrderCancelPage } from './OrderCancelPage'

const { address } = CancelHotelOrder

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function open(query: Query) {
  const page = openPage(OrderCancelPage, query)
  await page.fire('load')
  const reason = (key: string) => page.content!.reasons.find(({ ReasonKey }) => ReasonKey === key)!
  const says = async (message: string) => {
    await page.cancel()
    expect(dialogs.toast?.title).toBe(message)
  }
  return { page, reason, says }
}

test('each reason asks for what it needs', async () => {
  const order = currentPage()
  const { page, reason, says } = await open({ SerialNo: 'H20260001', PayNode: '1' })
  await says('请选择取消原因')
  page.checkReason(reason('HotelConsent'))
  await says('请填写酒店联系人姓名')
  page.ContactName = '王敏'
  await says('请填写酒店联系人电话')
  page.checkReason(reason('HotelConsent'))
  await says('请选择取消原因')
  page.checkReason(reason('Other'))
  await says('请填写取消原因')
  page.reasonText = '会议改期'
  service.failNext(address)
  await says('没有收到结果，订单可能已取消，请查看订单')

  page.checkReason(reason('TripChanged'))
  await Promise.all([page.cancel(), page.cancel()])
  const calls = service.calls(address)
  expect([calls.length, calls[1]!.body.ReasonStr, calls[1]!.body.applyCancel]).toEqual([2, '', false])
  expect([orderWithNo(service.world, 'H20260001')!.state, currentPage()]).toEqual(['cancelled', order])
})

test('where the hotel has to agree, the user applies; one channel then shows the order', async () => {
  changeSettings({ RefId: deployment.dingTalkLiteRefId })
  const { page, reason } = await open({ SerialNo: 'H20260002', isapply: '1' })
  page.checkReason(reason('Other'))
  page.reasonText = '会议改期'
  await page.cancel()
  expect(orderWithNo(service.world, 'H20260002')!.state).toBe('cancelling')
  expect(currentPage()).toMatchObject({ route: 'pages/order/hotelOrderDetail/hotelOrderDetail', query: { orderNo: 'H20260002' } })
})
