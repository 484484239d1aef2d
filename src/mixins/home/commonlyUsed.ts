import { computed, ref } from 'vue'
import { onShow } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { isSameId } from '@/common/endpoint'
import { frequentlyUsedIndexApi, type FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { timeOfDay } from '@/common/travel/frequentlyUsed'

const { flight, train, car } = productTypeConfig

interface Known {
  MemberId?: string
  list: FrequentlyUsedItem[]
}

/** What the member books often: the cached list at once, then the service's. */
export function homeCommonlyUsed() {
  const known = ref<FrequentlyUsedItem[]>()

  onShow(async () => {
    const { isLogin, MemberInfo } = GetSettings()
    if (!isLogin) return
    const MemberId = MemberInfo?.MemberId
    const last = await $dataManager.getCacheData<Known>('commonlyUsedList')
    known.value = isSameId(last?.MemberId, MemberId) ? last?.list : undefined
    try {
      const { data } = await $request({ apiName: frequentlyUsedIndexApi })
      known.value = data ?? []
      await $dataManager.setCacheData('commonlyUsedList', { MemberId, list: known.value })
    }
    finally {
      known.value ??= []
    }
  })

  return {
    /** Undefined until a list has been loaded. */
    commonlyUsedList: computed(() => known.value?.map(item => ({ ...item, ...textsOf(item) }))),
  }
}

interface Texts {
  nameStr: string
  subNameStr?: string
  /** On its button. */
  btnText?: string
}

function textsOf(item: FrequentlyUsedItem): Texts {
  const { productType, productName = '', mainKey = '', departureInfo, arrivalInfo, departureDate, remark } = item
  switch (productType) {
    case flight: return { nameStr: `${departureInfo}-${arrivalInfo}`, subNameStr: `${timeOfDay(departureDate)}起飞 ${productName}${mainKey}` }
    case train: return { nameStr: `${departureInfo}-${arrivalInfo}`, subNameStr: `${timeOfDay(departureDate)}出发 ${mainKey}` }
    case car: return { nameStr: remark ? `${remark} ${productName}` : productName, btnText: '去用车' }
    default: return { nameStr: productName }
  }
}
