import { computed, ref, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { usePage } from '@/kit/page'
import { HideRecommendAddress } from '@/common/endpoints/car/places'
import { type CarBookingInfo, type CarUseType, GetBookingInfosFast } from '@/common/endpoints/car/prices'
import { tellRefusal } from '@/common/refusals'
import { $request, ask } from '@/common/request'
import { useIndexCarStore } from '@/common/store/indexCar'
import { isSameUseType, noPlace, privateUse, type RidePlace, type UseTypeItem } from '@/mixins/car/ride'
import { mayChoose } from '@/mixins/car/useTypes'
import { answerMixin } from '@/mixins/common/answer'
import type { Trip } from './trip'

const privateEntry: UseTypeItem = { UseType: privateUse, UseTypeName: '因私', IsUsable: true, NeedTravelForm: 0 }

const entriesOf = (type: CarUseType): UseTypeItem[] => type.CarSceneList?.length
  ? type.CarSceneList.map(({ SceneName, SceneType }) => ({ ...type, SceneName: SceneName.replace('用车', ''), SceneType }))
  : [type]

export const useTypeName = ({ SceneName, UseTypeName }: UseTypeItem) => SceneName || UseTypeName

/** What the service knows before a ride: the use types, the unfinished orders, the last destination. */
export function bookingInfo(trip: Trip) {
  const store = useIndexCarStore()
  const info = answerMixin(
    // It names the use types of business rides too, so the purpose with which it was asked is no part of the question.
    () => ({ PayerType: 0 }),
    async (params): Promise<Partial<CarBookingInfo>> => {
      const IsTravelBussiness = Number(!trip.isPointCar && chosen.value?.UseType !== privateUse)
      return (await $request({ apiName: GetBookingInfosFast, params: { ...params, IsTravelBussiness } })).Data ?? {}
    },
    // It names the rider, and what he has not paid.
    { isOnDemand: true, neededIf: () => true },
  )
  const bookInfoData = computed((): Partial<CarBookingInfo> => info.last ?? {})
  const isLoadingInfos = computed(() => info.isUnderWay || (!info.last && !info.failure))

  /** A private coupon opens the page for one private ride; otherwise his last choice stands. */
  const chosen = shallowRef<UseTypeItem>(usePage().query.isPrivate === '1' ? privateEntry : store.mainInfo.useTypeItem)
  chosen.value = draft('useType', () => chosen.value)() ?? chosen.value

  const useTypeList = computed(() => [...trip.isPointCar ? [] : (bookInfoData.value.UseTypeList ?? []).flatMap(entriesOf), privateEntry])
  const useTypeIndex = computed(() => {
    const known = useTypeList.value.findIndex(entry => entry.IsUsable && isSameUseType(entry, chosen.value))
    return known >= 0 || !(info.last || trip.isPointCar) ? known : useTypeList.value.findIndex(entry => entry.IsUsable)
  })
  const activeUseTypeItem = computed(() => useTypeList.value[useTypeIndex.value] ?? {})

  async function getBookingInfos() {
    info.outdate()
    if (!await info.load()) tellRefusal(info.failure && { Msg: info.failure })
  }

  function checkUseType(index: number) {
    const useTypeItem = useTypeList.value[index]
    if (!useTypeItem || !mayChoose(useTypeItem.IsUsable, useTypeName(useTypeItem))) return
    chosen.value = useTypeItem
    store.updateCarMainInfo({ useTypeItem })
  }

  const hiddenEnd = ref<string>()
  const lastEnd = computed((): RidePlace => {
    const { AddressName: Name, AddressDetail: Address, CityName, CityId: CityCode, Lon, Lat } = bookInfoData.value.LastStartAddress ?? {}
    if (!Name || Name === hiddenEnd.value) return noPlace()
    return { Type: 2, IsAdsorb: 0, Name, Address, CityName, CityCode, Longitude: Lon!, Latitude: Lat! }
  })
  const guessedEnd = computed(() =>
    !trip.endPosition.Name && trip.startPosition.Name && lastEnd.value.CityName === trip.startPosition.CityName ? lastEnd.value.Name : '')

  function closeRecommendationEnd() {
    hiddenEnd.value = lastEnd.value.Name
    void ask(HideRecommendAddress, {})
  }

  return {
    bookInfoData,
    isLoadingInfos,
    infoFailure: computed(() => info.failure),
    useTypeList,
    useTypeIndex,
    activeUseTypeItem,
    ProcessOrderList: computed(() => bookInfoData.value.ProcessOrderList ?? []),
    SupplierTypeInfos: computed(() => bookInfoData.value.SupplierTypeInfos ?? []),
    guessedEnd,
    getBookingInfos,
    demandBookingInfo: info.demand,
    checkUseType,
    handleSwitchPrivate: () => checkUseType(useTypeList.value.length - 1),
    setRecommendationEnd: () => void (trip.endPosition = { ...lastEnd.value }),
    closeRecommendationEnd,
  }
}
