import { promise } from '@/mixins/common/commitment'

/**
 * The nearer the departure, the less comes back: before a refund is sent, its sum is read again, and the user is asked about another,
 * or where nobody can tell it.
 */
export function refundSumMixin(sum: () => number | undefined, read: () => Promise<unknown>) {
  return async () => {
    let isLost = false
    const isKept = promise(() => ({ 预计可退金额: isLost || sum() === undefined ? '未知' : `￥${sum()}` }))
    // Where the service refuses, the refund itself tells why.
    await read().catch(error => (isLost = error === null))
    return isKept()
  }
}
