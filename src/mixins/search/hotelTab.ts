import { computed, ref } from 'vue'
import { asLeft } from '@/kit/draft'
import { currentDay } from '@/common/calendar/date'
import { ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { Toast } from '@/common/feedback'
import { getPriceData, type PriceAndStars, priceAndStarText } from '@/common/hotel/priceAndStar'
import { changeHotelSearch, getHotelSearch } from '@/common/hotel/search'
import type { FilterItem } from '@/common/hotel/types'
import { ask, GetResultState, messageOf } from '@/common/request'
import { hotelSearchMixin, type HotelSearchPage } from '@/mixins/hotel/hotelSearch'

/** The hotel form of the homes with several products. */
export function hotelTabMixin(host: HotelSearchPage & { processInstanceId(): string }) {
  const form = hotelSearchMixin({ ...host, notLocated: loadBrands })
  const Brand = ref<FilterItem[]>([])
  /** A range from the slider is in the summary only until the search is read again. */
  const isJustChosen = ref(false)

  /** For a host that shows them: while there is no city, the brands with which the enterprise has agreements in 上海, or abroad in 曼谷. */
  async function loadBrands() {
    if (form.search.value.CityId) return
    const DestCode = host.isInternational() ? '5_3187' : '5_321'
    const reply = await ask(ScatteredGetHotelFilter, { DestCode, DataType: [3] })
    if (GetResultState(reply)) Brand.value = reply!.FilterProtocolBrand?.List ?? []
    else Toast(messageOf(reply, ''))
  }

  function reloadParam() {
    isJustChosen.value = false
    if (host.isInternational()) startFromDomesticDays()
    form.reloadParam()
    days.abroad = String(getHotelSearch(true).Date)
  }

  /** Both sides start from the domestic days; a stay abroad that was chosen since is kept. */
  const days = asLeft({ startedFrom: undefined as string | undefined, abroad: '' }, 'daysAbroad')
  function startFromDomesticDays() {
    const { Date = [], DatedOn } = getHotelSearch()
    const abroad = getHotelSearch(true)
    const isKept = days.startedFrom === undefined
      ? abroad.DatedOn === currentDay()
      // An application has brought its own.
      : days.startedFrom === String(Date) || days.abroad !== String(abroad.Date)
    days.startedFrom = String(Date)
    if (!isKept) changeHotelSearch({ Date, DatedOn }, true)
  }

  function savePriceAndStar(choice: PriceAndStars) {
    isJustChosen.value = true
    changeHotelSearch(choice, host.isInternational())
  }

  const PriceAndStarText = computed(() => {
    const { Price = [], Stars } = form.search.value
    const isPreset = getPriceData(host.isInternational()).some(({ minval, maxval }) => minval === Price[0] && maxval === Price[1])
    return priceAndStarText({ Price: isPreset || isJustChosen.value ? Price : [], Stars }, host.isInternational())
  })

  /** The home has one application for all its products. */
  const withApplication = <Result>(go: () => Result) => () => {
    form.processInstanceId.value = host.processInstanceId()
    return go()
  }

  return {
    ...form,
    Brand,
    PriceAndStarText,
    reloadParam,
    savePriceAndStar,
    getBusiness: withApplication(form.getBusiness),
    toHotelList: withApplication(() => form.toHotelList()),
  }
}
