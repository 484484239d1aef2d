import { computed, shallowRef } from 'vue'
import { scrollPageTo } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { shownSettings } from '@/common/settings'
import { getFee } from './bills'
import type { businessCard } from './businessCard'

const trips = { name: '商务消费' }
const bills = { name: '极速报销' }
const card = { name: '商务卡' }

/** The panes of the first home, with their tabs. Bills have one while the expense module is open. */
export function homePanes({
  withTripay,
  getConsumptionList,
}: Pick<ReturnType<typeof businessCard>, 'withTripay' | 'getConsumptionList'>) {
  const timers = pageTimers()
  const current = shallowRef(trips)
  const headerTabs = computed(() => (shownSettings.value.needTravelBill ?? true ? [trips, bills, card] : [trips, card]))

  /** By a tap on its tab or by a swipe. */
  function changeSwiperIndex(position: number) {
    const pane = headerTabs.value[position]!
    if (pane !== current.value) return pane === card ? withTripay(() => show(pane)) : show(pane)
  }

  function show(pane: typeof trips) {
    current.value = pane
    if (pane === card) void getConsumptionList()
    if (pane === bills) void getFee()
    timers.after(200, () => scrollPageTo(0))
  }

  return {
    headerTabs,
    swipercurrent: computed(() => Math.max(headerTabs.value.indexOf(current.value), 0)),
    changeSwiperIndex,
  }
}
