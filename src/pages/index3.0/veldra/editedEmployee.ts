import type { EnterpriseEmployee } from '@/common/endpoints/enterprise/employees'
import { handOver } from '@/common/handOver'

/** The employee to edit, handed over in memory to keep phone and identity numbers out of the URL. */
export const editedEmployee = handOver<EnterpriseEmployee | undefined>()
