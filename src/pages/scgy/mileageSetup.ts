import { reactive, toRefs } from 'vue'
import { onLoad, onShow } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { GetRuleConfig, NeedTravelBusiness } from '@/common/endpoints/car/mileage'
import { SearchStuffAndDepartment } from '@/common/endpoints/enterprise/costCenters'
import { Toast } from '@/common/feedback'
import { productTypeConfig, publicConfigKey } from '@/common/products'
import { refusalText } from '@/common/refusals'
import { $request } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { answerMixin } from '@/mixins/common/answer'
import { getPublicConfigByKeys } from '@/mixins/member/enterpriseConfig'

export function signedInMember() {
  const { MemberId: userId = '', MemberName: memberName = '', EnterpriseId: enterpriseId } = shownSettings.value.MemberInfo ?? {}
  return { userId, memberName, enterpriseId }
}

/** What the enterprise asks of a trip in a private car, and what a start tells of the member. */
export function mileageSetup() {
  const state = reactive({ agreementUrl: '' })

  onLoad(async () => {
    const ConfigType = publicConfigKey.ownCarProtocolConfig
    const values = await getPublicConfigByKeys([{ ConfigType, ProductType: productTypeConfig.car }])
    state.agreementUrl = values?.get(ConfigType) ?? ''
  })

  /** `NeedTravelForm` of a trip; none starts before it is known. */
  const need = answerMixin(
    () => {
      const { userId: memberId, enterpriseId } = signedInMember()
      return memberId ? { memberId, enterpriseId } : undefined
    },
    params => $request({ apiName: NeedTravelBusiness, params }).then(({ data }) => data.needTravel),
    { row: '出差申请', neededIf: () => true },
  )

  const rules = answerMixin(
    () => signedInMember().userId || undefined,
    userId => $request({ apiName: GetRuleConfig, params: { userId } }).then(({ data }) => data),
    { isOnDemand: true },
  )
  onShow(() => void rules.load())

  /** The member among the enterprise's employees. A trip starts without it when the service refuses to tell. */
  const employee = answerMixin(
    () => signedInMember().memberName || undefined,
    Key => $request({ apiName: SearchStuffAndDepartment, params: { Key, RequestType: 2 } }).then(
      ({ Result }) => Result?.StuffList?.find(({ Id }) => isSameId(Id, signedInMember().userId)),
      (refusal) => {
        Toast(refusalText(refusal, ''))
        throw refusal
      },
    ),
  )

  return { ...toRefs(state), need, rules, employee }
}
