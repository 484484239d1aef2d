import { reactive, toRefs, watch } from 'vue'
import { navigateTo, redirectTo } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { HotelSearch } from '@/common/endpoints/hotel/search'
import { cityOf, hotelPlace } from '@/common/hotel/place'
import { changeHotelSearch, getHotelSearch } from '@/common/hotel/search'
import { noKeyword } from '@/common/hotel/searchForm'
import type { HotelRow } from '@/common/hotel/types'
import { $request } from '@/common/request'
import { changeSettings } from '@/common/settings'
import type { Rooms } from './roomList'

export const hotelListPage = '/pages/product3.0/hotel/list/list'

/** Where the hotel is full: the others of its city, on the same days. */
export function changeHotel({ hotel: { City }, lookElsewhere }: Pick<Rooms, 'hotel' | 'lookElsewhere'>) {
  lookElsewhere()
  if (City?.Id) changeHotelSearch({ ...hotelPlace({ city: cityOf(City.Id, City.Name) }), IndexKey: noKeyword })
  redirectTo(hotelListPage)
}

/** Other hotels around the one whose rooms are listed. */
export function nearbyHotelsMixin(rooms: Rooms) {
  const state = reactive({ hotels: [] as HotelRow[], hasMore: false })

  async function load() {
    const { hotel, hotelShowDate, isTravelBussiness } = rooms
    const params = {
      ArrivalDate: hotelShowDate.fullStart,
      DepartureDate: hotelShowDate.fullEnd,
      DestCode: cityOf(hotel.City?.Id).Value,
      FilterList: [`1_${hotel.HotelId}`, ...isTravelBussiness === 1 ? ['17_1'] : []],
      Rank: '1',
      IsRecommend: true,
    }
    const reply = await $request({ apiName: HotelSearch, params }).catch(() => {})
    if (!reply) return
    state.hotels = (reply.HotelList ?? [])
      .filter(({ IsCurrent, IsRecommend }) => !IsCurrent && !IsRecommend)
      .map(row => ({ ...row, ReviewScore: row.ReviewScore?.replace('分', '') }))
    state.hasMore = (reply.PageInfo?.ResultAmount ?? 0) > (reply.PageInfo?.Size ?? 0)
  }
  watch(() => rooms.Date.join(), load, { immediate: true })

  /** With no more of them, the list shows the search that the member came from, if it was in this city. */
  function lookMore() {
    const { HotelId, HotelName = '', City } = rooms.hotel
    const city = cityOf(City?.Id, City?.Name)
    rooms.lookElsewhere()
    if (state.hasMore || rooms.isChangeRoomTypeAction || !isSameId(getHotelSearch().CityId, city.Value)) {
      changeHotelSearch({ ...hotelPlace({ city }), IndexKey: { Id: `1_${HotelId}`, Name: HotelName } })
      changeSettings({ isInternationalHotel: false })
    }
    if (rooms.isChangeRoomTypeAction) navigateTo(hotelListPage)
    else redirectTo(hotelListPage)
  }

  return reactive({ ...toRefs(state), lookMore })
}
