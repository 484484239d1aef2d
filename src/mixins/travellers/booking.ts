import type { Query } from '@/kit/page'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { productTypeConfig } from '@/common/products'
import type { Settings } from '@/common/settings'

const { hotel, flight, flight_wf, train } = productTypeConfig

/** What an order form has left for the choice of its travellers. */
interface Booking {
  noun: string
  maxCount?: number
  chosen?: PassengerRecord[]
  /** Codes of stations or airports. */
  from?: string
  to?: string
}

/** 0 outside of a booking. */
export const productTypeOf = ({ productType }: Query) => productType === 'wf' ? flight_wf : Number(productType) || 0

export function bookingOf(productType: number, settings: Settings): Booking {
  const chosen = settings.selectedPassengerList
  const flying = (maxCount?: number, { DepartAirportCode: from, ArriveAirportCode: to }: Settings['planeSzm'] = {}) =>
    ({ noun: '乘机人', maxCount, chosen, from, to })

  switch (productType) {
    case hotel: {
      const { passengers, maxcount } = settings.hotelPassengerData ?? {}
      return { noun: '旅客', maxCount: passengers && maxcount, chosen: passengers }
    }
    case train: {
      const { trainParams, tapDepat, tapArrive } = settings
      return { noun: '乘车人', maxCount: trainParams?.MaxBookCount, chosen, from: tapDepat?.szm, to: tapArrive?.szm }
    }
    case flight:
      return flying(settings.planeMaxCount, settings.planeSzm)
    case flight_wf:
      return flying(settings.wfplaneMaxCount, settings.wfplaneSzm)
    default:
      return { noun: '旅客' }
  }
}
