import type { Settings } from '@/common/settings'

export const required = 1

/** What the enterprise asks of a payment by business card. Each is 0 (hidden), `required` or 2 (optional). */
export function controlFields({ isWriteReasonRequiredInfo = [] }: Settings = {}) {
  const [type = 0, description = 0, customer = 0, pictures = 0, application = 0] = isWriteReasonRequiredInfo
  return { type, description, customer, pictures, application }
}
