import { QueryEpidemicPolicyByCity } from '@/common/endpoints/home/notices'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'

function searchedCodes(productType: number, isWayBack: boolean) {
  const { tapDepat, tapArrive, depAddressData, arrAddressData } = GetSettings()
  if (productType === productTypeConfig.train) return [tapDepat?.szm, tapArrive?.szm]
  if (productType !== productTypeConfig.flight) return undefined
  const codes = [depAddressData?.airCode, arrAddressData?.airCode]
  return isWayBack ? codes.toReversed() : codes
}

/** The health rules of the two places of the stored search. Only flights and trains have any. */
export async function cityPolicies(productEnum: number, isWayBack = false) {
  const codes = searchedCodes(productEnum, isWayBack)
  const cityInfos = codes?.map((StationCode, end) => ({ productEnum, StationType: end ? 3 : 1, StationCode }))
  if (!cityInfos) return undefined
  const { Data } = await $request({ apiName: QueryEpidemicPolicyByCity, params: { cityInfos }, config: { notNeedAbort: true } })
  return (Data?.CityPolicyInfos ?? []).map(city => ({
    ...city,
    policyInfos: city.policyInfos?.map(({ title, content = '' }) => ({ title, content: content.replace(/[\r\n]+/g, '<br>') })),
  }))
}
