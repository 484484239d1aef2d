import { reactive } from 'vue'
import { navigateTo, onLoad, onPullDownRefresh } from '@/kit/page'
import { asDay, currentTime, dateHelper } from '@/common/calendar/date'
import { GetSystemTime } from '@/common/endpoints/app/config'
import { type FavouriteHotel, GetCollectionHotelList } from '@/common/endpoints/hotel/favourites'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { pageListMixin } from '@/mixins/lists/pageList'

const Size = 10

/** The stored stay, without what of it has passed. */
export function CheckHotelDate(now: string | undefined, stored: string[] = []): [string, string] {
  const today = asDay(now || currentTime())
  const [arrival, departure] = stored.length === 2 ? stored.map(asDay) : []
  if (!arrival || !departure || (arrival <= today && departure <= today)) return [today, dateHelper.add(today, 1)]
  return [arrival > today ? arrival : today, departure]
}

async function getStay() {
  const { Now } = await $request({ apiName: GetSystemTime, config: { notNeedAbort: true } })
  const stay = CheckHotelDate(Now, GetSettings().HotelSearchData?.Date)
  changeSettings(settings => (settings.HotelSearchData = { ...settings.HotelSearchData, Date: stay }))
  return stay
}

const asRow = (hotel: FavouriteHotel) => {
  const price = hotel.MinPrice?.[2]
  return {
    ...hotel,
    score: Number(hotel.ReviewScore) ? `${hotel.ReviewScore}分` : '暂无评分',
    renovation: (hotel.RenovationYear ?? 0) > 1900 ? `${hotel.RenovationYear}年装修` : '',
    area: hotel.HotelArea?.[1],
    price: price === '??' ? undefined : price,
  }
}

/** The member's favourite hotels, with their prices for the stay that he searched last. */
export function CollectionPage() {
  let stay: [string, string] | undefined

  const hotels = pageListMixin('Id', async (Index) => {
    const [ArrivalDate, DepartureDate] = stay ??= await getStay()
    const { HotelList, PageInfo } = await $request({
      apiName: GetCollectionHotelList,
      params: { Page: { Index, Size }, IsGroup: 0, ArrivalDate, DepartureDate },
    })
    return { rows: HotelList?.map(asRow) ?? [], isLast: !HotelList?.length || (PageInfo?.ResultAmount ?? 0) <= Index * Size }
  })
  onLoad(hotels.reload)
  onPullDownRefresh(hotels.reload)

  const openHotel = (Hid?: number) => Hid && navigateTo('/pages/product3.0/hotel/detail/detail', { Hid })

  return reactive({ ...hotels, openHotel })
}
