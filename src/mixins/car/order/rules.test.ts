import { afterEach, expect, test, vi } from 'vitest'
import type { CarOffer, CarTypeGroup } from '@/common/endpoints/car/prices'
import type { AppConfig } from '@/common/store/config'
import { linkedColumns } from '@/componentsV3/common/nv-roller/linkedColumns'
import { needsReason } from '../useTypes'
import { buttonsOf, moneySuffix } from './rideTexts'
import { calculateSelectedPrice, carTypesOf, selfPayText } from './selection'
import { pickedTime, useTimeColumns, wheelsAt } from './useTime'

afterEach(() => void vi.useRealTimers())

const group = (CarType: string, ...offers: [supplier: number, price: number][]) => ({
  CarType,
  CarPriceList: offers.map(([CarSupplier, CarPrice]) => ({ CarSupplier, CarPrice, IsSelected: true, IsCanSelected: true }) as CarOffer),
}) as CarTypeGroup

test.each([
  [group('', [3, 0]), { minPrice: 0, maxPrice: 0, isOnlyDidi: true }],
  [group('', [3, 0], [3, 18]), { minPrice: 0, maxPrice: 18, isOnlyDidi: true }],
  [group('', [3, 0], [11, 23], [12, 9.5]), { minPrice: 9.5, maxPrice: 23, isOnlyDidi: false, isIncludeDidi: true, checkPriceCount: 3 }],
])('DiDi\'s 0 counts only among its own offers: %#', (chosen, summary) => expect(calculateSelectedPrice([chosen])).toMatchObject(summary))

test.each([[29.5, 32, '9.5～12.0'], [15, 25, '0～5.0'], [25, 25, '5.0'], [15, 20, '']])(
  'of %d to %d with 20 from the enterprise the rider pays "%s"',
  (least, most, text) => expect(selfPayText(least, most, 20)).toBe(text),
)

test('the chosen car types are named', () => {
  expect(carTypesOf([group('甲', [1, 1]), group('乙', [1, 1]), group('丙'), group('丁', [1, 1])])).toBe('甲、乙及丁')
  expect(carTypesOf([group('甲', [1, 1])])).toBe('甲')
})

test.each([
  [{ orderStatus: 30, CompanyPaid: 30 }, { text: '(需企业支付)' }],
  [{ orderStatus: 31, CompanyPaid: 20, PersonalPaid: 10, PersonalIsPayFinish: true }, { text: '(已自付', amount: 10 }],
  [{ orderStatus: 43, PersonalPaid: 30 }, { text: '(需全额自付)' }],
  [{ orderStatus: 42, CompanyPaid: 30 }, undefined],
])('who pays %j', (detail, suffix) => expect(moneySuffix({ totalPrice: 30, ...detail })).toEqual(suffix))

test('buttons keep the service\'s order and leave out unknown codes', () => {
  expect(buttonsOf([60, 30, 7, 40], 10).map(({ text }) => text)).toEqual(['取消用车', '联系司机'])
})

test.each([[1, undefined, '1', true], [1, 2, '1', false], [1, 2, '1,2', true], [1, 3, '3', false], [2, 1, '1', false], [3, 0, '', true]])(
  'use type %d in scene %s under code "%s" needs a reason: %s',
  (UseType, SceneType, carReasonRequiredCode, needs) =>
    expect(needsReason({ UseType, SceneType }, { carReasonRequiredCode } as AppConfig)).toBe(needs),
)

test('the time picker offers no past time at a later opening, and starts at the chosen one', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 16, 10, 20) })
  const columns = useTimeColumns(3)
  const roller = linkedColumns(() => columns)
  await roller.start([])
  expect(pickedTime(roller.chosen)).toEqual({ timeVal: '', timeValFormat: '现在出发' })
  await roller.turn(1, 10)
  expect(pickedTime(roller.chosen).timeVal).toBe('2026-03-16 10:50')

  vi.setSystemTime(new Date(2026, 2, 16, 10, 40))
  await roller.start([])
  expect(roller.wheels[1]!.entries.slice(0, 2).map(({ text }) => text)).toEqual(['现在', '11点'])
  await roller.start(wheelsAt('2026-03-18 05:30'))
  expect(pickedTime(roller.chosen)).toEqual({ timeVal: '2026-03-18 05:30', timeValFormat: '03月18日 后天 凌晨05:30' })
})
