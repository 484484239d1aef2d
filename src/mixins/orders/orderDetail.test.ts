import { beforeEach, expect, test } from 'vitest'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { FetchTicekt } from '@/common/endpoints/car/didi'
import { WaimaiGetDetailUrl } from '@/common/endpoints/meals/takeout'
import { productTypeConfig } from '@/common/products'
import { GetSettings } from '@/common/settings'
import { ok, refuse, startService } from '../../../service/testing'
import { orderDetailNavMixin } from './orderDetail'

const { hotel, flight, train, car, takeout } = productTypeConfig
const OrderSerialNo = 'N1'
const [list, web] = ['/pages/test', '/pages/car/didi/ios']

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test.each([
  [{ ProductType: hotel, IsInternational: true }, '/pages/order2.0/hotel/detail?orderNo=N1&isList=1'],
  [{ ProductType: flight }, '/pages/order3.0/flight/detail?orderNo=N1&isList=1'],
  [{ ProductType: train }, '/pages/order3.0/train/detail?orderNo=N1&isList=1'],
  [{ ProductType: car, OrderPayMode: 1, OrderStatus: 30, SupplyType: 2 }, '/pages/payment/pay/pay?appPay=1&productType=7&serialNo=N1'],
  [{ ProductType: car, OrderPayMode: 1, OrderStatus: 30, SupplyType: 3 }, web],
  [{ ProductType: car, OrderPayMode: 2, SupplyType: 3 }, web],
  [{ ProductType: car, OrderPayMode: 1, OrderStatus: 10, SupplyType: 0 }, web],
  [{ ProductType: car, OrderPayMode: 0, SupplyType: 2 }, '/pages/car/index/index?orderNo=N1'],
  [{ ProductType: car, OrderPayMode: 2, SupplyType: 0 }, list],
  [{ ProductType: takeout }, '/components/commonWebView/index?types=10'],
])('%j opens %s', async (order, address) => {
  await openPage(orderDetailNavMixin).goToOrderDetail({ ...order, OrderSerialNo })
  expect(addressOf(currentPage()!)).toBe(address)
  expect(GetSettings().carWebUrl).toEqual(address === web ? expect.stringContaining('/partners/didi') : undefined)
})

test.each([
  { OrderPayMode: 0, IsTravelBussiness: 0 },
  // The home's list tells it as a flag.
  { OrderPayMode: 0, IsTravelBussiness: false },
  { OrderPayMode: 1, OrderStatus: 30, IsTravelBussiness: 0 },
  { OrderPayMode: 1, SupplyType: 3, IsTravelBussiness: 0 },
  { ProductType: takeout, IsTravelBussiness: 0 },
])('a ride or a meal opens, or is paid, for its own purpose: %j', async (order) => {
  await openPage(orderDetailNavMixin).goToOrderDetail({ ProductType: car, SupplyType: 2, ...order, OrderSerialNo })
  expect(GetSettings().bookingMethod).toBe(0)
})

test('a supplier without an address opens nothing, and a refusal is read', async () => {
  const page = openPage(orderDetailNavMixin)
  service.answerNext(WaimaiGetDetailUrl.address, ok(''))
  await page.goToOrderDetail({ ProductType: takeout, OrderSerialNo })
  service.answerNext(FetchTicekt.address, refuse('订单不存在'))
  await expect(page.goToOrderDetail({ ProductType: car, SupplyType: 3, OrderSerialNo })).rejects.toMatchObject({ Msg: '订单不存在' })
  expect(currentPage()?.route).toBe('pages/test')
})
