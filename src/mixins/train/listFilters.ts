import { computed, shallowRef } from 'vue'
import { type Envelope, isSameId } from '@/common/endpoint'
import type { TrainFilter } from '@/common/endpoints/train/search'
import { failureText } from '@/common/refusals'
import { type FilterResult, resultOf, tapEntry, type Condition, withoutRestrictions } from '@/componentsV3/common/search-filter/filterLists'
import { withTickets } from '@/componentsV3/common/search-filter/trainFilters'

/** Why a search has no result. */
export const failureOf = (reply?: Envelope) => failureText(reply ?? null)

/** The filter lists of a search's last reply, and the taking away of its conditions. */
export function listFilters(isTransfer: boolean, confirmFilter: (params: FilterResult) => unknown) {
  const trainScreen = shallowRef<TrainFilter>({})
  /** Without them there is no advanced filter. */
  const hasFilters = computed(() => !!trainScreen.value.DepartTimeList?.length)
  const confirm = (lists: TrainFilter) => hasFilters.value ? confirmFilter(resultOf(lists, isTransfer, false)[0]) : undefined

  return {
    trainScreen,
    hasFilters,
    offersWithTickets: computed(() => !!trainScreen.value.TrainRecommendList?.some(({ Id }) => isSameId(Id, withTickets))),
    deleteConditionItem: (condition: Condition) => confirm(tapEntry(trainScreen.value, condition.Type, condition)),
    clearCondition: () => confirm(withoutRestrictions(trainScreen.value)),
  }
}
