import { reactive } from 'vue'
import type { FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { getFrequentlyUsedIndex, timeOfDay } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { GetSettings } from '@/common/settings'

const { train } = productTypeConfig

type Route = FrequentlyUsedItem & { name: string, subName: string }

const cards = (title: string, icon: string, iconColor: string) => ({
  oftenUsed: { header: { title, icon, iconColor }, list: [] as Route[] },
  oftenLook: { header: { title: '最近常看', icon: 'icon-[tabler--eye-filled]', iconColor: '#5CD1A0' }, list: [] as Route[] },
})

/** The cities of the stored search, with a code where a single airport or station was chosen. */
function endsOf(productType: number) {
  const { depAddressData, arrAddressData, tapDepat, tapArrive } = GetSettings()
  return productType === train
    ? [tapDepat, tapArrive].map(place => ({ city: place?.CityId, code: place?.isStation && place.szm }))
    : [depAddressData, arrAddressData].map(place => ({ city: place?.cityId, code: place?.isAirport && place.airCode }))
}

/** The flights and trains that the member often takes, or has lately looked at, between the chosen places. */
export function routePreferences() {
  const preferences = reactive({
    flight: cards('常飞航班', 'icon-[tabler--plane-filled]', '#006CDF'),
    train: cards('常乘车次', 'icon-[tabler--train-filled]', '#45B8A9'),
  })

  async function fetchPreference(productType: number, isWork: number) {
    if (!GetSettings().isLogin) return
    const [from, to] = endsOf(productType)
    const reply = await getFrequentlyUsedIndex({
      departureCity: from?.city?.toString(),
      arrivalCity: to?.city?.toString(),
      departureCode: from?.code || '',
      arrivalCode: to?.code || '',
      isWork,
      productType,
      useCarScene: '',
    }).catch(() => undefined)
    if (!reply) return

    const leaves = productType === train ? '出发' : '起飞'
    const named = (list: FrequentlyUsedItem[] = []) => list.map(item => ({
      ...item,
      name: [item.productName, item.mainKey, timeOfDay(item.departureDate)].filter(Boolean).join(' ') + leaves,
      subName: [item.departureInfo, item.arrivalInfo].filter(Boolean).join('-'),
    }))
    const { oftenUsed, oftenLook } = preferences[productType === train ? 'train' : 'flight']
    oftenUsed.list = named(reply.data?.frequentlyUsed)
    oftenLook.list = named(reply.data?.frequentlySaw)
  }

  return { preferences, fetchPreference }
}
