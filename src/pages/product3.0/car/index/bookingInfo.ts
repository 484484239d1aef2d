import { computed, reactive, toRefs } from 'vue'
import { HideRecommendAddress } from '@/common/endpoints/car/places'
import { type CarBookingInfo, type CarUseType, GetBookingInfosFast } from '@/common/endpoints/car/prices'
import { failureText, tellRefusal } from '@/common/refusals'
import { $request, ask } from '@/common/request'
import { useIndexCarStore } from '@/common/store/indexCar'
import { noPlace, privateUse, type UseTypeItem } from '@/mixins/car/ride'
import { mayChoose } from '@/mixins/car/useTypes'
import type { Trip } from './trip'

const privateEntry: UseTypeItem = { UseType: privateUse, UseTypeName: '因私', IsUsable: true, NeedTravelForm: 0 }

const entriesOf = (type: CarUseType): UseTypeItem[] => type.CarSceneList?.length
  ? type.CarSceneList.map(({ SceneName, SceneType }) => ({ ...type, SceneName: SceneName.replace('用车', ''), SceneType }))
  : [type]

export const useTypeName = ({ SceneName, UseTypeName }: UseTypeItem) => SceneName || UseTypeName

/** What the service knows before a ride: the use types, the unfinished orders, the last destination. */
export function bookingInfo(trip: Trip) {
  const store = useIndexCarStore()
  const state = reactive({
    bookInfoData: {} as Partial<CarBookingInfo>,
    isLoadingInfos: true,
    infoFailure: '',
    useTypeList: [] as UseTypeItem[],
    useTypeIndex: 0,
    lastStartAddress: noPlace(),
  })
  const activeUseTypeItem = computed(() => state.useTypeList[state.useTypeIndex] ?? {})
  const ProcessOrderList = computed(() => state.bookInfoData.ProcessOrderList ?? [])
  const SupplierTypeInfos = computed(() => state.bookInfoData.SupplierTypeInfos ?? [])
  let loads = 0

  async function getBookingInfos() {
    const own = ++loads
    state.isLoadingInfos = true
    const reply = await $request({ apiName: GetBookingInfosFast, params: { PayerType: 0 } }).catch((error) => {
      if (own === loads && error !== undefined) state.infoFailure = failureText(error)
      tellRefusal(error)
    })
    if (own !== loads) return
    state.isLoadingInfos = false
    if (!reply) return
    state.infoFailure = ''
    const { UseTypeList = [], LastStartAddress: last } = state.bookInfoData = reply.Data ?? {} as Partial<CarBookingInfo>
    const list = state.useTypeList = [...trip.isPointCar ? [] : UseTypeList.flatMap(entriesOf), privateEntry]
    const stored = store.mainInfo.useTypeItem
    const known = list.findIndex(entry => entry.IsUsable && entry.UseType === stored.UseType && entry.SceneName === stored.SceneName)
    state.useTypeIndex = known >= 0 ? known : list.findIndex(entry => entry.IsUsable)
    if (!last?.AddressName) return
    const { AddressName: Name, AddressDetail: Address, CityName, CityId: CityCode, Lon: Longitude, Lat: Latitude } = last
    state.lastStartAddress = { Type: 2, IsAdsorb: 0, Name, Address, CityName, CityCode, Longitude, Latitude }
  }

  function checkUseType(index: number) {
    const useTypeItem = state.useTypeList[index]
    if (!useTypeItem || !mayChoose(useTypeItem.IsUsable, useTypeName(useTypeItem))) return
    state.useTypeIndex = index
    store.updateCarMainInfo({ useTypeItem })
  }

  const guessedEnd = computed(() => {
    const { lastStartAddress: last } = state
    return !trip.endPosition.Name && trip.startPosition.Name && last.CityName === trip.startPosition.CityName ? last.Name : ''
  })

  function closeRecommendationEnd() {
    state.lastStartAddress = noPlace()
    void ask(HideRecommendAddress, {})
  }

  return {
    ...toRefs(state),
    activeUseTypeItem,
    ProcessOrderList,
    SupplierTypeInfos,
    guessedEnd,
    getBookingInfos,
    checkUseType,
    handleSwitchPrivate: () => checkUseType(state.useTypeList.length - 1),
    setRecommendationEnd: () => void (trip.endPosition = { ...state.lastStartAddress }),
    closeRecommendationEnd,
  }
}
