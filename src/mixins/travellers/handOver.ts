import { navigateTo } from '@/kit/page'
import type { CoveredPerson } from '@/common/endpoints/applications/applications'
import type { Nationality } from '@/common/endpoints/travellers/identity'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { productTypeConfig } from '@/common/products'
import { changeSettings, takeSetting } from '@/common/settings'

/** The room whose guests are chosen. */
export interface HotelPassengerData {
  roomId?: number
  maxcount?: number
  passengers?: PassengerRecord[]
  /** Guests of the order's other rooms. */
  otherRoomNameList?: PassengerRecord[]
}

interface Airports {
  DepartAirportCode?: string
  ArriveAirportCode?: string
}

declare module '@/common/settings' {
  interface Settings {
    selectedPassengerList?: PassengerRecord[]
    hotelPassengerData?: HotelPassengerData
    hotelPersonData?: { hotelSelPassengerList?: PassengerRecord[], roomId?: number }
    /** Most travellers of a flight, and of a flight there and back. */
    planeMaxCount?: number
    wfplaneMaxCount?: number
    planeSzm?: Airports
    wfplaneSzm?: Airports
    /** Of the booking's travel applications: whom they cover, and their ids. */
    ExternalOrderTravelPassengers?: CoveredPerson[]
    ExternalIds?: string[]
    Nationality?: Partial<Nationality>
  }
}

export const passengerPage = '/pages/common2.0/passenger/index'

export function chooseRoomGuests(hotelPassengerData: HotelPassengerData, isInternational = false) {
  changeSettings({ hotelPassengerData, hotelPersonData: undefined })
  navigateTo(passengerPage, { productType: productTypeConfig.hotel, isInternational: Number(isInternational) })
}

/** Nothing when the user has only gone back. */
export function takeRoomGuests() {
  const { roomId, hotelSelPassengerList } = takeSetting('hotelPersonData') ?? {}
  return hotelSelPassengerList && { roomId, hotelSelPassengerList }
}
