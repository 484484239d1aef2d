import { reactive } from 'vue'
import { GetSettings } from '@/common/settings'
import type { TrainPlace } from '@/mixins/search/bookingSearch'
import { titleRouteMixin } from '@/mixins/search/titleRoute'

/** The route and the day as they are edited under the list's title; nothing counts until "完成". */
export function titleSearchMixin() {
  const titleSearch = reactive({
    open: false,
    depDate: '',
    depWeek: '',
    depAddressData: {} as TrainPlace,
    arrAddressData: {} as TrainPlace,
  })

  /** Every opening begins with what the list shows. */
  function handleTitleSearchChange(open: boolean) {
    const { tapDepat = {}, tapArrive = {}, DepartDateTrainJson: { fulldate = '', week = '' } = {} } = GetSettings()
    if (open) Object.assign(titleSearch, { depAddressData: tapDepat, arrAddressData: tapArrive, depDate: fulldate, depWeek: week })
    titleSearch.open = open
  }

  const titleRoute = titleRouteMixin(titleSearch, '/pages/product3.0/train/departure/departure', titleType => ({ titleType }))

  return { titleSearch, handleTitleSearchChange, ...titleRoute }
}
