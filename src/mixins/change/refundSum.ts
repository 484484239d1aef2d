import { promise } from '@/mixins/common/commitment'

/** The nearer the departure, the less comes back: before a refund is sent, its sum is read again, and the user is asked about another. */
export function refundSumMixin(sum: () => number | undefined, read: () => Promise<unknown>) {
  let isReading = false
  return async () => {
    if (isReading) return false
    isReading = true
    const isKept = promise(() => ({ 预计可退金额: sum() === undefined ? undefined : `￥${sum()}` }))
    // If that fails, the refund itself tells why.
    await read().catch(() => {})
    isReading = false
    return isKept()
  }
}
