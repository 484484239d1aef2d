import { getBusinessStatusByBusinessIdsApi, GetEnterpriseConfigs } from '../../../src/common/endpoints/enterprise/config'
import { getTravelSubsidyPatternConfigApi } from '../../../src/common/endpoints/subsidies/subsidies'
import { answer, ok } from '../../machinery/answer'

answer(GetEnterpriseConfigs, ({ ConfigType }, { member }) => ok({ IsValid: member.enterprise.configs[ConfigType] === '1' }))

answer(getBusinessStatusByBusinessIdsApi, (ids, { member }) =>
  ok(ids.map(businessId => ({ businessId, openStatus: Number(member.enterprise.modules.includes(businessId)) }))))

// 江畔科技 has its subsidies made from the trips; the other enterprises have them reported by the month.
answer(getTravelSubsidyPatternConfigApi, (_, { member }) => ok({ generativeRule: member.enterprise.index.EnterpriseId === 1001 ? 1 : 2 }))
