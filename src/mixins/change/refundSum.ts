import { promise } from '@/mixins/common/commitment'
import { termsAtTap } from '@/mixins/orders/afterSales'

/** Called at the tap. `read` loads the sum that comes back again. */
export const refundSum = (sum: () => number | undefined, read: () => Promise<unknown>) => termsAtTap({
  what: '可退金额',
  act: '提交',
  read,
  isKept: promise(() => ({ 预计可退金额: sum() === undefined ? '未知' : `￥${sum()}` })),
})
