import { afterEach, expect, test, vi } from 'vitest'
import { checkoutSteps, checkTips } from './bar/checkoutSteps'
import { feeGroups, sharesText } from './bar/feeLines'
import { offeredInsurances } from './extras/offers'
import { linesOf, markAmounts } from './serviceLines'

afterEach(() => void vi.useRealTimers())

test('the overlay ticks a step with each beat, the last only on success, and can open again while it closes', () => {
  vi.useFakeTimers()
  const { state, open, close } = checkoutSteps(() => checkTips(1, true).length)
  const after = (ms: number) => vi.advanceTimersByTime(ms) && { ...state }
  open()
  expect(after(529)).toEqual({ visible: true, show: true, index: 0 })
  expect(after(1).index).toBe(1)
  expect(after(5000).index).toBe(2)
  close(true)
  expect(after(499)).toEqual({ visible: true, show: true, index: 3 })
  expect(after(1).show).toBe(false)
  open()
  expect(after(600)).toEqual({ visible: true, show: true, index: 1 })
  close(false)
  expect(after(500)).toEqual({ visible: false, show: false, index: 0 })
})

test('a price detail reads without binary noise, and without its empty groups', () => {
  const FeeDetailList = [
    { Title: '房费', FeeType: 100, SubFeeLDetailist: [{ Title: '大床房', Days: 2, Quantity: 1, UnitPrice: 300 }] },
    { Title: '优质服务', SubFeeLDetailist: [] },
    { Title: '保险费用', TotalAmount: 3 * 9.9, SubFeeLDetailist: [{ Title: '意外险', Quantity: '3人', UnitPrice: 9.9 }] },
    { Title: '积分', FeeType: 500, TotalAmount: 1000, SubFeeLDetailist: [{ Title: '积分抵扣', Quantity: 1, UnitPrice: '-10', Ext: 1000 }] },
  ]
  expect(feeGroups({ TotalAmount: 0, FeeDetailList }).map(({ total, lines }) => [total, lines[0]!.amount]))
    .toEqual([['', '2晚×1间×￥300'], ['共 ￥29.7', '3人×￥9.9'], ['', '1000分 (-￥10)']])
  expect(sharesText({ TotalAmount: 60, AmountOfPersonal: 60, AmountOfCompany: 0 })).toBe('(个人支付: ￥60)')
})

test('amounts in a description are marked with their units, and markup stays text', () => {
  const marked = linesOf('意外最高80万\\n<b>延误赔￥20.5元').map(line => markAmounts(line).map(({ text, isAmount }) => isAmount ? `[${text}]` : text))
  expect(marked).toEqual([['意外最高', '[80万]'], ['<b>延误赔', '[￥20.5元]']])
})

test.each([[0, 0, 2], [0, 1, 1], [2, 1, 2], [2, 2, 1]])('trip kind %d, %d premium services: %d insurances', (kind, services, count) => {
  const insurances = [1, 2].map(InsuranceType => ({ InsuranceId: InsuranceType, InsuranceType, InsuranceName: '', SalsePrice: 30 }))
  expect(offeredInsurances(insurances, kind, services)).toHaveLength(count)
})
