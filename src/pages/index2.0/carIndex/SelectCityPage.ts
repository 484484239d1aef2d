import { computed, reactive, toRefs } from 'vue'
import { emitEvent } from '@/kit/events'
import { navigateBack, onLoad } from '@/kit/page'
import { cityLists } from '@/common/travel/cityLists'
import type { CarCity } from '@/common/endpoints/car/places'
import { changeSettings, GetSettings } from '@/common/settings'
import { knownMixin } from '@/mixins/common/known'

declare module '@/kit/events' {
  interface PageEvents {
    /** The chosen city, by its name, and its record for the page or the popup that has asked. */
    setCity: string
    setCityData: Partial<CarCity>
    setCityDataFromPopup: Partial<CarCity>
  }
}

declare module '@/common/settings' {
  interface Settings {
    /** Cities chosen for rides, the latest first. */
    cityRecordListN?: string[]
  }
}

const hotCityList = ['北京', '广州', '深圳', '南京', '西安', '上海', '成都', '杭州']
const barList = [...'ABCDEFGHJKLMNPQRSTWXYZ']

/** Chooses the city in which the pages below look for places. */
export function SelectCityPage() {
  const state = reactive({
    /** 1 start, 2 destination */
    placeType: 1,
    pageFrom: undefined as string | undefined,
    searchVal: '',
    historyCityList: [] as string[],
  })
  const cities = knownMixin(async () => (await cityLists.car.get()).allCityList)
  const isSearch = computed(() => state.searchVal !== '')

  onLoad(async ({ placeType = 1, pageFrom }) => {
    state.placeType = Number(placeType)
    state.pageFrom = pageFrom
    state.historyCityList = history()
    await cities.load()
  })

  function selectCity(name: string) {
    saveCityHistory(name)
    const city = cities.value?.flatMap(({ CityList = [] }) => CityList).find(({ CityName }) => CityName === name)
    emitEvent('setCity', name)
    emitEvent(state.pageFrom === 'page' ? 'setCityData' : 'setCityDataFromPopup', city ?? { CityName: name })
    navigateBack()
  }

  return reactive({ ...toRefs(state), cities, hotCityList, barList, isSearch, selectCity })
}

const history = () => (GetSettings().cityRecordListN ?? []).filter(Boolean)

function saveCityHistory(name: string) {
  const others = history().slice(0, 7).filter(other => other !== name)
  changeSettings({ cityRecordListN: [name, ...others] })
}
