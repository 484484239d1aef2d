import { Toast } from '@/common/feedback'

/** One link in a chain of checks: `passes(a, '…') && passes(b, '…')` tells the user of the first that fails. */
export function passes(condition: unknown, message: string): boolean {
  if (!condition) Toast(message)
  return !!condition
}
