import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onReady } from '@/kit/page'
import type { FrequentlyUsedItem, FrequentlyUsedLists } from '@/common/endpoints/member/frequentlyUsed'
import { Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { messageOf, type NewReply } from '@/common/request'
import { pick } from '@/common/utils/pick'

/** The often used destinations that a page offers, and the popup that fills an empty one. */
export function usualPlacesMixin(load: () => Promise<NewReply<FrequentlyUsedLists | null>> | undefined) {
  const state = reactive({
    commolyUsedList: [] as FrequentlyUsedItem[],
    /** Why they are not known. */
    usualFailure: '',
    commolyUseCurrentItem: undefined as FrequentlyUsedItem | undefined,
    isSettingPlace: false,
  })

  const kept = draft('settingPlace', () => pick(state, ['isSettingPlace', 'commolyUseCurrentItem']))()
  // A popup opens over a page that has been drawn.
  onReady(() => void Object.assign(state, kept))

  async function getCommolyUsed() {
    try {
      state.commolyUsedList = (await load())?.data?.frequentlyUsed ?? []
      state.usualFailure = ''
    }
    catch (error) {
      // A newer question has taken over.
      if (error !== undefined) state.usualFailure = failureText(error)
      Toast(messageOf(error, ''))
    }
  }

  function toSetCarPlace(item: FrequentlyUsedItem) {
    state.commolyUseCurrentItem = item
    state.isSettingPlace = true
  }

  function afterSetCommolyUsed() {
    state.isSettingPlace = false
    return getCommolyUsed()
  }

  return { ...toRefs(state), getCommolyUsed, toSetCarPlace, afterSetCommolyUsed }
}
