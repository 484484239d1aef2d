import { type ConfigQuery, GetEnterpriseConfigListByConfigType, GetEnterpriseConfigs } from '@/common/endpoints/enterprise/config'
import { askForMember, GetResultState } from '@/common/request'

/** What the enterprise has set its switches to, by their numbers; nothing when the service does not say. */
export async function getPublicConfigByKeys(ConfigTypeList: ConfigQuery[]): Promise<Map<number, string> | undefined> {
  const reply = await askForMember(GetEnterpriseConfigListByConfigType, { ConfigTypeList })
  if (!GetResultState(reply)) return undefined
  const isOtherProduct = ({ ConfigType, ProductType }: ConfigQuery) =>
    ProductType && ConfigTypeList.some(asked => asked.ConfigType === ConfigType && (asked.ProductType || ProductType) !== ProductType)
  const configs = reply!.Data.ConfigTypeList?.filter(config => !isOtherProduct(config))
  return new Map(configs?.map(({ ConfigType, ConfigValue }) => [Number(ConfigType), String(ConfigValue ?? '')]))
}

/** Whether a switch that is asked for alone is on. */
export async function GetEnterpriseConfig(ConfigType: number): Promise<boolean> {
  const reply = await askForMember(GetEnterpriseConfigs, { ConfigType })
  return !!reply?.Data?.IsValid
}
