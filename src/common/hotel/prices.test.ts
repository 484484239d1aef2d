import { expect, test } from 'vitest'
import { discountBadge, discountDetail, priceCards } from './prices'
import type { HotelRow } from './types'

test.each([
  ['a saving text alone has no red part', { SaveMoney: '省￥60' }, { saving: '省￥60', bonus: 0, off: 0, hasDivider: false }],
  [
    'a bonus takes the text\'s place',
    { SaveMoney: '省￥60', TravelStandardCashBackPrice: '30' },
    { saving: '', bonus: 30, off: 0, hasDivider: false },
  ],
  [
    'bonus and reduction stand apart',
    { TravelStandardCashBackPrice: 30, GroupCouponPrice: '20' },
    { saving: '', bonus: 30, off: 20, isReduced: true, hasDivider: true },
  ],
  ['text and reduction too', { SaveMoney: '省￥60', GroupCouponPrice: 20 }, { saving: '省￥60', off: 20, isReduced: true, hasDivider: true }],
  [
    'coupons count as reductions, to the fen',
    { GroupCouponPrice: 0.1, NormalCouponsTotal: 0.2 },
    { off: 0.3, isReduced: true, hasDivider: false },
  ],
  ['but alone are none of the enterprise', { SaveMoney: '省￥60', NormalCouponsTotal: 5 }, { off: 5, isReduced: false, hasDivider: false }],
])('%s', (_, discounts, badge) => {
  expect(discountBadge(discounts)).toMatchObject(badge)
})

const hotel: HotelRow = { HotelId: 1, HotelName: '江畔花园酒店', StarRate: 4, ImageSrc: '', Address: '', OrigionMinPrice: 400, MinPrice: 350 }
const stay = ['2026-05-12', '2026-05-14']
const cards = (row: Partial<HotelRow>) => priceCards(discountDetail({ ...hotel, ...row }, stay))
  .map(card => card.map(({ name, amount, remark }) => [name, amount, remark].filter(Boolean).join(' ')))

test('a price is broken down, and the bonus never taken off', () => {
  expect(discountDetail(hotel, stay)).toMatchObject({ date: '05月12日-05月14日', night: 2 })
  expect(cards({})).toEqual([['房费 ￥400']])
  expect(cards({ GroupCouponPrice: '50', TravelStandardCashBackPrice: '30' })).toEqual([
    ['房费 ￥400'],
    ['优惠 -￥50', '企业立减 -￥50', '优惠后房费 ￥350'],
    ['节省奖励 ￥30'],
  ])
  expect(cards({ GroupCouponPrice: 500 })[1]!.at(-1)).toBe('优惠后房费 ￥0 房价最低为0元')
})

test('a rate\'s coupons are listed one by one', () => {
  const coupon = { CouponDesc: '满减券', CouponAmount: 10, Remark: '每单一张' }
  const [, discounts] = priceCards({ ...discountDetail(hotel, stay), discountTotal: 10, NormalCoupons: [coupon] })
  expect(discounts![1]).toEqual({ name: '满减券', amount: '-￥10', remark: '每单一张' })
})
