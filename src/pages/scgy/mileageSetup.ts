import { reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { GetRuleConfig, NeedTravelBusiness } from '@/common/endpoints/car/mileage'
import { SearchStuffAndDepartment } from '@/common/endpoints/enterprise/costCenters'
import { productTypeConfig, publicConfigKey } from '@/common/products'
import { failureText } from '@/common/refusals'
import { $request, ask, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { getPublicConfigByKeys } from '@/mixins/member/enterpriseConfig'

export function signedInMember() {
  const { MemberId: userId = '', MemberName: memberName = '', EnterpriseId: enterpriseId } = GetSettings().MemberInfo ?? {}
  return { userId, memberName, enterpriseId }
}

/** What the enterprise asks of a trip in a private car, and what a start tells of the member. */
export function mileageSetup() {
  const state = reactive({ NeedTravelForm: 0, needFailure: '', rules: [] as string[], descriptions: [] as string[], agreementUrl: '' })

  onLoad(async () => {
    const ConfigType = publicConfigKey.ownCarProtocolConfig
    const values = await getPublicConfigByKeys([{ ConfigType, ProductType: productTypeConfig.car }])
    state.agreementUrl = values?.get(ConfigType) ?? ''
  })

  async function loadNeed() {
    const { userId: memberId, enterpriseId } = signedInMember()
    if (!memberId) return
    const reply = await ask(NeedTravelBusiness, { memberId, enterpriseId })
    state.needFailure = GetResultState(reply) ? '' : failureText(reply ?? null)
    if (!state.needFailure) state.NeedTravelForm = reply!.data.needTravel
  }
  onLoad(loadNeed)

  async function loadRules() {
    const reply = await $request({ apiName: GetRuleConfig, params: { userId: signedInMember().userId } }).catch(() => undefined)
    if (reply) Object.assign(state, { rules: reply.data.rules ?? [], descriptions: reply.data.descriptions ?? [] })
  }

  let lookup: { userId: string, code: Promise<string> } | undefined
  /** Looked up once for a member, and again after a failure. */
  function workCode() {
    const { userId, memberName: Key } = signedInMember()
    if (lookup?.userId === userId) return lookup.code
    const code = $request({ apiName: SearchStuffAndDepartment, params: { Key, RequestType: 2 } })
      .then(({ Result }) => Result?.StuffList?.find(({ Id }) => Id === userId)?.WorkCode ?? '')
    code.catch(() => (lookup = undefined))
    lookup = { userId, code }
    return code
  }

  return { ...toRefs(state), loadNeed, loadRules, workCode }
}
