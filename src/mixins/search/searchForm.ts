import { ref } from 'vue'
import { currentPage, type PageAddress, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import type { TripCheckParams } from '@/common/endpoints/applications/applications'
import { checkLogin } from '@/common/members/login'
import { beginTrip } from '@/common/trip'
import { checkTravelFormBeforeSearch } from '@/common/travel/travelForm'

/** What the flight and the train search ask of their page. */
export interface SearchFormHost {
  /** The departure, and of a round trip the return. */
  dates(): { fulldate?: string }[]
  /** 1 business, 0 private */
  isTravelBussiness(): number
  /** The travel application to search under. */
  processInstanceId?(): string
  /** It has a row for that, so it can ask for one. */
  hasApplicationRow?(): boolean
  /** 1: books with points. */
  ispoint?(): number
  /** The two places have been swapped. */
  exchanged?(): void
}

/** The end of a search, and the swap's movement, which both forms share. */
export function searchFormMixin(host: SearchFormHost) {
  const page = usePage()
  const timers = pageTimers()
  const animation = ref(false)
  let isChecking = false

  function swapped() {
    animation.value = true
    timers.after(300, () => (animation.value = false))
    host.exchanged?.()
  }

  /** Opens the list, once, if the travel application covers the search where one must. It is that of the tap. */
  async function openList(
    address: PageAddress,
    ProcessInstanceId: string,
    trip: Pick<TripCheckParams, 'ProductType' | 'IsInternational' | 'OrgCity' | 'DstCity'>,
  ) {
    if (isChecking) return
    isChecking = true
    try {
      const [TravelDate = '', BackDate = ''] = host.dates().map(({ fulldate }) => fulldate)
      const mayGoOn = !host.hasApplicationRow?.() || await checkTravelFormBeforeSearch({ ...trip, TravelDate, BackDate }, ProcessInstanceId)
      if (mayGoOn && currentPage() === page) beginTrip({ ProcessInstanceId }, () => checkLogin(address))
    }
    finally {
      isChecking = false
    }
  }

  return { animation, swapped, openList }
}
