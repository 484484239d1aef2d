import { type ConfigQuery, GetEnterpriseConfigListByConfigType, GetEnterpriseConfigs } from '@/common/endpoints/enterprise/config'
import { succeeded } from '@/common/refusals'
import { askForMember } from '@/common/request'

/** What the enterprise has set its switches to, by their numbers. */
export async function askForSwitches(ConfigTypeList: ConfigQuery[]): Promise<Map<number, string>> {
  const { Data } = succeeded(await askForMember(GetEnterpriseConfigListByConfigType, { ConfigTypeList }))
  const isOtherProduct = ({ ConfigType, ProductType }: ConfigQuery) =>
    ProductType && ConfigTypeList.some(asked => asked.ConfigType === ConfigType && (asked.ProductType || ProductType) !== ProductType)
  const configs = Data.ConfigTypeList?.filter(config => !isOtherProduct(config))
  return new Map(configs?.map(({ ConfigType, ConfigValue }) => [Number(ConfigType), String(ConfigValue ?? '')]))
}

/** For switches that only add something: nothing when the service does not say. */
export const getPublicConfigByKeys = (ConfigTypeList: ConfigQuery[]) => askForSwitches(ConfigTypeList).catch(() => undefined)

/** Whether a switch that is asked for alone is on; `otherwise` when no reply comes. */
export async function GetEnterpriseConfig(ConfigType: number, otherwise = false): Promise<boolean> {
  const reply = await askForMember(GetEnterpriseConfigs, { ConfigType })
  return reply ? !!reply.Data?.IsValid : otherwise
}
