import { expect, test } from 'vitest'
import { asTime } from '@/common/calendar/date'
import type { CarOffer, CarPrices } from '@/common/endpoints/car/prices'
import type { LngLat } from '@/components/map/engine'
import { linkedColumns } from '@/componentsV3/common/nv-roller/linkedColumns'
import { asReasonGroups } from './cancellation'
import { bucketOf, routeTexts, trafficRuns } from './mapRules'
import { amountOf, getCountdown, payerTip } from './orderTexts'
import { formatDate, timeColumns, wheelsOf } from './pickTimer'
import { timeText } from './timeText'
import { barForInsurance, cancelCheckedInsurance, isAllSelected, setPriceCheckedByCarType, summaryOf } from './priceList'

test.each([
  [999, 30, 2, '999米', 1],
  [1000, 119, 4, '0.8公里', 1],
  [2000, 600, 3, '1.8公里', 8],
])('%i m in %i s as line type %i', (distance, duration, type, text, time) => {
  expect(routeTexts({ distance, duration }, type)).toEqual({ distance: text, time })
})

test('the map is fitted by buckets, and traffic is coloured in runs', () => {
  expect([5200, 5100, 4900, 100].map(bucketOf)).toEqual([5, 5, 4, undefined])
  const segments = ['拥堵', '拥堵', '严重', '缓行', '畅通', '严重', '缓行'].map((status, at) => ({ status, path: [[at, 0] as LngLat] }))
  expect(trafficRuns(segments).map(({ color, path }) => [color, path.length])).toEqual([['price', 3], ['warm', 1], ['warm', 1]])
})

test('the counter', () => {
  expect([-2000, 999, 1000, 65_000, 3_600_000].map(getCountdown)).toEqual(['', '', '00:01', '01:05', '01:00:00'])
})

test.each([
  ['14:07', '2024-05-20 14:40', '05月20日 今天 14时 40分'],
  ['14:10', '2024-05-20 14:40', '05月20日 今天 14时 40分'],
  ['14:21', '2024-05-20 15:00', '05月20日 今天 15时 00分'],
  ['23:40', '2024-05-21 00:10', '05月21日 明天 00时 10分'],
])('at %s the earliest appointment is %s', (clock, time, text) => {
  const now = asTime(`2024-05-20 ${clock}:30`)
  const columns = timeColumns(now)
  const roller = linkedColumns(() => columns)
  void roller.start([])
  expect(formatDate(roller.chosen)).toBe('')
  void roller.turn(1, roller.wheels[1]!.entries[1]!.value)
  expect([formatDate(roller.chosen), timeText(time, now)]).toEqual([time, text])
  void roller.start(wheelsOf('2024-05-24 09:30'))
  expect(timeText(formatDate(roller.chosen), now)).toBe('5月24日 周五 09时 30分')
})

function quote(more: CarPrices, ...ranges: [number, number][]) {
  const CarPriceList = ranges.map(([CarPrice, CarMaxPrice]) =>
    ({ CarPrice, CarMaxPrice, IsSelected: true, IsCanSelected: true }) as CarOffer)
  const type = { CarType: '经济型', CarTypeId: 1, IsCanSelected: true, IsLimit: true, CarPriceList }
  return { type, prices: { PriceList: [type], CarInsurance: { Price: 2 }, ...more } }
}

test.each([
  [{ ExpendPrice: -1, IsCanSelfPay: true }, false, '15~30.50', ''],
  [{ ExpendPrice: 20, IsCanSelfPay: true }, false, '15~30.50', '0~10.50'],
  [{ ExpendPrice: 16, IsCanSelfPay: true }, true, '17~32.50', '1.00~16.50'],
  [{ ExpendPrice: 20 }, false, '15~30.50', ''],
])('the summary under %j, insured %s', (more, isInsured, estimate, selfPay) => {
  expect(summaryOf(quote(more, [15, 18], [25, 30.5]).prices, { isInsured })).toMatchObject({ estimate, selfPay })
})

test('a kind of reasons for a cancellation may have none', () => {
  expect(asReasonGroups([{ TypeInfo: '司机原因' }])).toEqual([{ title: '司机原因', list: [] }])
})

test('a car type may have no offers', () => {
  const { type, prices } = quote({ ExpendPrice: 20 }, [15, 18])
  const PriceList = [{ ...type, CarPriceList: undefined }, type]
  barForInsurance({ ...prices, PriceList }, 2)
  expect(summaryOf({ ...prices, PriceList }).checkPriceList).toHaveLength(1)
  expect(PriceList.map(isAllSelected)).toEqual([false, true])
})

test('the insurance bars what the enterprise no longer covers, until it is cleared', () => {
  const { type, prices } = quote({ ExpendPrice: 20 }, [15, 18], [15, 19])
  const marks = () => type.CarPriceList.map(offer => [offer.IsCanSelected, offer.IsSelected])
  barForInsurance(prices, 2)
  expect(marks()).toEqual([[true, true], [false, false]])
  cancelCheckedInsurance(prices)
  expect(marks()).toEqual([[true, true], [true, false]])
  setPriceCheckedByCarType(type)
  expect(summaryOf(prices).checkPriceList).toHaveLength(2)
  setPriceCheckedByCarType(type)
  expect(summaryOf(prices).checkPriceList).toEqual([])
})

test('amounts that come as texts are compared and added as amounts', () => {
  const { prices } = quote({ ExpendPrice: -1 }, [110, 120], [9.5, 12])
  const texts: CarPrices = JSON.parse(JSON.stringify(prices), (_, value) => typeof value === 'number' ? String(value) : value)
  barForInsurance(texts, 2)
  expect(summaryOf(texts, { onlyChoosable: true }).estimate).toBe('9.50~120')
})

test('the estimate of an order that was cancelled for free is not shown as paid, nor is what a broken-off ride still costs', () => {
  expect([42, 43].map(orderStatus => amountOf({ orderStatus, totalPrice: 25 }, false))).toEqual(['0', '￥25'])
  const brokenOff = { orderStatus: 45, totalPrice: 18 }
  expect([amountOf(brokenOff, false, true), payerTip(brokenOff, true).text]).toEqual(['￥18', '(待支付)'])
})
