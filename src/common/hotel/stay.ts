import { pages } from '@/kit/page'
import { changeSearchBelow } from '../luggage'
import { changeHotelSearch, fieldOf, getHotelSearch } from './search'
import type { HotelSearchData } from './types'

/** Down to the last order form, which keeps its own stay. */
const pagesBelow = () => pages.slice(pages.findLastIndex(({ isFixed }) => isFixed) + 1, -1)

/** On a hotel's page. The list and the form below it follow, also those that are loaded anew when the user comes back. */
export function changeStay(
  change: Pick<HotelSearchData, 'Date' | 'personRooms' | 'rooms'>,
  isInternational = false,
  followers = pagesBelow(),
) {
  changeHotelSearch(change, isInternational)
  const field = fieldOf(isInternational)
  const { DatedOn } = getHotelSearch(isInternational)
  for (const page of followers) changeSearchBelow(page, search => ({ [field]: { ...search[field], ...change, DatedOn } }))
}
