import { computed, reactive, toRef, toRefs } from 'vue'
import { goWith } from '@/kit/cover'
import { navigateBack, onLoad, pages, usePage } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import type { NamedTraveller } from '@/common/endpoints/orderForm/types'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { GetSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { entriesMixin } from './entries'
import { type Generation, newest } from './generation'
import type { OrderFormHost } from './host'
import { verdictsMixin } from './verdicts'

/** What every concern of a form knows of the booking. */
export function bookingMixin(host: OrderFormHost, generation: Generation = newest) {
  const page = usePage()
  const state = reactive({
    isLoaded: false,
    isTravelBussiness: toRef(useTrip(), 'bookingMethod'),
    isInternational: false,
    /** 1: booked from what the member often uses. */
    bookType: 0,
    ispoint: 0,
    refId: '',
    /** The enterprise asks for a typed reason instead of a travel application. */
    isNeedBookReason: false,
    /** Who travels: each product keeps its own list. `travellers` are the same with what the checks say of them. */
    travellersOf: (): PassengerRecord[] => [],
    /** The travellers as they were last sent to the check of the travel standard. */
    simplePassengerList: [] as NamedTraveller[],
    cashbackAccountBalance: 0,
    cashbackAmount: 0,
  })

  onLoad((query) => {
    state.bookType = Number(query.bookType) || 0
    state.ispoint = Number(query.ispoint) || 0
    state.isInternational = Number(query.isInternational) === 1
    state.refId = String(GetSettings().RefId ?? '')
  })

  let loading: Promise<void> | undefined
  /** Marks what loads the form, so that `onceLoaded` can wait for it. */
  const loads = <Given extends unknown[]>(load: (...given: Given) => Promise<void>) => (...given: Given) => (loading = load(...given))

  /** For a tap on the form's head, which stands before the form has loaded. */
  function onceLoaded(open: () => void) {
    if (state.isLoaded) open()
    else void goWith(async () => loading, () => state.isLoaded && open())
  }

  const isOpen = () => pages.includes(page)

  /**
   * Leaves the form, with whatever lies on it; only once, however many failures ask for it. Forms from which it was opened go too: they
   * look almost the same, and would order something else.
   */
  function backDetail() {
    if (!isOpen()) return
    let place = pages.indexOf(page)
    while (pages[place - 1]?.route === page.route) place--
    host.beforeBack?.(pages[place - 1])
    navigateBack(pages.length - place)
  }

  return reactive({
    ...toRefs(state),
    ...entriesMixin(),
    ...verdictsMixin(() => state.travellersOf()),
    productType: host.productType,
    generation,
    ispellix: computed(() => isEdition('pellix')),
    loads,
    onceLoaded,
    isOpen,
    backDetail,
  })
}
export type Booking = ReturnType<typeof bookingMixin>
