import { Toast } from '@/common/feedback'
import { handOver } from '@/common/handOver'

/** From the form to the new ticket's page. */
export const isJustFiled = handOver<true>()

/** What was saved stands even if the load fails. */
export async function loadThenTell(load: () => Promise<unknown>, success: string) {
  await load().catch(() => {})
  Toast(success)
}
