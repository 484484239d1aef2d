import { expect, test } from 'vitest'
import { feeGroupsOf, flightPriceLines, type PricedLeg, type Purchase, totalOf } from './priceRules'

const leg = (lineType: number, packPrice = 0): PricedLeg =>
  ({ lineType, fare: 500, taxes: 70, premium: packPrice ? { ProductId: 1, Title: '礼包', SalePrice: packPrice, PayType: 2 } : undefined })
const included = (IsSelect: boolean) => [{ InsuranceId: 1, InsuranceType: 1, InsuranceName: '意外险', SalsePrice: 30, PayType: 1, IsSelect }]
const refund = (lineType: number, PayType = 1) => [{ Title: '退改', Name: '退改', SalePrice: 9.9, PayType, lineType }]

test.each<[string, Partial<Purchase>, number, string[]]>([
  ['nobody flies', { travellers: 0, roundTripDiscount: 20 }, 0, []],
  ['a charged service, in fen', { travellers: 3, otherServices: refund(0) }, 1739.7, ['退改 3×9.9']],
  ['one way, whatever the reply says of a discount', { roundTripDiscount: 20 }, 570, []],
  ['a free service', { otherServices: refund(0, 0) }, 570, []],
  ['one way, the premium holds the insurance', { legs: [leg(0, 48)], insurances: included(true) }, 618, ['礼包(个人支付) 1×48']],
  ['one service for both legs', { legs: [leg(1), leg(2)], otherServices: refund(12) }, 1149.9, ['退改(往返) 1×9.9']],
  ['insured both ways', { legs: [leg(1), leg(2)], insurances: included(true) }, 1200, ['意外险(去程) 1×30', '意外险(返程) 1×30']],
  ['premium out', { legs: [leg(1, 48), leg(2)], insurances: included(false) }, 1188, ['礼包(去程)(个人支付) 1×48', '意外险(去程) 1×0']],
  [
    'premium back, insured out',
    { legs: [leg(1), leg(2, 48)], insurances: included(true) },
    1218,
    ['礼包(返程)(个人支付) 1×48', '意外险(去程) 1×30', '意外险(返程) 1×0'],
  ],
  ['each leg has a pack of its own', { legs: [leg(1, 48), leg(2, 60)] }, 1248, ['礼包(去程)(个人支付) 1×48', '礼包(返程)(个人支付) 1×60']],
  ['a discount for each', { legs: [leg(1), leg(2)], travellers: 2, roundTripDiscount: 20 }, 2240, ['往返优惠 2×-20']],
])('%s', (_, purchase, total, extras) => {
  const lines = flightPriceLines({ legs: [leg(0)], travellers: 1, ...purchase })
  const shown = feeGroupsOf(lines, true).slice(1).flatMap(({ SubFeeLDetailist }) => SubFeeLDetailist!)
  expect(totalOf(lines)).toBe(total)
  expect(shown.map(({ Title, Quantity, UnitPrice }) => `${Title} ${Quantity}×${UnitPrice}`)).toEqual(extras)
})

test('a group\'s sum is that of its lines', () => {
  const lines = flightPriceLines({ legs: [leg(1), leg(2)], travellers: 2, otherServices: refund(1), roundTripDiscount: 20 })
  const groups = feeGroupsOf(lines, false, { name: '券', price: 50 })
  expect(groups.map(({ TotalAmount }) => TotalAmount)).toEqual([2280, 0, 0, -90])
  expect(groups[0]!.SubFeeLDetailist!.map(({ Title, Quantity }) => `${Title}${Quantity}`))
    .toEqual(['成人机票(去程)2人', '机建+燃油(去程)2人', '成人机票(返程)2人', '机建+燃油(返程)2人'])
})
