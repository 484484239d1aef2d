import { watch } from 'vue'
import { currentPage, type OpenPage, pages, usePage } from '@/kit/page'
import { configuredIds } from './addresses'
import { inChannel } from './channels'
import { distributionPlatId } from './products'
import { GetSettings, showTrip, type TripTerms } from './settings'

declare module '@/kit/pageLife' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface Matter extends TripTerms {}
  interface RouteSettings {
    /** Every other page begins anew. */
    isOfTrip?: boolean
  }
}

/** Some channels book only privately. */
const firstPurpose = () =>
  inChannel('alwaysPrivate') || [configuredIds().plantId, GetSettings().platId].map(Number).includes(distributionPlatId) ? 0 : 1

/** A link may name the purpose, as may whoever opens a search for it. */
function namedPurpose({ isPrivate, istravelbussiness, ...query }: OpenPage['query']) {
  if (istravelbussiness !== undefined) return Number(istravelbussiness === '1')
  return isPrivate === '1' || 'from-private-recommend' in query ? 0 : undefined
}

const cameWithApplication = () => Number(GetSettings().RefId) > 0

let begun: Partial<TripTerms> = {}

/** What a new page books, until something is chosen on it. */
export function tripFor(page: Pick<OpenPage, 'route' | 'query' | 'settings'>, opener?: OpenPage): TripTerms {
  const goesOn = !!opener && page.settings.isOfTrip
  // Only a channel's members come in with an application.
  const keepsApplication = goesOn || cameWithApplication()
  return {
    bookingMethod: namedPurpose(page.query) ?? (goesOn ? opener.matter.bookingMethod : firstPurpose()),
    ProcessInstanceId: (keepsApplication && opener?.matter.ProcessInstanceId) || '',
    hotelCouponFilter: goesOn ? opener.matter.hotelCouponFilter : undefined,
    hotelPersons: goesOn ? opener.matter.hotelPersons : undefined,
    ...begun,
  }
}

/** Every booking begins here: `open` opens its first page, which takes over what has been chosen for it, and passes it on. */
export function beginTrip<Result>(trip: Partial<TripTerms>, open: () => Result): Result {
  begun = trip
  try {
    return open()
  }
  finally {
    begun = {}
  }
}

/** For `beginTrip`: the application that was chosen where it begins, and none of an earlier search. */
export const underApplication = (ProcessInstanceId = ''): Partial<TripTerms> =>
  ProcessInstanceId || !cameWithApplication() ? { ProcessInstanceId } : {}

/** What the calling page books. A choice on it reaches the pages that open from there, and no other. */
export const useTrip = (): TripTerms => usePage().matter

/** An application has served once its order exists; one channel keeps it for further orders. */
export function endApplication() {
  if (inChannel('keepsApplication')) return
  for (const { matter } of pages) matter.ProcessInstanceId = ''
}

/** Web pages, and whoever doesn't know his page, read it in the record. */
export const followTrips = () => watch(
  () => currentPage() && { ...currentPage()!.matter },
  trip => trip && showTrip(trip),
  { immediate: true, flush: 'sync' },
)
