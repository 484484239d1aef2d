import { dateHelper } from '@/common/calendar/date'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'

/** The travel applications of a meal, whose one traveller is the member. */
export function mealApplicationsMixin(kit: BookingValidation) {
  function diner() {
    const { CustomerName = '', MemberId = '' } = GetSettings().MemberInfo ?? {}
    return { Name: CustomerName, CustomerId: MemberId, NeedTravelForm: kit.NeedTravelForm }
  }

  /** Tells the picker of the day. */
  function describeTrip() {
    const { Name, CustomerId } = diner()
    const today = dateHelper.getCurrentTime('YYYY-M-D')
    const trip = {
      TravelPassengerList: [Name].filter(Boolean),
      TravelDate: today,
      ProductType: kit.productType,
      IsAll: false,
      departDate: today,
      PassengerMemberIdList: [CustomerId].filter(Boolean),
      ExternalIdList: [kit.ProcessInstanceId].filter(Boolean),
    }
    globalData.externalParam = trip
    return trip
  }

  async function getExternalOrderInfos() {
    const reply = await ask(GetExternalOrderInfos, describeTrip())
    if (!kit.isOpen()) return
    if (!GetResultState(reply)) return Toast(refusalText(reply ?? null))
    const [first] = reply?.Data?.ProcessInstanceList ?? []
    // The member may have been quicker than the service.
    if (!first || kit.instanceList.length) return
    kit.instanceList = [{ ...first, isSelect: true }]
    changeSettings({ applyData: kit.instanceList })
  }

  function selectBusinessTrip() {
    describeTrip()
    kit.openApplications([diner()])
  }

  return { getExternalOrderInfos, selectBusinessTrip, checkApplyForm: () => kit.checkApplyForm([diner()]) }
}
