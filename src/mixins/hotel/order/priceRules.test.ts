import { expect, test } from 'vitest'
import { afterCoupons, type Bill, feeGroupsAbroad, feeGroupsAtHome, recommendedPoints, totalAbroad } from './priceRules'

const bill: Bill = {
  roomName: '大床房 含双早',
  unitPrice: 300,
  rooms: 2,
  nights: 3,
  gift: { ProductId: 1, ProductName: '礼包', SalsePrice: 50 },
  supplierCoupons: [{ Name: '甲', Amount: 20 }, { Name: '乙', Amount: 30 }],
  isInsured: true,
}

test('the detail lists what the total is made of', () => {
  expect(afterCoupons(bill, 100)).toBe(1700)
  expect(feeGroupsAtHome(bill, { name: '立减券', price: 100 })
    .map(({ Title, SubFeeLDetailist }) => [Title, ...SubFeeLDetailist!.map(({ UnitPrice }) => UnitPrice)]))
    .toEqual([['房费', 300], ['礼包', 50], ['优惠', -100, -20, -30], ['保险费用', 0]])
})

test('no total is below zero, or off by a binary fraction', () => {
  const plain = { ...bill, gift: undefined, rooms: 1 }
  expect(afterCoupons({ ...plain, unitPrice: 10 })).toBe(0)
  expect(afterCoupons({ ...plain, unitPrice: 9.9, supplierCoupons: [] })).toBe(29.7)
})

test.each([[' ￥1234 ', 1234], ['¥1,234.50', 1234.5], ['', 0]])('abroad the total "%s" is %d', (Value, total) => {
  expect(totalAbroad([{ Type: 20, Value: '￥1' }, { Type: 10, Value }])).toBe(total)
})

test('abroad the detail is the service\'s own', () => {
  const SubList = [{ Name: '2晚 × 1间', Value: '¥1,030.00' }, { Name: '立减', Value: '-¥30.00' }]
  expect(feeGroupsAbroad([{ Type: 10, Value: '¥1,000.00' }, { Type: 20, Name: '房费', Value: '¥1,000.00', SubList }])).toEqual([
    { Title: '房费', TotalAmount: 1000, SubFeeLDetailist: [{ Title: '2晚 × 1间', UnitPrice: 1030 }, { Title: '立减', UnitPrice: -30 }] },
  ])
})

test('abroad what the hotel collects is told, also without lines of its own, but not that it collects nothing', () => {
  const SubFeeLDetailist = [{ Title: '到店另付', UnitPrice: 86 }]
  const groups = (Value: string) => feeGroupsAbroad([{ Type: 80, Name: '到店另付', Value }])
  expect([groups('¥86.00'), groups('¥0.00')]).toEqual([[{ Title: '到店另付', TotalAmount: 86, SubFeeLDetailist }], []])
})

test.each([
  [{ RecommendRuleId: 'a', ScenarioValue: '40', RecommendExtraBonusPointsAmount: 5 }, 40],
  [{ RecommendRuleId: 'a', ScenarioValue: 'near' }, 0],
  [{ RecommendExtraBonusPointsAmount: 2.5 }, 8],
])('three rooms of %o earn %d points more', (rate, points) => {
  expect(recommendedPoints(rate, 3)).toBe(points)
})
