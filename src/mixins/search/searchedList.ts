import { computed, shallowRef } from 'vue'
import { scrollPageTo, usePage } from '@/kit/page'
import { answerMixin } from '@/mixins/common/answer'
import { pickedPlaces } from './lateAnswers'
import { listChoices } from './listChoices'

/**
 * The list that a page shows for a search. It is asked for as `request` stands when the search begins, and the newest wins: what the
 * user changes meanwhile is for the next one. `chosen` are the fields that are chosen on the list; all others follow from the search.
 */
export function searchedListMixin<Request extends object, Found>(
  productType: number,
  request: Request,
  chosen: readonly (keyof Request)[],
  ask: (asked: Request) => Promise<Found>,
  onAnswer?: (found: Found) => void,
) {
  const page = usePage()
  const asked = shallowRef<Request>()
  const choices = listChoices(() => pickedPlaces(productType))
  choices.keep('request', request, chosen)
  const found = answerMixin(() => asked.value, ask, { isOnDemand: true, onAnswer })

  return {
    found,
    choices,
    isLoaded: computed(() => !!(found.value || found.failure)),
    hasFailed: computed(() => !!found.failure),
    noDataMsg: computed(() => found.failure ?? ''),
    search() {
      scrollPageTo(0, 0, page)
      choices.begin()
      asked.value = JSON.parse(JSON.stringify(request)) as Request
      return found.renew()
    },
  }
}
