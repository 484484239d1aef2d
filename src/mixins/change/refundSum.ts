import { promise } from '@/mixins/common/commitment'

/**
 * The nearer the departure, the less comes back: before a refund is sent, its sum is read again, and the user is asked about another,
 * or where nobody can tell it.
 */
export function refundSumMixin(sum: () => number | undefined, read: () => Promise<unknown>) {
  let isReading = false
  return async () => {
    if (isReading) return false
    isReading = true
    let hasFailed = false
    const isKept = promise(() => ({ 预计可退金额: hasFailed || sum() === undefined ? '未知' : `￥${sum()}` }))
    await read().catch(() => (hasFailed = true))
    isReading = false
    return isKept()
  }
}
