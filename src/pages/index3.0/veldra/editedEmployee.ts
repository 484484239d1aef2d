import { gift } from '@/kit/draft'
import type { EnterpriseEmployee } from '@/common/endpoints/enterprise/employees'

/** Phone and identity numbers stay out of the URL. */
export const editedEmployee = gift<EnterpriseEmployee>('employee')
