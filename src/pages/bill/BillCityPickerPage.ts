import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import { cityLists } from '@/common/travel/cityLists'
import { type CitiesByContinent, getHotRegionCitiesApi, type RegionCity, searchRegionCitiesApi } from '@/common/endpoints/cities/regions'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { knownMixin } from '@/mixins/common/known'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'
import { typedSearch } from '@/mixins/search/typedSearch'
import type { BillCity } from '@/mixins/bills/fields/areas'

declare module '@/common/settings' {
  interface Settings {
    /** Domestic cities chosen for bills, the latest first. */
    billHistoryList?: string[]
  }
}

const hotCityList = ['北京', '广州', '上海', '重庆', '天津', '长沙', '成都', '大连', '杭州', '昆明', '南京', '深圳', '武汉', '厦门', '西安']
const barList = [...'ABCDEFGHJKLMNPQRSTWXYZ']
const continents = [['·亚洲', 'list1'], ['·欧洲', 'list2'], ['·北美', 'list4'], ['·南美', 'list5'], ['·非洲', 'list3'], ['·大洋洲', 'list6']] as const

/** Chooses the departure or the arrival of a trip in an expense form. */
export function BillCityPickerPage() {
  const { query } = usePage()
  const state = reactive({
    ...toRefs(asLeft({ isInternational: query.isInternational === '1' })),
    historyCityList: GetSettings().billHistoryList ?? [],
    internationalCityList: {} as CitiesByContinent,
    failureAbroad: undefined as string | undefined,
  })

  const cities = knownMixin(async () => (await cityLists.car.get()).allCityList)
  onLoad(() => Promise.all([cities.load(), loadAbroad()]))

  async function loadAbroad() {
    state.failureAbroad = undefined
    try {
      state.internationalCityList = (await $request({ apiName: getHotRegionCitiesApi })).data ?? {}
    }
    catch (error) {
      state.failureAbroad = failureText(error)
    }
  }

  const search = typedSearch(async (searchKey) => {
    const { data } = await $request({ apiName: searchRegionCitiesApi, params: { searchKey } })
    return data?.length ? data.map(city => ({ ...city, words: [searchKey] })) : undefined
  })

  const { choose: leave } = chooseMixin(takeAskedRow<BillCity>().answer)

  function selectCity(cityName: string) {
    changeSettings({ billHistoryList: [cityName, ...state.historyCityList.filter(name => name !== cityName)].slice(0, 8) })
    leave({ cityName })
  }

  const selectRegion = ({ cityName, cityId, international }: RegionCity) =>
    leave(international === false ? { cityName } : { cityName, cityCode: cityId, isInternational: true })

  return reactive({
    ...toRefs(state),
    ...search,
    cities,
    hotCityList,
    barList,
    continents: computed(() => continents.map(([title, list]) => ({ title, cities: state.internationalCityList[list] ?? [] }))),
    loadAbroad,
    selectCity,
    selectRegion,
    selectAbroad: (city: RegionCity) => selectRegion({ ...city, international: true }),
  })
}
