import { expect, test } from 'vitest'
import { type ChipOptions, chipsOf, chosenBy, sortTabs, tapTab } from './sortAndChips'

const nothingMore = { needTravelToolsType: false, needCommolyUsed: false, IsOnlyHaveTicket: false }
const everything = { needTravelToolsType: true, needCommolyUsed: true, IsOnlyHaveTicket: true }

test.each<[options: ChipOptions, labels: string]>([
  [{ productType: 5, ...nothingMore }, '仅看直飞 上午飞 下午飞 晚上飞'],
  [{ productType: 5, ...everything }, '优质航班 仅看直飞 大机型 上午飞 下午飞 晚上飞'],
  [{ productType: 6, ...nothingMore }, '上午 下午 晚上'],
  [{ productType: 6, ...everything }, '常乘车次 仅看有票 高铁动车 上午 下午 晚上'],
  [{ productType: 0, ...nothingMore, needCommolyUsed: true }, '常飞航班/常乘车次 仅看有票 上午 下午 晚上'],
])('each product has its chips: %j', (options, labels) => {
  expect(chipsOf(options).filter(({ isShow }) => isShow).map(({ label }) => label).join(' ')).toBe(labels)
})

test('a tab reverses its order, and begins with its first after another', () => {
  const [departure, duration] = sortTabs[6]!
  const taps = [duration, duration, duration, departure, departure]
  let sortValue = 0
  expect(taps.map(tab => (sortValue = tapTab(tab!, sortValue)))).toEqual([5, 6, 5, 0, 1])
})

test('the page says which chips are on', () => {
  const train = chipsOf({ productType: 6, ...everything })
  expect(chosenBy([{ type: 1, value: true }, { type: 2, value: '3' }, { type: 2, value: 1 }, { type: 0 }, { type: 9 }], train))
    .toEqual(['IsOnlyHaveTicket', [1, 2], 3])
  const flight = chipsOf({ productType: 5, ...everything })
  expect(chosenBy([{ type: 1, value: 'bigFlight' }, { type: 3 }, { type: 4 }], flight)).toEqual(['commonlyUsed', 1, 'bigFlight'])
  // No chip is for the hours before six.
  expect(chosenBy([{ type: 2, value: '1' }], flight)).toEqual([])
  expect(chosenBy([], train)).toEqual([])
})
