import { choice, gift } from '@/kit/draft'
import { navigateTo, type PageAddress } from '@/kit/page'
import type { CoveredPerson } from '@/common/endpoints/applications/applications'
import type { Nationality } from '@/common/endpoints/travellers/identity'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { deepClone } from '@/common/utils/deepClone'

/** What an order form says when its travellers are to be chosen. */
export interface WantedTravellers {
  chosen: PassengerRecord[]
  maxCount?: number
  /** The hotel room whose guests they are, and the guests of the order's other rooms. */
  roomId?: number
  inOtherRooms?: PassengerRecord[]
  /** Whom the order's travel applications cover, and the ids of these. */
  covered?: CoveredPerson[]
  applicationIds?: string[]
  /** Which guests or certificates can be booked; goes back to the service with the list's request. */
  condition?: { VerificationTips?: string } | null
}

export interface ChosenTravellers {
  people: PassengerRecord[]
  roomId?: number
}

export const wantedTravellers = gift<WantedTravellers>('wantedTravellers')
export const chosenTravellers = choice<ChosenTravellers>('travellers')
export const chosenNationality = choice<Nationality>('nationality')

export const passengerPage = '/pages/common2.0/passenger/index'

export function chooseTravellers(wanted: WantedTravellers, query: Parameters<typeof navigateTo>[1], page: PageAddress = passengerPage) {
  // The form's own ones stay as they are until others are chosen.
  wantedTravellers.give(deepClone(wanted), () => navigateTo(page, query))
}
