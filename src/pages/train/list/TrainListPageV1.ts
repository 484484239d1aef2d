import { computed, reactive, toRefs } from 'vue'
import { navigateTo, onLoad, onReachBottom, onShow } from '@/kit/page'
import { clampSearchDate, searchDay } from '@/common/calendar/searchDates'
import type { ShownDay } from '@/common/calendar/singleDateCalendar'
import { asDay, dateFormatHelper, dateHelper } from '@/common/calendar/date'
import type { FilterEntry, Train } from '@/common/endpoints/train/search'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { tapEntry, withoutRestrictions } from '@/componentsV3/common/search-filter/filterLists'
import { filterCountOf } from '@/componentsV3/common/search-filter/trainFilters'
import { saveTrainDay } from '@/mixins/dates/dateStrip'
import { trainDateMixin } from '@/mixins/search/trainDate'
import { searchRecordOf } from '@/mixins/search/trainRoute'
import { directTrainsMixin } from '@/mixins/train/older/directTrains'
import { type FilterSection, filtersOf, sectionsOf, withEntry } from '@/mixins/train/older/filters'
import { detailQueryOf } from '@/mixins/train/older/rows'

const today = () => dateHelper.getCurrentTime('YYYY-MM-DD')

/** A sold-out train opens only with an offer to grab it. */
export const isOnOffer = ({ HaveTicket, Label }: Train) => HaveTicket || !!Label

export function TrainListPageV1() {
  const calendar = trainDateMixin()
  const list = directTrainsMixin({ firstRows: 20, moreRows: 21 })
  const { requestParam } = list
  const state = reactive({
    week: '',
    departName: '',
    arriveName: '',
    hasDot: false,
    isShowshaixuan: false,
    isShowTile: true,
  })

  list.choices.keep('dot', state, ['hasDot'])

  const sections = computed(() => sectionsOf(list.trainScreen))
  const chipsOf = (shown: typeof sections.value) => shown.flatMap(section =>
    section.entries.filter(({ IsSelect, Name }) => IsSelect && Name !== '不限').map(entry => ({ section, entry })))
  const chips = computed(() => chipsOf(sections.value))

  onLoad(() => {
    const { dName = '', aName = '' } = searchRecordOf()
    list.takeStoredSearch()
    list.setTitle(dName, aName)
    Object.assign(state, { departName: dName, arriveName: aName, hasDot: !!GetSettings().TrainTypeIndex })
    return calendar.getDate()
  })
  onReachBottom(list.showMore)
  onShow(() => {
    const { fulldate, week } = searchDay(clampSearchDate(GetSettings().DepartDateTrainJson?.fulldate, today()))
    if (fulldate !== requestParam.DepartDate) return searchOn(fulldate, week)
  })

  // ---- days

  function searchOn(fulldate: string, week: string) {
    requestParam.DepartDate = fulldate
    state.week = week
    return list.getTrainlist()
  }

  const isDisabled = computed(() => asDay(requestParam.DepartDate) <= today())

  function stepDay(step: 1 | -1) {
    if (step < 0 && isDisabled.value) return
    const fulldate = dateHelper.add(asDay(requestParam.DepartDate), step)
    return chooseDay(fulldate, dateFormatHelper.DateToWeek(fulldate))
  }

  function chooseDay(fulldate: string, week: string) {
    saveTrainDay({ fulldate, week })
    return searchOn(fulldate, week)
  }

  // ---- filters

  /** It counts from the next search on, however the panel is closed. */
  function tapFilter(section: FilterSection, entry: FilterEntry) {
    list.trainScreen = withEntry(list.trainScreen ?? {}, section, entry)
    Object.assign(requestParam, pick(filtersOf(list.trainScreen), [section.field]))
  }

  function confirmFilter() {
    Object.assign(state, { isShowshaixuan: false, hasDot: filterCountOf(requestParam) > 0 })
    return list.getTrainlist()
  }

  function clearFilter() {
    Object.assign(requestParam, filtersOf(withoutRestrictions(list.trainScreen ?? {})))
    return confirmFilter()
  }

  function removeChip({ section, entry }: typeof chips.value[number]) {
    Object.assign(requestParam, pick(filtersOf(tapEntry(list.trainScreen ?? {}, section.subType, entry)), [section.field]))
    return confirmFilter()
  }

  const minPrice = computed(() => {
    const prices = list.trains.flatMap(({ Price }) => Price || [])
    return prices.length ? Math.min(...prices) : 0
  })

  return reactive({
    ...toRefs(state),
    list,
    calendar,
    sections,
    chips,
    /** The last reply has marked some filter. */
    isShowBul: computed(() => chipsOf(sectionsOf(list.filters)).length > 0),
    minPrice,
    isDisabled,
    DepartDate2: computed(() => asDay(requestParam.DepartDate).slice(5)),
    stepDay,
    checkDateEvent: ({ fullDate, weekView }: ShownDay) => chooseDay(asDay(fullDate), weekView),
    tapFilter,
    confirmFilter,
    clearFilter,
    removeChip,
    toDetail: (train: Train) => isOnOffer(train) && navigateTo('/pages/train/detail/detail', detailQueryOf(train)),
  })
}
export type TrainListV1 = ReturnType<typeof TrainListPageV1>
