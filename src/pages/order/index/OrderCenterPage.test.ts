import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { GetOrderList } from '@/common/endpoints/orders/list'
import { refuse, startService } from '../../../../service/testing'
import { OrderCenterPage } from './OrderCenterPage'

const { address } = GetOrderList
let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test('a failed page is not skipped; a status tab resets the product, but not the name', async () => {
  const page = openPage(OrderCenterPage, { productType: '5' })
  await page.fire('load')
  page.TravelingPerson = '陈'
  service.failNext(address)
  for (let count = 0; count < 3; count++) await page.fire('reachBottom')
  expect(page.orderList.map(({ ProductType }) => ProductType)).toEqual(Array(15).fill(5))
  expect(service.calls(address)).toHaveLength(3)

  await page.selectTab({ id: 2 })
  expect(service.calls(address).at(-1)!.body).toMatchObject({ SearchOrderType: 2, ProductType: 0, TravelingPerson: '陈' })
  expect(new Set(page.orderList.map(({ OrderStatusDesc }) => OrderStatusDesc))).toEqual(new Set(['待支付']))
})

test('an unknown product loads nothing; a failure ends the wait, and its words do not stay', async () => {
  const page = openPage(OrderCenterPage, { productType: '51' })
  await page.fire('load')
  expect([service.calls(address), page.isNodata]).toEqual([[], false])
  service.failNext(address)
  await page.search()
  expect(page).toMatchObject({ isLoading: false, isNodata: false, failure: '网络异常，请检查网络' })
  service.answerNext(address, refuse('系统繁忙'))
  await page.search()
  expect(page.failure).toBe('系统繁忙')
  page.TravelingPerson = '无名'
  await page.search()
  expect(page).toMatchObject({ isNodata: true, failure: undefined })
})
