import { reactive, ref, toRefs } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { inform } from '@/common/feedback'
import { GetSettings } from '@/common/settings'
import { airportPositionMixin } from '@/mixins/places/airportPosition'
import { flightCityPicker } from '@/mixins/places/flightCityPicker'

/** The first generation's airport picker. Places at home and abroad share their settings fields. */
export function FlightDestinationPage() {
  const { query } = usePage()
  const { isLogin } = GetSettings()
  // Not known yet is no refusal.
  const mayGoAbroad = () => !isLogin || GetSettings().IsPermittedBookInternationalFlight !== false

  const opensAbroad = mayGoAbroad() && query.isInternational === 'true'
  const picker = flightCityPicker({ keepsHistory: false, hasFieldsAbroad: false, marksAirports: false, opensAbroad })
  const located = airportPositionMixin()
  const isShowSearch = ref(false)

  onLoad(() => show(picker.isInternational, true))

  function show(isInternational: boolean, locates = false) {
    picker.isInternational = isInternational
    return locates && !isInternational && !located.isGetCurrentLat.value ? located.position() : undefined
  }

  /** For a guest every tap switches. */
  function switchTab(isInternational: boolean) {
    if (!isLogin) return show(!picker.isInternational)
    if (isInternational && !mayGoAbroad()) return inform('根据贵司的差旅标准，您目前不能使用国际机票功能。', '确定')
    return show(isInternational, true)
  }

  function cancelSearch() {
    isShowSearch.value = false
    picker.SearchValue = ''
    return picker.KeyInput()
  }

  return reactive({
    ...toRefs(picker),
    ...located,
    isShowSearch,
    placeholder: `${query.type === '2' ? '目的地' : '出发地'}(如苏州/suzhou/sz)`,
    switchTab,
    cancelSearch,
  })
}
