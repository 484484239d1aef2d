import { pages } from '@/kit/page'
import { leaveBelow } from '../luggage'
import { changeHotelSearch, fieldOf, getHotelSearch } from './search'
import type { HotelSearchData } from './types'

/** On a hotel's page. The list and the form below it follow, also those that are loaded anew when the user comes back. */
export function changeStay(change: Pick<HotelSearchData, 'Date' | 'personRooms' | 'rooms'>, isInternational = false) {
  changeHotelSearch(change, isInternational)
  const field = fieldOf(isInternational)
  const { DatedOn } = getHotelSearch(isInternational)
  for (const page of pages.slice(pages.findLastIndex(({ isFixed }) => isFixed) + 1, -1))
    leaveBelow(page, left => ({ [field]: { ...left[field], ...change, DatedOn } }))
}
