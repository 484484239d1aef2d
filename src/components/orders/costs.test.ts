import { expect, test } from 'vitest'
import { hotelCosts } from './costs'

test('a mixed payment is told in one line', () => {
  const { total, shares } = hotelCosts({ TotalPrice: ['', '', '1026'], SharePaymentInfos: ['企业支付&yen;800', '个人支付&yen;226'] })
  expect([total, shares]).toEqual(['1026', '企业支付￥800，个人支付￥226'])
})
