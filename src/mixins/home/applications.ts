import { computed } from 'vue'
import { type ApplicationsParams, commonEndpoints, type TravelApplication } from '@/common/endpoints/common'
import { askForMember, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { type ShownApplication, useHomeStore } from '@/common/store/home'

/** The member's travel applications. */
export function homeApplications() {
  const home = useHomeStore()

  async function getApplyList() {
    const { ProcessInstanceId, isOpenBonusPoints, MemberInfo } = GetSettings()
    const params: ApplicationsParams = { ExternalIdList: ProcessInstanceId ? [ProcessInstanceId] : [] }
    const reply = await (isOpenBonusPoints
      ? askForMember(commonEndpoints.GetExternalOrderInfos, { ...params, PassengerMemberIdList: [MemberInfo!.MemberId!], IsAll: true })
      : askForMember(commonEndpoints.GetExternalOrderInfosForIndex, params))
    home.setHome({ extendOrderList: GetResultState(reply) ? (reply!.Data.ProcessInstanceList ?? []).map(asShown) : home.extendOrderList ?? [] })
  }

  return {
    extendOrderList: computed(() => home.extendOrderList ?? []),
    exetendOrderIsLoaded: computed(() => !!home.extendOrderList),
    getApplyList,
  }
}

/** Those that cover one product; nothing when the service does not say. */
export async function getApplicationsFor(ProductType: number): Promise<ShownApplication[] | undefined> {
  const { ProcessInstanceId, MemberInfo } = GetSettings()
  const reply = await askForMember(commonEndpoints.GetExternalOrderInfos, {
    ExternalIdList: ProcessInstanceId ? [ProcessInstanceId] : [],
    PassengerMemberIdList: [MemberInfo!.MemberId!],
    ProductType,
    IsAll: true,
  })
  return GetResultState(reply) ? (reply!.Data?.ProcessInstanceList ?? []).map(asShown) : undefined
}

function asShown({ TravelList, ...application }: TravelApplication): ShownApplication {
  return {
    ...application,
    TravelList: TravelList.map(({ Values, ...trip }) => {
      const valueOf = (label: string) => Values.find(({ Name }) => Name === label)?.Value
      return {
        ...trip,
        originalPlace: valueOf('出发城市'),
        arrivePlace: valueOf('目的城市'),
        originalDate: valueOf('开始时间'),
        arriveDate: valueOf('结束时间'),
      }
    }),
  }
}
