import { computed, reactive, toRef, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, onShow, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { warmCityLists } from '@/common/travel/cityLists'
import { inChannel } from '@/common/channels'
import { checkPrivilegeStaff, loginInit, refreshCustomerBaseInfo } from '@/common/members/memberExtras'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { GetSettings, isPrivileged } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useTrip } from '@/common/trip'
import { initTripay } from '@/mixins/home/tripay'
import { getUnknownMember } from '@/common/members/customer'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { whileSearching } from '@/mixins/search/lateAnswers'
import { FlightSearchFormMixin } from '@/mixins/search/flightSearch'
import { trainSearchMixin } from '@/mixins/search/trainSearch'
import { routePreferences } from './preferences'
import { prefetchFlights, prefetchTrains } from './prefetch'
import { travelDates } from './travelDates'

const { flight, train } = productTypeConfig

const tabs = [
  { key: 'domestic-flight', label: '国内机票' },
  { key: 'international-flight', label: '国际机票' },
  { key: 'train', label: '火车票' },
] as const
export type TabKey = typeof tabs[number]['key']

/** The one search page of domestic flights, international flights and trains. */
export function IntegratedTrafficPage() {
  const home = usePage()
  const { query } = home
  const timers = pageTimers()
  const common = useCommonStore()

  const startsWithTrains = (Number(query.productType) || Number(GetSettings().SinglePointLoginProductType)) === train
  /** A channel leads to one product, and offers no other. */
  const isChannel = inChannel('oneProduct', query.RefId ?? '')

  const state = reactive({
    tabActiveKey: (query.isInternational === 'true' ? 'international-flight' : startsWithTrains ? 'train' : 'domestic-flight') as TabKey,
    /** 1 business, 0 private */
    travelBussinessType: toRef(useTrip(), 'bookingMethod'),
    /**
     * The travel application that each form has chosen; an empty text is none. The only one there is, at home or abroad, is chosen
     * by the domestic form.
     */
    applications: { 'international-flight': '' } as { [Key in TabKey]?: string },
  })
  Object.assign(state, draft('search', () => state)())
  const productType = computed(() => state.tabActiveKey === 'train' ? train : flight)
  const needTravelForm = computed(() => state.travelBussinessType === 1 && !isPrivileged() ? common.needTravelFormVuex : 0)
  const applicationOf = (key: TabKey) => needTravelForm.value && state.applications[key] || ''

  const { preferences, fetchPreference } = routePreferences()
  const refreshCards = () => void fetchPreference(productType.value, state.travelBussinessType)

  const days = travelDates({
    isTrain: () => state.tabActiveKey === 'train',
    isInternational: () => state.tabActiveKey === 'international-flight',
    isRoundTrip,
  })

  const hostOf = (key: TabKey) => ({
    name: key,
    dates: () => days.dates.value,
    isTravelBussiness: () => state.travelBussinessType,
    processInstanceId: () => applicationOf(key),
    hasApplicationRow: () => !!needTravelForm.value,
  })
  const forms = reactive({
    'domestic-flight': FlightSearchFormMixin({ ...hostOf('domestic-flight'), exchanged: refreshCards }),
    'international-flight': FlightSearchFormMixin({ ...hostOf('international-flight'), isInternational: () => true }),
    'train': trainSearchMixin({ ...hostOf('train'), exchanged: refreshCards }),
  })

  function isRoundTrip(): boolean {
    return state.tabActiveKey !== 'train' && forms[state.tabActiveKey].currentLineType === 1
  }

  const dayOn = (key: TabKey) => () => state.tabActiveKey === key ? days.dates.value[0]?.fulldate : undefined
  prefetchFlights(dayOn('domestic-flight'), () => !isRoundTrip())
  prefetchTrains(dayOn('train'))

  onLoad(() => {
    if (query.fromHomePage !== '1' && GetSettings().isLogin) loadMember()
    days.updateDate()
    if (!GetSettings().isLogin) return
    warmCityLists('airport', 'train', 'internationalAirport')
    return days.getCommonConfig()
  })

  /** What a home page would have loaded. */
  function loadMember() {
    if (isChannel) void initTripay()
    void getUnknownMember()
    void getPublicConfigSetting()
    void refreshCustomerBaseInfo()
    void checkPrivilegeStaff()
    loginInit()
  }

  /** After another page, a travel application or a change of tab or trip type. */
  function reloadParam() {
    days.updateDate()
    if (!isRoundTrip()) refreshCards()
  }
  onShow(reloadParam)
  watch(() => state.travelBussinessType, refreshCards)

  function onTabClick({ key }: { key: string }) {
    state.tabActiveKey = key as TabKey
    reloadParam()
  }

  /** An application that leads abroad belongs to that tab, and one at home to the other. */
  function takeApplication(tab: TabKey, isAbroad: boolean) {
    const own = tab === 'train' ? tab : isAbroad ? 'international-flight' : 'domestic-flight'
    if (own !== tab) {
      state.applications[own] = state.applications[tab]
      state.applications[tab] = ''
      if (tab === state.tabActiveKey) state.tabActiveKey = own
    }
    reloadParam()
  }

  function handleTripTypeChange(lineType: number) {
    if (state.tabActiveKey !== 'train') forms[state.tabActiveKey].changeTab(lineType)
    reloadParam()
  }

  let pendingSearch: ReturnType<typeof timers.after> | undefined
  function handleSearch() {
    const key = state.tabActiveKey
    timers.stop(pendingSearch)
    if (key === 'train') return forms.train.query()
    return whileSearching(home, async () => {
      await new Promise<void>(resolve => (pendingSearch = timers.after(200, resolve)))
      if (home.isShown && key === state.tabActiveKey) await forms[key].goToList().catch(tellRefusal)
    })
  }

  return reactive({
    ...toRefs(state),
    ...days,
    forms,
    productType,
    needTravelForm,
    tabItems: tabs.filter(({ key }) => key !== 'train' || !isChannel || startsWithTrains),
    showTabHeader: !(isChannel && startsWithTrains),
    processInstanceId: computed(() => applicationOf(state.tabActiveKey)),
    /** Only under a one-way search in the country. */
    cards: computed(() => {
      if (isRoundTrip() || state.tabActiveKey === 'international-flight') return undefined
      return preferences[state.tabActiveKey === 'train' ? 'train' : 'flight']
    }),
    reloadParam,
    onTabClick,
    takeApplication,
    handleTripTypeChange,
    handleSearch,
  })
}
