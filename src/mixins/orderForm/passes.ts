import { leadToRow } from '@/kit/frame/missingRow'
import { Toast } from '@/common/feedback'

/**
 * One link in a chain of checks: `passes(a, '…') && passes(b, '…')` tells the user of the first that fails, and leads him to its row,
 * which bears the name as `data-row`. A row in one of several cards is named after its card: `passes(c, '…', '行程(2)', '到达城市')`.
 */
export function passes(condition: unknown, message: string, ...row: string[]): boolean {
  if (condition) return true
  Toast(message, 'none', row.length ? leadToRow(...row) : undefined)
  return false
}
