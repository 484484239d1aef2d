import { $dataManager } from '@/common/dataManager'
import { type ConfigQuery, GetEnterpriseConfigListByConfigType, GetEnterpriseConfigs } from '@/common/endpoints/enterprise/config'
import { publicConfigKey as key } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { askForMember } from '@/common/request'
import { useCommonStore } from '@/common/store/common'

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

/** Whether the application of a trip can be changed, and which fares show. The start page hears of them first. */
export async function takeTripSwitches(values: Map<number, string>) {
  const isOff = (code: number) => values.get(code) !== '1'
  useCommonStore().setTravelBillCanChange(isOff(key.travelBillCanChange))
  const flags = await $dataManager.getCacheData<object>('configure')
  await $dataManager.setCacheData('configure', { ...flags, showSuperEconomy: isOff(key.showSuperEconomy) })
}

/** Whether a switch that is asked for alone is on; `otherwise` when no reply comes. */
export async function GetEnterpriseConfig(ConfigType: number, otherwise = false): Promise<boolean> {
  const reply = await askForMember(GetEnterpriseConfigs, { ConfigType })
  return reply ? !!reply.Data?.IsValid : otherwise
}
