import { afterEach, expect, test, vi } from 'vitest'
import { type AppSwitch, payInAlipay } from './alipay'

afterEach(() => vi.useRealTimers())

const order = 'app_id=1&sign=a%2Bb'
const answer = (ResultStatus: string) => `our.app://safepay/?${encodeURIComponent(JSON.stringify({ memo: { ResultStatus } }))}`

test.each([
  ['iOS', answer('9000'), 'paid'],
  ['iOS', answer('6001'), 'unpaid'],
  ['iOS', answer('8000'), 'unknown'],
  ['iOS', 'our.app://safepay/?%', 'unknown'],
  ['iOS', answer('9000').replace('safepay', 'other'), 'unknown'],
  ['Android', undefined, 'unknown'],
] as const)('on %s, coming back by %s is %s', async (system, address, outcome) => {
  vi.useFakeTimers()
  let listener: ((address?: string) => void) | undefined
  let opened = ''
  const shell: AppSwitch = {
    system,
    scheme: 'our.app',
    async onReturn(hear) {
      listener = hear
      // Left over from an earlier payment.
      hear(answer('9000'))
      return () => (listener = undefined)
    },
    async openAddress(alipay) {
      opened = alipay
      setTimeout(listener!, 100)
      if (address) setTimeout(listener!, 200, address)
    },
  }
  const payment = payInAlipay(order, shell).then(() => 'paid', ({ isUnknown }) => isUnknown ? 'unknown' : 'unpaid')
  await vi.runAllTimersAsync()
  expect([await payment, listener]).toEqual([outcome, undefined])
  expect(opened).toContain(encodeURIComponent(order))
})
