import type { EnterpriseEmployee } from '@/common/endpoints/member'
import { handOver } from '@/common/handOver'

/** Whom the employee form is to edit. His phone and identity numbers stay out of its address. */
export const editedEmployee = handOver<EnterpriseEmployee | undefined>()
