import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { GetHotelOrderInfo, GetHotelOrderStatus } from '@/common/endpoints/hotel/orderDetail'
import { changeSettings } from '@/common/settings'
import { ok, refuse, startService } from '../../../../service/testing'
import { HotelOrderDetail2Page } from './HotelOrderDetail2Page'

let service: ReturnType<typeof startService>
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-16 10:00') })
  service = startService()
  service.signIn('traveller')
})
afterEach(() => void vi.useRealTimers())

const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const calls = () => [GetHotelOrderInfo, GetHotelOrderStatus].map(({ address }) => service.calls(address).length)

async function open(orderNo = 'H20260009') {
  const page = openPage(HotelOrderDetail2Page, { orderNo })
  await page.fire('show')
  await wait(0)
  return { page, tap: (Type: number) => page.headerBtnClick({ Type, Name: '', Link: 'L1', DescText: '' }) }
}

test('the page asks every 20 seconds until the hotel confirms, also after a lost reply, and reloads once', async () => {
  const { page } = await open()
  service.failNext(GetHotelOrderStatus.address)
  await wait(41)
  expect([page.showsRoller, calls(), page.feeDetail?.priceTypeName]).toEqual([true, [1, 3], '房费'])
  await wait(120)
  expect([page.showsRoller, page.statusEntity.title, calls()]).toEqual([false, '已确认', [2, 5]])
})

test('reloads that meet cause one request and leave one timer, which ends with the page', async () => {
  const { page } = await open()
  const stillWaiting = () => service.answerNext(GetHotelOrderStatus.address, ok({ OrderStatus: 22 }))
  for (let check = 0; check < 5; check++) stillWaiting()
  await Promise.all([page.fire('pullDownRefresh'), page.fire('pullDownRefresh'), page.refresh()])
  await wait(21)
  expect(calls()).toEqual([2, 4])
  page.close()
  await wait(60)
  expect(calls()).toEqual([2, 4])
})

test('a confirmation that overtakes a slow reload is not lost', async () => {
  const { page } = await open()
  const arrive = service.slow(GetHotelOrderInfo.address)
  void page.getOrderDetail()
  await wait(61)
  arrive()
  await wait(1)
  expect(page.statusEntity.title).toBe('已确认')
})

test('after an hour one reload brings the service\'s help; a failed check ends the asking', async () => {
  const { page } = await open()
  vi.setSystemTime('2026-03-16 10:55')
  await wait(41)
  expect([calls(), page.statusEntity.buttonList.at(-1)!.Type]).toEqual([[2, 3], 303])
  service.answerNext(GetHotelOrderStatus.address, refuse('系统繁忙'))
  await wait(20)
  expect(dialogs.toast?.title).toBe('系统繁忙')
  await wait(100)
  expect(calls()).toEqual([2, 4])
})

test('a reminder shows its answer and reloads', async () => {
  const { page, tap } = await open()
  await tap(114)
  expect([page.confirmMsg?.title, calls()[0]]).toEqual(['已为您加急处理', 2])
})

test.each([
  [6, '/pages/hotel/orderCancel/orderCancel?SerialNo=L1&PayNode=1'],
  [616, '/pages/hotel/orderCancel/orderCancel?SerialNo=L1&isapply=1'],
  [611, '/pages/hotel/rebate/rebate?OrderSerialNo=L1'],
  [304, '/pages/product2.0/hotel/detail/detail?Hid=3126002&isInternational=1'],
  [1000, '/pages/test?orderNo=H20260010'],
])('in the channel without hotel links button %i leads to %s', async (Type, address) => {
  changeSettings({ RefId: deployment.startRouteRefId, IsPermittedBookHotel: false })
  await (await open('H20260010')).tap(Type)
  expect(addressOf(currentPage()!)).toBe(address)
})
