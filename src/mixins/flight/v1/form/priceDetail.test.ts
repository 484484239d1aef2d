import { expect, test } from 'vitest'
import type { FlightInsurance } from '@/common/endpoints/flight/orderFormTypes'
import { chargesOf, insurancesOf, type Purchase, sumOfCharges } from './priceDetail'
import { depthAfterChange, depthOfList } from './wayBack'

const leg = (lineType: number, own?: Partial<Purchase['legs'][number]>) => ({ lineType, fare: 300.1, taxes: 0, stopnum: 1, ...own })
const pack = (SalePrice = 48) => ({ premium: { ProductId: 1, Title: '', SalePrice } })
const fee = (ServiceModel: number, stopnum = 1) => ({ fee: { ServiceModel, ServicePrice: 10 }, stopnum })
const insurance = (InsuranceId: number, InsuranceName: string, SalsePrice: number, more: Partial<FlightInsurance> = {}) =>
  ({ InsuranceId, InsuranceName, SalsePrice, InsuranceType: 2, IsSelect: true, ...more })

test.each([
  [[leg(0)], 3, 900.3],
  [[leg(0, fee(2, 2))], 3, 960.3],
  [[leg(0, fee(1, 2))], 3, 910.3],
  [[leg(0, fee(1))], 0, 0],
  [[leg(1, fee(2)), leg(2, fee(1))], 3, 1840.6],
])('fares and fees %#', (legs, count, total) => {
  expect(sumOfCharges(chargesOf({ legs, count, insurances: [] }))).toBe(total)
})

test.each<[string, Purchase['legs'], string[], number[][], number]>([
  ['no pack', [leg(0)], ['意外险 20×2', '延误险 5×2'], [[1, 2]], 650.2],
  ['a pack', [leg(0, pack())], ['意外险 0×2'], [[1]], 696.2],
  ['no packs', [leg(1), leg(2)], ['意外险 40×2', '延误险 10×2'], [[1, 2], [1, 2]], 1300.4],
  ['a pack back', [leg(1), leg(2, pack())], ['去程意外险 20×2', '返程意外险 0×2', '去程延误险 5×2'], [[1, 2], [1]], 1346.4],
  ['a pack out', [leg(1, pack()), leg(2)], ['去程意外险 0×2', '返程意外险 20×2', '返程延误险 5×2'], [[1], [1, 2]], 1346.4],
  ['two packs', [leg(1, pack()), leg(2, pack(60))], ['意外险 0×4'], [[1], [1]], 1416.4],
])('insured with %s: what is listed is what is sent and summed', (_, legs, lines, sent, total) => {
  const insurances = [insurance(1, '意外险', 20, { InsuranceType: 1 }), insurance(2, '延误险', 5)]
  const charges = chargesOf({ legs, count: 2, insurances })
  expect(charges.Insurance.map(({ Name, SalsePrice, count }) => `${Name} ${SalsePrice}×${count}`)).toEqual(lines)
  expect(legs.map(leg => insurancesOf(leg, insurances).map(({ InsuranceId }) => InsuranceId))).toEqual(sent)
  expect(sumOfCharges(charges)).toBe(total)
})

test('beside a pack, what nobody can refuse is still listed, summed and sent', () => {
  const insurances = [insurance(1, '综合险', 15, { IsMustBuy: true }), insurance(2, '赠险', 0, { Worth: 10 }), insurance(3, '延误险', 5)]
  const legs = [leg(0, pack())]
  expect(insurancesOf(legs[0]!, insurances)).toEqual(insurances.slice(0, 2))
  expect(sumOfCharges(chargesOf({ legs, count: 1, insurances }))).toBe(363.1)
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
