import { watch } from 'vue'
import { dateHelper } from '@/common/calendar/date'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { answerMixin } from '@/mixins/common/answer'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'

/** The travel applications of a meal, whose one traveller is the member. */
export function mealApplicationsMixin(kit: BookingValidation) {
  function diner() {
    const { CustomerName, MemberName = '', MemberId = '' } = GetSettings().MemberInfo ?? {}
    return { Name: CustomerName || MemberName, CustomerId: MemberId, NeedTravelForm: kit.NeedTravelForm }
  }
  kit.travellersOf = () => [diner()]

  function trip() {
    const { Name, CustomerId } = diner()
    const today = dateHelper.getCurrentTime('YYYY-M-D')
    return {
      TravelPassengerList: [Name].filter(Boolean),
      TravelDate: today,
      ProductType: kit.productType,
      IsAll: false,
      departDate: today,
      PassengerMemberIdList: [CustomerId].filter(Boolean),
      ExternalIdList: [kit.ProcessInstanceId].filter(Boolean),
    }
  }

  const proposal = answerMixin(
    () => kit.isTravelBussiness && kit.NeedTravelForm ? trip() : undefined,
    params => $request({ apiName: GetExternalOrderInfos, params, config: { notNeedAbort: true } }).then(
      ({ Data }) => Data?.ProcessInstanceList ?? [],
      (refusal) => {
        Toast(refusalText(refusal, ''))
        throw refusal
      },
    ),
  )
  // A meal has no journey that an application could fit: the service names the one that counts first.
  watch(() => proposal.value, found => found && kit.propose(found.slice(0, 1)), { flush: 'sync' })

  function selectBusinessTrip() {
    kit.openApplications([diner()], {}, trip())
  }

  return { selectBusinessTrip, demandApplication: proposal.demand, checkApplyForm: () => kit.checkApplyForm([diner()]) }
}
