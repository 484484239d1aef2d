import { computed, ref, watch } from 'vue'
import { draft } from '@/kit/draft'
import { scrollPageTo } from '@/kit/page'
import { useTrip } from '@/common/trip'

/** The values of `tabType`. */
export const purposes = { business: 0, personal: 1, expenses: 2, card: 3 }

const tabs = [
  { name: '因公出行', index: purposes.business },
  { name: '费用报销', index: purposes.expenses },
  { name: '个人消费', index: purposes.personal },
  { name: '商务卡', index: purposes.card },
]

interface BookMethodsHost {
  needCostControl(): boolean
  isDistribution(): boolean
  /** Goes on if the member can use the business card. */
  withTripay(go: () => void): unknown
  /** The pane of this purpose is to renew what it shows. */
  init(tabType: number): void
}

/** What the member has come for. */
export function bookMethods(first: number, host: BookMethodsHost) {
  const trip = useTrip()
  const tabType = ref(first)
  tabType.value = draft('purpose', () => tabType.value)() ?? first
  watch(tabType, type => (trip.bookingMethod = Number(type !== purposes.personal)), { immediate: true })

  function changeTab(type: number) {
    if (type !== tabType.value) return type === purposes.card ? host.withTripay(() => show(type)) : show(type)
  }

  function show(type: number) {
    tabType.value = type
    host.init(type)
    scrollPageTo(0)
  }

  return {
    tabType,
    isTravelBussiness: computed(() => Number(tabType.value === purposes.business)),
    filterTabs: computed(() => tabs.filter(({ index }) => index === purposes.expenses ? host.needCostControl() : !host.isDistribution())),
    changeTab,
  }
}
