import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import type { NamedTraveller } from '@/common/endpoints/orderForm/types'
import { askForMember, GetResultState } from '@/common/request'
import { changeSettings, isBusinessBooking } from '@/common/settings'
import type { ExternalParam, TravelApplyBill } from '@/mixins/applications/handOver'
import { simplify } from '../applicationRules'

export const tripOf = ({ departDate, BackDate, ProductType, OrgCity, DstCity, TicketModel }: ExternalParam) =>
  ({ TravelDate: departDate ?? '', BackDate: BackDate ?? '', ProductType, OrgCity: OrgCity ?? '', DstCity: DstCity ?? '', TicketModel })

/** Keeps the settings record's `applyData`, the applications that go from page to page. */
export const externalOrderHelper = {
  /** Those that concern one of the passengers. */
  simplify(applications: TravelApplyBill[] = [], passengers: NamedTraveller[]) {
    const applyData = simplify(applications, passengers)
    changeSettings({ applyData })
    return applyData
  },

  /** Looks the passengers' applications up; a failure says nothing. A train's query names its `TicketModel`. */
  async getExternalOrderInfos(query: ExternalParam & { personList?: NamedTraveller[] }, callback?: (found: TravelApplyBill[]) => void) {
    const persons: NamedTraveller[] = query.personList ?? []
    const named = persons.filter(({ Name }) => Name)
    if (!isBusinessBooking() || !named.length) return
    const reply = await askForMember(GetExternalOrderInfos, {
      ...tripOf(query),
      TravelPassengerList: named.flatMap(({ Name }) => Name ?? []),
      PassengerMemberIdList: named.flatMap(({ CustomerId }) => CustomerId || []),
      IsAll: !!query.IsAll,
    })
    if (!GetResultState(reply)) return
    const applyData = (reply?.Data?.ProcessInstanceList ?? []).map(application => ({ ...application, isSelect: true }))
    changeSettings({ applyData })
    callback?.(applyData)
  },

  clearApplyBills: () => void changeSettings({ applyData: [] }),

  matchTravelCheck: (applications: TravelApplyBill[] = []) => applications.every(({ IsMatchTravel }) => IsMatchTravel),
}
