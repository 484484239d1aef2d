import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { startService } from '../../../service/testing'
import { feedbackFixed, type FeedbackFixedProps } from './feedbackFixed'

beforeEach(() => {
  vi.useFakeTimers()
  startService()
  useCommonStore().updateEnterpriseInfo({ serviceType: 2 })
})
afterEach(() => void vi.useRealTimers())

const showPopup = vi.fn()
function open(props: FeedbackFixedProps) {
  showPopup.mockClear()
  return openPage(() => feedbackFixed(props, showPopup))
}

test('a half-hidden button only comes back, and the next tap opens the choice', () => {
  const help = open({ fixed: true })
  vi.advanceTimersByTime(2000)
  help.openPopup()
  expect([help.isHalfHidden.value, showPopup.mock.calls.length]).toEqual([false, 0])
  vi.advanceTimersByTime(1999)
  help.openPopup()
  vi.advanceTimersByTime(9999)
  expect([help.isHalfHidden.value, showPopup.mock.calls.length]).toEqual([false, 1])
  help.hideHalf()
  vi.advanceTimersByTime(2000)
  expect(help.isHalfHidden.value).toBe(true)
})

test('in a bar every tap opens the choice', () => {
  const help = open({ fixed: false })
  vi.advanceTimersByTime(2000)
  help.openPopup()
  expect(showPopup).toHaveBeenCalledOnce()
})

test.each([
  ['1004', '1083'],
  ['1005', '1020'],
  ['', '1082'],
])('edition "%s" on platform %s goes straight to help', (agentPlatId, platId) => {
  useCommonStore().updateEnterpriseInfo({ agentPlatId, serviceType: 2 })
  changeSettings({ platId })
  void open({ fixed: true }).openPopup()
  expect([dialogs.modals.length, showPopup.mock.calls.length]).toEqual([1, 0])
})

test('a complaint names the order, if there is one', () => {
  open({ productType: 5 }).goFeedback()
  expect(addressOf(currentPage()!)).toBe('/pages/my2.0/feedback/edit')
  open({ productType: 5, orderNo: 'F1' }).goFeedback()
  expect(addressOf(currentPage()!)).toBe('/pages/my2.0/feedback/edit?orderNo=F1&productType=5')
})
