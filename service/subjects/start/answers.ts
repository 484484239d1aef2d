import {
  getPlatInfoApi,
  GetPublicConfigure,
  GetPublicConfigValue,
  GetServerPhone,
  GetSystemTime,
  GetVersionInfo,
} from '../../../src/common/endpoints/app/config'
import { GetEnterpriseConfigListByConfigType } from '../../../src/common/endpoints/enterprise/config'
import { GetEnterpriseBonusPointsOpenStatus } from '../../../src/common/endpoints/points/points'
import { answer, answerEverybody, ok, okFields, refuse } from '../../machinery/answer'
import { editions } from '../members/enterprises'
import { membersOf } from '../members/members'
import { trainChangeRules } from '../trains/changeRules'

/** The edition is the enterprise's. Before a sign-in it follows the app's `agentPlatId`. */
answerEverybody(getPlatInfoApi, ({ agentPlatId, enterpriseId }, { world }) => {
  const member = membersOf(world).all.find(({ enterprise }) => enterprise.index.EnterpriseId === enterpriseId)
  return ok(editions[member?.enterprise.edition ?? (agentPlatId === 1004 ? 'veldra' : 'korbin')])
})

answerEverybody(GetServerPhone, () => okFields({ ServerPhone: '400-000-1020' }))

answerEverybody(GetSystemTime, (_, { world }) => okFields({ Now: world.clock.now().format('YYYY-MM-DD HH:mm:ss') }))

const publicConfig: Record<string, string> = {
  DiDiDelayDeliveryTime: '3',
  NorvantAppVersion: '8.13.00',
  TCChangeRuleInfo: JSON.stringify(trainChangeRules),
  // Online customer service: its keys, and who answers as "<1 if a robot answers first>,<team id>".
  OnlineServiceDialogQiYuAppID: 'desk',
  CustomerServiceTeam: '1,100',
  OnlineServiceDialogQiYuAppID_1004: 'desk1004',
  CustomerServiceTeam_1004: '1,104',
  InternationalAirTicketCustomerServiceTeam: '0,105',
}

answerEverybody(GetPublicConfigValue, (params) => {
  const Value = publicConfig['key' in params ? params.key : params.Key]
  return Value === undefined ? refuse('配置不存在') : okFields({ Value })
})

answerEverybody(GetVersionInfo, () => okFields({ Version: '8.13.00' }))

/** No member is in a group that gets new versions early. */
answer(GetPublicConfigure, () => ok({ GrayGroupName: '' }))

answer(GetEnterpriseConfigListByConfigType, ({ ConfigTypeList }, { member }) => {
  const { configs } = member.enterprise
  return ok({
    ConfigTypeList: ConfigTypeList
      .filter(({ ConfigType }) => ConfigType in configs)
      .map(query => ({ ...query, ConfigValue: configs[query.ConfigType] })),
  })
})

answer(GetEnterpriseBonusPointsOpenStatus, (_, { member }) => ok(member.enterprise.points))
