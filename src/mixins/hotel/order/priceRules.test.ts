import { expect, test } from 'vitest'
import { afterCoupons, type Bill, expenseDetails, recommendedPoints, totalAbroad } from './priceRules'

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
  const { TotalAmount, FeeDetailList = [] } = expenseDetails(bill, { name: '立减券', price: 100 })
  expect(TotalAmount).toBe(1700)
  expect(FeeDetailList.map(({ Title, SubFeeLDetailist }) => [Title, ...SubFeeLDetailist.map(({ UnitPrice }) => UnitPrice)]))
    .toEqual([['房费', 300], ['礼包', 50], ['优惠', -100, -20, -30], ['保险费用', 0]])
})

test('no total is below zero, or off by a binary fraction', () => {
  const plain = { ...bill, gift: undefined, rooms: 1 }
  expect(expenseDetails({ ...plain, unitPrice: 10 }).TotalAmount).toBe(0)
  expect(afterCoupons({ ...plain, unitPrice: 9.9, supplierCoupons: [] })).toBe(29.7)
})

test.each([[' ￥1234 ', 1234], ['¥1,234.50', 1234.5], ['', 0]])('abroad the total "%s" is %d', (Value, total) => {
  expect(totalAbroad([{ Type: 20, Value: '￥1' }, { Type: 10, Value }])).toBe(total)
})

test.each([
  [{ RecommendRuleId: 'a', ScenarioValue: '40', RecommendExtraBonusPointsAmount: 5 }, 40],
  [{ RecommendRuleId: 'a', ScenarioValue: 'near' }, 0],
  [{ RecommendExtraBonusPointsAmount: 2.5 }, 8],
])('three rooms of %o earn %d points more', (rate, points) => {
  expect(recommendedPoints(rate, 3)).toBe(points)
})
