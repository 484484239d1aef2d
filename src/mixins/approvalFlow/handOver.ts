import { navigateTo } from '@/kit/page'
import type { CustomerBaseInfo } from '@/common/endpoints/member/profile'
import { globalData } from '@/common/globalData'
import { takeSetting } from '@/common/settings'

/** An approver comes with `Customer`, a companion with his id and name. */
export interface ChosenEmployee extends CustomerBaseInfo {
  isSelect?: boolean
  CustomerId?: string
  Name?: string
}

declare module '@/common/settings' {
  interface Settings {
    selTogetherPassengerList?: ChosenEmployee[]
  }
}
declare module '@/common/globalData' {
  interface GlobalData {
    /** Among whom an approver is chosen. */
    designatedPersons?: string[]
    /** Who is ticked at first, and how many the page says may be. */
    checkCustomerId?: string
    checkCustomermaxCount?: number
  }
}

export const takeApprover = () => takeSetting('selTogetherPassengerList')?.[0]

export const asApprover = ({ Customer }: ChosenEmployee) =>
  ({ AuditorId: Customer?.MemberId ?? '', AuditorName: Customer?.CustomerName ?? '', AuditorMobile: Customer?.CustomerPhone ?? '' })

export function chooseApprover(designatedPersons: string[]) {
  // Whom another page has left there is not a choice.
  takeApprover()
  globalData.designatedPersons = designatedPersons
  navigateTo('/pages/common2.0/selectEmployees')
}
