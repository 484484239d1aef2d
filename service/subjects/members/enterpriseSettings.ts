import { getBusinessStatusByBusinessIdsApi, GetEnterpriseConfigs } from '../../../src/common/endpoints/enterprise/config'
import { getTravelSubsidyPatternConfigApi } from '../../../src/common/endpoints/subsidies/subsidies'
import { answer, ok } from '../../machinery/answer'

answer(GetEnterpriseConfigs, ({ ConfigType }, { member }) => ok({ IsValid: member.enterprise.configs[ConfigType] === '1' }))

answer(getBusinessStatusByBusinessIdsApi, (ids, { member }) =>
  ok(ids.map(businessId => ({ businessId, openStatus: Number(member.enterprise.modules.includes(businessId)) }))))

answer(getTravelSubsidyPatternConfigApi, () => ok({ generativeRule: 2 }))
