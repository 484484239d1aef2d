import { computed, reactive, type Ref, toRef, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, onHide, onLoad, onShow, onUnload, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { inChannel } from '@/common/channels'
import { type CityRecommendation, RecommendDataCity } from '@/common/endpoints/hotel/search'
import type { FrequentlyUsedLists } from '@/common/endpoints/member/frequentlyUsed'
import { getFrequentlyUsedIndex } from '@/common/travel/frequentlyUsed'
import { warmCityLists } from '@/common/travel/cityLists'
import { showOftenUsed, showOftenUsedCities } from '@/common/hotel/oftenUsed'
import { bonusConditions, hotelSearchParams, keywordCondition } from '@/common/hotel/search'
import { pickedSide } from '@/common/hotel/side'
import { checkPrivilegeStaff, refreshCustomerBaseInfo } from '@/common/members/memberExtras'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings, shownSettings, isPrivileged } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { useIndexHotelStore } from '@/common/store/indexHotel'
import { useSearchStore } from '@/common/store/search'
import { useTrip } from '@/common/trip'
import { checkTravelFormBeforeSearch } from '@/common/travel/travelForm'
import { pick } from '@/common/utils/pick'
import { initTripay } from '@/mixins/home/tripay'
import { getUnknownMember } from '@/common/members/customer'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { hotelSearchMixin } from '@/mixins/hotel/hotelSearch'

/** What the member may like in a city. Each is kept with its city, and with the purpose that it is for, and shows for no other. */
interface CityOffers {
  recommended: CityRecommendation & { CityId?: string }
  oftenUsed: FrequentlyUsedLists & { CityId?: string, isWork?: number }
}

/** The hotel home page, with a domestic and an international search. */
export function HotelIndexPage() {
  const home = usePage()
  const timers = pageTimers()
  const common = useCommonStore()
  const config = useConfigStore()
  const bonus = useIndexHotelStore()
  const searches = useSearchStore()

  const state = reactive({
    /** 1 business, 0 private */
    travelBussinessType: toRef(useTrip(), 'bookingMethod'),
    isInternational: false,
    recommended: {},
    oftenUsed: {},
  } as CityOffers & { travelBussinessType: Ref<number>, isInternational: boolean })
  Object.assign(state, draft('search', () => pick(state, ['isInternational']))())

  const isBusiness = computed(() => state.travelBussinessType === 1)
  const needTravelForm = computed(() => isBusiness.value && !isPrivileged() ? common.needTravelFormVuex : 0)

  const formFor = (isInternational: boolean) => reactive(hotelSearchMixin({
    isInternational: () => isInternational,
    isTravelBussiness: () => state.travelBussinessType,
    checkTravelForm: checkTravelFormBeforeSearch,
    hidesApplication: () => !needTravelForm.value,
    ignoresPrices: !isInternational,
  }))
  const domestic = formFor(false)
  const international = formFor(true)

  const CityId = computed(() => domestic.search.CityId ?? '')
  const mayHaveSavingBonus = computed(() => config.openSavingBonus && isBusiness.value)

  // ---- page lifecycle

  onLoad(() => {
    // The rules that another visit has chosen would narrow this search unseen.
    bonus.savingBonusCity = ''
    international.reloadParam()
    domestic.reloadParam()

    if (!GetSettings().isLogin) return
    if (isBusiness.value) void getUnknownMember()
    // These visitors come here directly, without passing another home page.
    if (inChannel('oneProduct')) void initTripay()
    void getPublicConfigSetting()
    void refreshCustomerBaseInfo()
    void checkPrivilegeStaff()
    warmCityLists('hotel', 'internationalHotel')
    void showOftenUsedCities(() => {})
    if (!CityId.value) void domestic.postion()
  })

  pickedSide.onGiven(showSide)
  onShow(reloadParam)

  function reloadParam() {
    const form = state.isInternational ? international : domestic
    form.reloadParam()
  }

  function showSide(isInternational: boolean) {
    state.isInternational = isInternational
    reloadParam()
  }

  /** An application belongs to the side that it has filled, and opens it. */
  function takeApplication(from: typeof domestic, isAbroad: boolean) {
    const own = isAbroad ? international : domestic
    if (own !== from) {
      own.processInstanceId = from.processInstanceId
      from.processInstanceId = ''
    }
    if (from.isInternational === state.isInternational) state.isInternational = isAbroad
    reloadParam()
  }

  // ---- prefetching for the domestic search

  /** Inactive while another page shows, since the list page changes the same search and rules. */
  const whileShown = (source: () => string) =>
    () => home.isShown && !state.isInternational && shownSettings.value.isLogin && CityId.value && source()

  const params = () => hotelSearchParams(domestic.search, [
    ...keywordCondition(domestic.search.IndexKey),
    ...isBusiness.value ? bonusConditions(bonus.savingBonusselectedList) : [],
  ], state.travelBussinessType)

  let fetching: ReturnType<typeof setTimeout> | undefined
  watch(whileShown(() => JSON.stringify(params())), (isShown) => {
    timers.stop(fetching)
    if (isShown) fetching = timers.after(300, fetchListData)
  })

  /** Prefetches the first page of the hotel list. */
  function fetchListData() {
    searches.SET_SEARCH_PARAMS({ module: 'hotelList', params: params() })
    void searches.fetchData('hotelList')
  }
  // Lists that open from elsewhere search for themselves.
  const isAtOwnList = () => currentPage()?.route === 'pages/product3.0/hotel/list/list'
  onHide(() => isAtOwnList() || searches.forget('hotelList'))
  onUnload(() => searches.forget('hotelList'))

  watch(whileShown(() => `${CityId.value} ${isBusiness.value}`), (isShown) => {
    if (!isShown) return
    const city = CityId.value
    if (isBusiness.value) bonus.getSavingBonusRule(city).catch(() => {})
    timers.after(500, getOftenUsedData)
    if (state.recommended.CityId !== city) return getRecommendDataByCityId(city)
  })

  async function getRecommendDataByCityId(cityCode: string) {
    const { data } = await $request({ apiName: RecommendDataCity, params: { cityCode, isInternational: 0 } })
    state.recommended = { ...data, CityId: cityCode }
  }

  function getOftenUsedData() {
    const city = CityId.value
    const isWork = state.travelBussinessType
    const params = { productType: productTypeConfig.hotel, arrivalCity: city.split('_')[1], isWork }
    return showOftenUsed(city, () => getFrequentlyUsedIndex(params), ({ data }) => (state.oftenUsed = { ...data, CityId: city, isWork }))
  }

  return reactive({
    ...toRefs(state),
    domestic,
    international,
    tabItems: computed(() => [
      { key: '0', label: '国内酒店' },
      { key: '1', label: '国际酒店', disabled: !!common.QuvexTraceId, msg: '暂不支持国际酒店' },
    ]),
    handleInternationalTab: ({ key }: { key: string }) => showSide(key === '1'),

    needTravelForm,
    mayHaveSavingBonus,
    showSavingBonus: computed(() => mayHaveSavingBonus.value && !!CityId.value && !!bonus.savingBonusRuleInfo.Rules?.length),
    recommended: computed(() => state.recommended.CityId === CityId.value ? state.recommended : {}),
    takeApplication,
    closeGuess: () => void (state.recommended.hotelName = ''),
    oftenUsed: computed(() => {
      const { CityId: city, isWork, frequentlyUsed = [], frequentlySaw = [] } = state.oftenUsed
      if (city !== CityId.value || isWork !== state.travelBussinessType) return []
      return [
        { title: '常住酒店', icon: 'icon-[tabler--building-community]', list: frequentlyUsed },
        { title: '最近常看', icon: 'icon-[tabler--eye]', list: frequentlySaw },
      ]
    }),
  })
}
