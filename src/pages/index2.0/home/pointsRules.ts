import { ref } from 'vue'
import { GetEnterpriseBonusPointsInfoDesc } from '@/common/endpoints/points/points'
import { askForMember, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'

export const pointsAccountOpen = 4

export const highlighted = (line: string) =>
  line.replace(/\$\$(.*?)\$\$/s, '<span style="font-size:1.15em;color:#FA2C2C;font-weight:600">$1</span>')

const ownRules = () => GetSettings().BonusPointsEnterpriseStatus === pointsAccountOpen
  ? { DescList: ['1、预订最高可获取$$125%$$积分；', '2、积分可用于平台因私打车和因私外卖；'] }
  : { Title: '升级为企业账户，可额外获得最高125%积分', DescList: ['1、免费使用报销和差旅管理；', '2、开通即可享受企业协议价，最低20%折扣；'] }

/** How points are earned, in the service's words or else in the app's own. */
export function pointsRules() {
  const integralRuleData = ref({ Title: '', DescList: [] as string[] })

  async function getIntefralRule() {
    const reply = await askForMember(GetEnterpriseBonusPointsInfoDesc, {})
    const rules: NonNullable<typeof reply>['Data'] = GetResultState(reply) ? reply!.Data ?? {} : ownRules()
    integralRuleData.value = { Title: rules.Title || rules.Titel || '', DescList: (rules.DescList ?? []).map(highlighted) }
  }

  return { integralRuleData, getIntefralRule }
}
