/*
 * Answers what the app asks about its surroundings: its edition, the service phone, the time, the
 * holidays, versions and settings. Most of these are open to everybody, since the app needs them
 * before a sign-in; the settings of an enterprise need a member. Time and holidays come from the
 * world's clock, not from the machine's.
 */
import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { commonEndpoints } from '../src/common/endpoints/common'
import { getHolidayCalendarApi, getPlatInfoApi } from '../src/common/endpoints/member'
import { answer, answerEverybody, ok, okFields, refuse } from './answer'
import { editions } from './world/enterprises'
import { holidays } from './world/holidays'
import { trainChangeRules } from './world/trainChangeRules'

/** The enterprise decides on the edition; before a sign-in, the app that asks. */
answerEverybody(getPlatInfoApi, ({ agentPlatId, enterpriseId }, { world }) => {
  // Any member of the enterprise will do, as only its edition is read. If none is found,
  // agentPlatId decides: 1004 gives veldra, everything else korbin.
  const member = world.members.all.find(({ enterprise }) => enterprise.index.EnterpriseId === enterpriseId)
  return ok(editions[member?.enterprise.edition ?? (agentPlatId === 1004 ? 'veldra' : 'korbin')])
})

answerEverybody(b2bEndpoints.GetServerPhone, () => okFields({ ServerPhone: '400-000-1020' }))

answerEverybody(b2bEndpoints.GetSystemTime, (_, { world }) => okFields({ Now: world.clock.now().format('YYYY-MM-DD HH:mm:ss') }))

answerEverybody(getHolidayCalendarApi, (_, { world }) => ok(holidays(world.clock.now())))

/**
 * Every value is a string, as the answer has a single text field: lists are joined by commas, and
 * the change rules are JSON that the app has to parse.
 */
const publicConfig: Record<string, string> = {
  NorvantAppVersion: '8.13.00',
  TCChangeRuleInfo: JSON.stringify(trainChangeRules),
  // The online service: its key, and who answers, as "1 a robot first, team".
  OnlineServiceDialogQiYuAppID: 'desk',
  CustomerServiceTeam: '1,100',
  OnlineServiceDialogQiYuAppID_1004: 'desk-1004',
  CustomerServiceTeam_1004: '1,104',
  InternationalAirTicketCustomerServiceTeam: '0,105',
}

answerEverybody(b2bEndpoints.GetPublicConfigValue, ({ Key }) => {
  const Value = publicConfig[Key]
  // Compares with undefined, so that an entry with an empty text would still count as present.
  return Value === undefined ? refuse('配置不存在') : okFields({ Value })
})

answerEverybody(b2bEndpoints.GetVersionInfo, () => okFields({ Version: '8.13.00' }))

/** Nobody here tries new versions first. */
answer(commonEndpoints.GetPublicConfigure, () => ok({ GrayGroupName: '' }))

// Types that the enterprise has no setting for are left out instead of refused, so the answer can
// be shorter than the question.
answer(commonEndpoints.GetEnterpriseConfigListByConfigType, ({ ConfigTypeList }, { member }) => {
  const { configs } = member.enterprise
  return ok({
    ConfigTypeList: ConfigTypeList
      .filter(({ ConfigType }) => ConfigType in configs)
      .map(query => ({ ...query, ConfigValue: configs[query.ConfigType] })),
  })
})

answer(commonEndpoints.GetEnterpriseBonusPointsOpenStatus, (_, { member }) => ok(member.enterprise.points))
