import { expect, test } from 'vitest'
import { startService } from '../../testing'
import { priceCoupon, type Purchase, spendCoupon } from './coupons'

function wallet() {
  const { world, signIn } = startService()
  const member = signIn('privileged')
  return {
    member,
    price: (id: number, more?: Partial<Purchase>) =>
      priceCoupon(world, member, id, { productType: 1, isBusiness: id > 200, amount: 300, nights: 1, ...more }),
    spend: (id: number, yuan: number) => spendCoupon(world, member, id, yuan),
  }
}
const refused = { refusal: expect.any(String) }

test.each<[string, number, Partial<Purchase>, object]>([
  ['at its threshold', 101, {}, { yuan: 50 }],
  ['below its threshold', 101, { amount: 299 }, refused],
  ['worth more than the order', 102, { amount: 12 }, { yuan: 12 }],
  ['a personal one on business', 102, { isBusiness: true }, refused],
  ['for another product', 102, { productType: 5 }, refused],
  ['excluded at an agreement price', 103, { isAgreementPrice: true }, refused],
  ['for a longer stay', 105, {}, refused],
  ['not yet in force', 106, {}, refused],
  ['expired', 122, {}, refused],
  ['a percentage, halves up', 232, { base: 250 }, { yuan: 13 }],
])('a coupon %s', (_, id, purchase, outcome) => {
  expect(wallet().price(id, purchase)).toMatchObject(outcome)
})

test('the hotel group\'s coupon serves once its membership is bound', () => {
  const { member, price } = wallet()
  expect(price(104)).toEqual(refused)
  member.customer.IsSupplierMemberContrasts = [{ SupplierType: 10, IsSupplierMemberContrast: true }]
  expect(price(104)).toMatchObject({ yuan: 15 })
})

test('a coupon serves once, a percentage until its balance is gone, and both come back', () => {
  const { price, spend } = wallet()
  const giveBack = [spend(102, 30), spend(232, 50)]
  expect([price(102), price(232)]).toMatchObject([refused, { yuan: 10 }])
  spend(232, 10)
  expect(price(232)).toEqual(refused)
  giveBack.forEach(give => give())
  expect([price(102), price(232, { amount: 2000 })]).toMatchObject([{ yuan: 30 }, { yuan: 50 }])
})
