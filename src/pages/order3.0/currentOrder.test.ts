import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { navigateBack, openPage } from '@/kit/page'
import { CancelFlightOrder, flightOrderDetailV3 } from '@/common/endpoints/flight/order'
import { $request } from '@/common/request'
import { FlightOrderDetail3Page } from '@/pages/order3.0/flight/FlightOrderDetail3Page'
import { payOrder } from '../../../service/subjects/orders/life'
import { orderWithNo } from '../../../service/subjects/orders/orders'
import { reloadPage, startService } from '../../../service/testing'

const { address } = flightOrderDetailV3
const unpaid = 'F20260404'
const notice = '已提交，最新状态没有加载出来'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('owner')
})

async function open(orderNo: string) {
  const page = openPage(FlightOrderDetail3Page, { orderNo })
  await page.fire('show')
  return page
}
const buttonOf = ({ statusEntity }: Awaited<ReturnType<typeof open>>, type: number) =>
  statusEntity.buttonList.find(({ Type }) => Number(Type) === type)!

async function reply() {
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm: true, cancel: false })
}

test('a cancelled order has neither status nor buttons until it has been read again', async () => {
  const page = await open(unpaid)
  service.failNext(address)
  await Promise.all([page.headerBtnClick(buttonOf(page, 6)), reply()])
  expect([dialogs.toast?.title, page.statusEntity, page.resData?.OrderSerialNo])
    .toMatchObject(['取消成功', { title: '', buttonList: [], notice }, unpaid])
  await page.getOrderDetail()
  expect([page.statusEntity.title, page.statusEntity.notice]).toEqual(['已取消', undefined])
})

test('so is one that was cancelled on the page above it', async () => {
  const page = await open(unpaid)
  page.leaveFor('/pages/order3.0/flight/refund/index')
  await $request({ apiName: CancelFlightOrder, params: { OrderSerialNo: unpaid } })
  service.failNext(address)
  navigateBack()
  await vi.waitFor(() => expect(page.statusEntity.notice).toBe(notice))
})

test('a question that has stood for a while is asked of the order as it is by then', async () => {
  const page = await open(unpaid)
  const cancelling = page.headerBtnClick(buttonOf(page, 6))
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000)
  payOrder(service.world, orderWithNo(service.world, unpaid)!, 97)
  await reply()
  await cancelling
  clock.mockRestore()
  expect([service.calls(CancelFlightOrder.address), dialogs.toast?.title]).toEqual([[], '状态已更新，请重新操作'])
})

test('until a linked order has come the page is about its own, and after a reload about the linked one', async () => {
  const page = await open('F20260401')
  const arrive = service.slow(address)
  const turning = page.showOrder({ Type: 5, Name: '', Link: 'F20260402', DescText: '' })
  expect([page.orderNo, page.resData?.OrderSerialNo]).toEqual(['F20260401', 'F20260401'])
  arrive()
  await turning
  const again = reloadPage(page, FlightOrderDetail3Page)
  await again.loaded
  expect([again.page.orderNo, again.page.resData?.OrderSerialNo]).toEqual(['F20260402', 'F20260402'])
})
