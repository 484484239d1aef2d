import { expect, test } from 'vitest'
import { chargesOf, type Purchase, sumOfCharges } from './priceDetail'
import { depthAfterChange, depthOfList } from './wayBack'

const leg = (lineType: number, own?: Partial<Purchase['legs'][number]>) =>
  ({ lineType, fare: 300.1, taxes: 0, hasPremium: false, stopnum: 1, ...own })
const premium = { hasPremium: true }
const fee = (ServiceModel: number, stopnum = 1) => ({ fee: { ServiceModel, ServicePrice: 10 }, stopnum })
const insurances = [
  { InsuranceId: 1, InsuranceName: '意外险', InsuranceType: 1, SalsePrice: 20, IsSelect: true },
  { InsuranceId: 2, InsuranceName: '延误险', InsuranceType: 2, SalsePrice: 5, IsSelect: true },
]

test.each([
  [[leg(0)], 3, 900.3],
  [[leg(0, fee(2, 2))], 3, 960.3],
  [[leg(0, fee(1, 2))], 3, 910.3],
  [[leg(0, fee(1))], 0, 0],
  [[leg(1, fee(2)), leg(2, fee(1))], 3, 1840.6],
])('fares and fees %#', (legs, count, total) => {
  expect(sumOfCharges(chargesOf({ legs, count, insurances: [] }))).toBe(total)
})

test.each([
  [[leg(0)], ['意外险 20×2', '延误险 5×2'], 650.2],
  [[leg(0, premium)], ['意外险 0×2'], 696.2],
  [[leg(1), leg(2)], ['意外险 40×2', '延误险 10×2'], 1300.4],
  [[leg(1), leg(2, premium)], ['去程意外险 20×2', '返程意外险 0×2'], 1336.4],
  [[leg(1, premium), leg(2)], ['去程意外险 0×2', '返程意外险 20×2'], 1336.4],
  [[leg(1, premium), leg(2, premium)], ['意外险 0×4'], 1392.4],
])('insurances beside the premium service %#', (legs, lines, total) => {
  const charges = chargesOf({ legs, count: 2, premiumPrice: 48, insurances })
  expect(charges.Insurance.map(({ Name, SalsePrice, count }) => `${Name} ${SalsePrice}×${count}`)).toEqual(lines)
  expect(sumOfCharges(charges)).toBe(total)
})

const over = { Resonid: 131 }
test.each([
  [[{}], { list: 2, out: 1, back: 1 }],
  [[over], { list: 3, out: 3, back: 3 }],
  [[{}, {}], { list: 2, out: 4, back: 1 }],
  [[over, {}], { list: 2, out: 5, back: 1 }],
  [[over, over], { list: 3, out: 6, back: 2 }],
])('pages back %#', (seats, depths) => {
  expect({ list: depthOfList(seats), out: depthAfterChange(seats, true), back: depthAfterChange(seats, false) }).toEqual(depths)
})
