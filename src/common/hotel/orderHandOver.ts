import { changeSettings, GetSettings } from '../settings'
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
}

/** What the hotel order form books. Without a rate it finds the one that was booked last. */
export interface HotelWriteOrderParmer extends Partial<Rate>, BookedStay {
  CityName?: string
  City?: { Id: number | string, Name: string }
  HotelName?: string
  PolicyPriceInfo?: { PolicyId: string, UnitPrice: number }
  SingalRoomPrice?: number
  /** Fewest rooms. */
  minCount?: number
  /** The same room with free cancellation; may be an empty record. */
  OrginalPolicy?: Partial<Rate>
  IsTravelBussiness?: number
  /** For the reason page: the traveller may pay the excess. After it: he has chosen to. */
  IsSupportPayForExcessAmount?: boolean
  /** Above the standard, at the company's cost. */
  IsBookable?: boolean
  /** `Text` is markup. */
  PayTypeOptionsForExcessAmount?: { Value: number, Text: string, IsSelected?: boolean }[]
  StandardPrice?: number
}

declare module '@/common/settings' {
  interface Settings {
    HotelWriteOrderParmer?: HotelWriteOrderParmer
    /** What an order form has been told so far. */
    hotelSelPassengerList?: unknown[]
    TravelImgList?: unknown[]
    /** Adults, children and their ages, for each room of a stay abroad. */
    internationalHotelPersons?: { acount?: number, ccount?: number, cages?: number[] }
  }
}

declare module '@/common/globalData' {
  interface GlobalData {
    /** The rooms that the hotel's page shows are out of date. */
    reloadRoomList?: boolean
    /** The rate that the second generation's form books. */
    hotelPolicyInfo?: Rate
  }
}

export const hotelOrderForm = '/pages/product3.0/hotel/writeOrder/writeOrder'

/** For the form that is opened next, which begins empty. */
export function handOverStay(HotelWriteOrderParmer: HotelWriteOrderParmer) {
  changeSettings({ HotelWriteOrderParmer, hotelSelPassengerList: [], applyData: [], TravelImgList: [], costCenter: {} })
}

export function handOverRate(rate: Rate, stay: BookedStay, more: Pick<HotelWriteOrderParmer, 'OrginalPolicy' | 'IsTravelBussiness'>) {
  const { HotelId, ArrivalDate, DepartureDate, Days, standardAmount } = stay
  handOverStay({
    ...rate,
    HotelId,
    ArrivalDate,
    DepartureDate,
    Days,
    standardAmount,
    PolicyPriceInfo: { PolicyId: rate.PolicyId, UnitPrice: rate.SalesPrice },
    SingalRoomPrice: rate.SalesPrice,
    minCount: rate.MinAmount || 1,
    ...more,
  })
}

/** Puts the rate with free cancellation in the place of the one that was handed over, if there is one. */
export function handOverAlternative(booked = GetSettings().HotelWriteOrderParmer): boolean {
  if (!booked?.OrginalPolicy?.PolicyId) return false
  handOverRate(booked.OrginalPolicy as Rate, booked, { IsTravelBussiness: 1 })
  return true
}
