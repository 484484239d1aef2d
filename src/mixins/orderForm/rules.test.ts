import { expect, test } from 'vitest'
import type { Coupon } from '@/common/endpoints/coupons/coupons'
import type { TravelApplyBill } from '@/mixins/applications/trips'
import { coverAll, isOn, namesAll, travelsOf } from './applicationRules'
import { bestCoupon, canSuggest, couponPrice, isReached } from './couponRules'
import { earnedPoints, largestDeduction } from './points'

const coupon = (CouponId: number, CouponAmount: number, IncrementType: number, more: Partial<Coupon> = {}): Coupon =>
  ({ CouponId, CouponAmount, IncrementType, IsVaild: true, CouponStatus: 1, EndValidDate: '', ...more })
const wallet = [
  coupon(1, 10, 1),
  coupon(2, 50, 15, { RuleInfo: { RuleDetails: { MinimumCharge: 300 } } }),
  coupon(3, 25, 209),
  coupon(4, 90, 1, { IsVaild: false }),
  coupon(5, 80, 22),
]

test.each([
  ['a threshold that is just reached', wallet, 300, 0, 2],
  ['one that is just missed', wallet, 299.99, 0, 3],
  ['none that an agreement price excludes', wallet, 200, 1, 1],
  ['a percentage before any amount', [...wallet, coupon(6, 5, 32)], 300, 0, 6],
  ['no unusable one', [wallet[3]!], 300, 0, undefined],
])('the best coupon: %s', (_, coupons, amount, priceKind, id) => {
  expect(bestCoupon(coupons, amount, priceKind)?.CouponId).toBe(id)
})

test('only he himself can choose a coupon whose minimum is not known', () => {
  const [unknown] = wallet.slice(-1)
  expect([isReached(unknown!, 1), canSuggest(unknown!, 1000)]).toEqual([true, false])
})

test.each([[1000, 0, 50], [1000, 30, 30], [250, 0, 13], [249.8, 0, 12]])('5 percent of %d, capped by %d, are %d', (base, left, yuan) => {
  expect(couponPrice({ IncrementType: 32, CouponType: 1, CouponAmount: 5, Price: 99, MonthBalanceAmount: left }, base)).toBe(yuan)
})

test.each([
  [25, 1000, 1000, 10],
  [5, 1000, 500, 5],
  [19.9, 5000, 1990, 19.9],
  [10.5, 1050, 1000, 10],
  [25, 99, 0, 0],
  [0, 1000, 0, 0],
  [25, -250, 0, 0],
])('of ￥%d, %d points pay %d points or ￥%d', (total, CanUsePoints, deductionPoint, deductionPrice) => {
  expect(largestDeduction(total, { CanUsePoints, PersonalUseScale: 100 })).toEqual({ deductionPoint, deductionPrice })
})

test('half a point is earned whole', () => {
  expect([earnedPoints(100, 1.005), earnedPoints(0, 1.005)]).toEqual([101, 0])
})

const application = (TravelPassengers: TravelApplyBill['TravelPassengers'], TravelList: TravelApplyBill['TravelList'] = []) =>
  ({ ProcessInstanceId: 'SQ1', ProductType: 0, BusinessTripReason: '', TravelPassengers, TravelList })

test('an application stays for an employee of its id, or of its name where it has no id, never for an outside guest', () => {
  const applications = [application([{ CustomerId: 'a' }]), application([{ Name: 'LI MING' }]), application([{ Name: '刘洋' }])]
  const travellers = [{ CustomerId: 'a', Name: '孙悦' }, { CustomerId: 'b', Name: 'Li Ming' }, { Name: '刘洋' }]
  expect(applications.map(one => travellers.some(isOn(one)))).toEqual([true, true, false])
  expect(isOn(application([{ CustomerId: 'a', Name: '张伟' }]))({ CustomerId: 'b', Name: '张伟' })).toBe(false)
})

test('only he who must have an application has to be on it, by his name where it has no id; a rail account may know a part of that', () => {
  const applications = [application([{ Name: '孙悦(市场部)' }])]
  const traveller = { CustomerId: 'a', Name: '孙悦', NeedTravelForm: 2 }
  expect(coverAll(applications, [traveller])).toBe(false)
  expect(coverAll(applications, [traveller], true)).toBe(true)
  expect(coverAll([application([{ Name: '孙悦' }])], [traveller])).toBe(true)
  expect(coverAll(applications, [{ ...traveller, NeedTravelForm: 1 }])).toBe(true)
})

test.each([
  [[{ Name: 'Li Lei' }, { Name: '张敏' }], true],
  [[{ Name: '王芳' }], false],
  [[{ Name: '' }], false],
  [[{ Name: '张敏' }, { Name: '张敏' }], false],
  [[{ Name: 'SUN/YUE', CustomerId: 'a' }, { Name: '钱程', CustomerId: 'b' }], true],
  [[{ Name: 'SUN/YUE', CustomerId: 'a' }, { Name: '刘洋' }], true],
])('applications name %j: %s', (travellers, isNamed) => {
  const joint = { ...application([{ CustomerId: 'a', Name: '孙悦' }, { CustomerId: 'b', Name: '钱程' }]), TravelPassenger: '孙悦、钱程、刘洋' }
  expect(namesAll([{ ...application([]), TravelPassenger: 'LI LEI', TogetherPassengers: '张敏,, 王芳' }, joint], travellers)).toBe(isNamed)
})

test('a trip in short has days without times, and an empty one is left out', () => {
  const trip = { ProductType: 0, IsExpired: false, Name: '行程' }
  const Values = [{ Name: '目的城市', Value: '北京' }, { Name: '开始时间', Value: ' 2026-03-19 09:00' }]
  expect(travelsOf(application([], [{ ...trip, Values: [] }, { ...trip, Values }])))
    .toEqual([{ id: 'SQ1_1_1', name: '行程', from: '', to: '北京', leavedate: '2026-03-19', backdate: '' }])
})
