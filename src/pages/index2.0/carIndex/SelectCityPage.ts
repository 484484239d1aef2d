import { computed, reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { cityLists } from '@/common/travel/cityLists'
import { changeSettings, GetSettings } from '@/common/settings'
import type { PickedCity } from '@/mixins/car/placeSearch'
import { knownMixin } from '@/mixins/common/known'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'

declare module '@/common/settings' {
  interface Settings {
    /** Cities chosen for rides, the latest first. */
    cityRecordListN?: string[]
  }
}

const hotCityList = ['北京', '广州', '深圳', '南京', '西安', '上海', '成都', '杭州']
const barList = [...'ABCDEFGHJKLMNPQRSTWXYZ']

/** Chooses the city in which the page or the popup below looks for places. */
export function SelectCityPage() {
  const { choose } = chooseMixin(takeAskedRow<PickedCity>().answer)
  const state = reactive({
    /** 1 start, 2 destination */
    placeType: 1,
    searchVal: '',
    historyCityList: [] as string[],
  })
  const cities = knownMixin(async () => (await cityLists.car.get()).allCityList)
  const isSearch = computed(() => state.searchVal !== '')

  onLoad(async ({ placeType = 1 }) => {
    state.placeType = Number(placeType)
    state.historyCityList = history()
    await cities.load()
  })

  function selectCity(name: string) {
    saveCityHistory(name)
    const city = cities.value?.flatMap(({ CityList = [] }) => CityList).find(({ CityName }) => CityName === name)
    choose(city ?? { CityName: name })
  }

  return reactive({ ...toRefs(state), cities, hotCityList, barList, isSearch, selectCity })
}

const history = () => (GetSettings().cityRecordListN ?? []).filter(Boolean)

function saveCityHistory(name: string) {
  const others = history().slice(0, 7).filter(other => other !== name)
  changeSettings({ cityRecordListN: [name, ...others] })
}
