import { choice, gift } from '@/kit/draft'
import type { LastGuest } from '../endpoints/hotel/bookingTypes'
import type { HotelPersons } from '../settings'
import type { OpenedHotel } from './openHotel'
import type { Rate } from './rooms'

/** What a rate is booked for. */
export interface BookedStay {
  HotelId?: string | number
  /** "YYYY-MM-DD" */
  ArrivalDate: string
  DepartureDate: string
  /** Nights. */
  Days?: number
  standardAmount?: string | number
  opened?: OpenedHotel
  /** The guests of the member's last stay, once the hotel's page has them. */
  lastGuests?: LastGuest[]
}

/** What the hotel order form books. Without a rate it finds the one that was booked last. */
export interface BookedRoom extends Partial<Rate>, BookedStay {
  CityName?: string
  City?: { Id: number | string, Name: string }
  HotelName?: string
  PolicyPriceInfo?: { PolicyId: string, UnitPrice: number }
  /** Fewest rooms. */
  minCount?: number
  /** The same room with free cancellation; may be an empty record. */
  OrginalPolicy?: Partial<Rate>
  /** For the reason page: the traveller may pay the excess. After it: he has chosen to. */
  IsSupportPayForExcessAmount?: boolean
  /** Above the standard, at the company's cost. */
  IsBookable?: boolean
  /** `Text` is markup. */
  PayTypeOptionsForExcessAmount?: { Value: number, Text: string, IsSelected?: boolean }[]
  StandardPrice?: number
}

/** In each room of a stay abroad. */
export const chosenPersons = choice<HotelPersons>('persons')
export const bookedRoom = gift<BookedRoom>('bookedRoom')

declare module '@/kit/events' {
  interface PageEvents {
    /** An order form has found its rate gone, or a membership was bound: the rooms that a hotel's page shows are out of date. */
    roomsOutdated: void
  }
}

export const hotelOrderForm = '/pages/product3.0/hotel/writeOrder/writeOrder'

/** A rate with what its form has to know of it. */
export function roomAt(rate: Rate, stay: BookedStay): BookedRoom {
  const { HotelId, ArrivalDate, DepartureDate, Days, standardAmount, opened, lastGuests } = stay
  return {
    ...rate,
    HotelId,
    ArrivalDate,
    DepartureDate,
    Days,
    standardAmount,
    opened,
    lastGuests,
    PolicyPriceInfo: { PolicyId: rate.PolicyId, UnitPrice: rate.SalesPrice },
    minCount: rate.MinAmount || 1,
  }
}
