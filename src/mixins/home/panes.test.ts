import { expect, test, vi } from 'vitest'
import { openPage } from '@/kit/page'
import { changeSettings, type Settings } from '@/common/settings'
import { startService } from '../../../service/testing'
import { homePanes } from './panes'

test('the card opens to whom it is open, and is the second pane without the expense module', () => {
  startService().signIn('traveller')
  const withTripay = vi.fn((_go: (settings: Settings) => unknown): unknown => undefined)
  const getConsumptionList = vi.fn(async () => {})
  const panes = openPage(() => homePanes({ withTripay, getConsumptionList }))
  panes.changeSwiperIndex(2)
  expect([panes.swipercurrent.value, getConsumptionList.mock.calls.length]).toEqual([0, 0])
  withTripay.mockImplementation(go => go({}))
  panes.changeSwiperIndex(2)
  expect([panes.swipercurrent.value, getConsumptionList.mock.calls.length]).toEqual([2, 1])
  changeSettings({ needTravelBill: false })
  expect([panes.swipercurrent.value, panes.headerTabs.value.map(({ name }) => name)]).toEqual([1, ['商务消费', '商务卡']])

  changeSettings({ needTravelBill: true })
  panes.changeSwiperIndex(1)
  changeSettings({ needTravelBill: false })
  expect(panes.swipercurrent.value).toBe(0)
})
