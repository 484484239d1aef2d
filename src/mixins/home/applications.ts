import { computed } from 'vue'
import {
  type ApplicationsParams,
  GetExternalOrderInfos,
  GetExternalOrderInfosForIndex,
} from '@/common/endpoints/applications/applications'
import { succeeded } from '@/common/refusals'
import { askForMember, GetResultState } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { GetSettings } from '@/common/settings'
import { type ShownApplication, useHomeStore } from '@/common/store/home'
import { withTripFields } from '@/mixins/applications/trips'
import { knownMixin } from '@/mixins/common/known'

/** The member's travel applications. */
export function homeApplications() {
  const home = useHomeStore()
  const applications = knownMixin(async () => {
    const { ProcessInstanceId, isOpenBonusPoints, MemberInfo } = GetSettings()
    const params: ApplicationsParams = { ExternalIdList: ProcessInstanceId ? [ProcessInstanceId] : [] }
    const reply = await (isOpenBonusPoints
      ? askForMember(GetExternalOrderInfos, { ...params, PassengerMemberIdList: [MemberInfo!.MemberId!], IsAll: true })
      : askForMember(GetExternalOrderInfosForIndex, params))
    home.setHome({ extendOrderList: (succeeded(reply).Data.ProcessInstanceList ?? []).map(withTripFields) })
  })

  return {
    extendOrderList: computed(() => home.extendOrderList ?? []),
    exetendOrderIsLoaded: computed(() => !!home.extendOrderList || !!applications.failure),
    applicationsFailure: computed(() => home.extendOrderList ? undefined : applications.failure),
    getApplyList: applications.load,
  }
}

/** The applications that cover one product; undefined when the request fails. */
export async function getApplicationsFor(ProductType: number): Promise<ShownApplication[] | undefined> {
  const { ProcessInstanceId, MemberInfo } = GetSettings()
  const track = $Sensors.requestTrackCurry()
  const reply = await askForMember(GetExternalOrderInfos, {
    ExternalIdList: ProcessInstanceId ? [ProcessInstanceId] : [],
    PassengerMemberIdList: [MemberInfo!.MemberId!],
    ProductType,
    IsAll: true,
  })
  if (reply) track('获取第三方出差单', GetExternalOrderInfos)
  return GetResultState(reply) ? (reply!.Data?.ProcessInstanceList ?? []).map(withTripFields) : undefined
}
