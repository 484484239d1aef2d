import { choice, gift } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import type { ChosenApprover } from './approvalFlow'

/** For which level an approver is chosen, and among whom. */
export interface OpenLevel {
  AuditLevel?: number
  designatedPersons: string[]
  /** Who is ticked when the page opens. */
  checkCustomerId?: string
  /** How many approvers the level takes, as its page tells; 1 if absent. */
  checkCustomermaxCount?: number
}
export const openLevel = gift<OpenLevel>('openLevel')
export const chosenApprover = choice<ChosenApprover>('approver')

export const chooseApprover = (level: OpenLevel) => openLevel.give(level, () => navigateTo('/pages/common2.0/selectEmployees'))
