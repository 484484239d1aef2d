import { endpoint, type Envelope } from '../src/common/endpoint'
import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { hotelSearchEndpoints } from '../src/common/endpoints/hotelSearch'
import { answer, ok, okFields, refuse } from './answer'
import { bonusShare, paysBonus, pointAt } from './hotelSearch'
import { cityAt, distance } from './world/cities'
import { isGroupBrand } from './world/hotelBrands'
import { placesIn } from './world/hotelPlaces'
import { hotelsIn, hotelWithId, pictureOf, standardIn, townOf, isWithoutTerms } from './world/hotels'

/** Only the map page asks this, which stands outside of the app. */
const GetHotelGeo = endpoint<{ HotelId: string }, Envelope & { HotelName: string, Address: string }>('hotel', 'api/hotel/info/GetHotelGeo')

answer(GetHotelGeo, ({ HotelId }) => {
  const hotel = hotelWithId(HotelId)
  return hotel ? okFields({ HotelName: hotel.name, Address: hotel.address }) : refuse('酒店不存在')
})

const mostNearby = 10

/** The hotel group's own. */
answer(b2bEndpoints.GetHotelsNearby, ({ ClientLocation, DestCode }) => {
  const point = pointAt(ClientLocation)
  const town = DestCode ? townOf(DestCode) : point && cityAt(point.longitude, point.latitude)
  if (!town) return refuse('当前位置不在服务范围内')
  return okFields({
    HotelList: hotelsIn(town)
      .filter(({ brand }) => isGroupBrand(brand))
      .sort((a, b) => point ? distance(point, a) - distance(point, b) : 0)
      .slice(0, mostNearby)
      .map(hotel => ({ HotelId: hotel.id, HotelName: hotel.name, ImageSrc: pictureOf(hotel), District: hotel.area.district, Business: hotel.area.name })),
  })
})

answer(hotelSearchEndpoints.RecommendDataCity, ({ cityCode }) => {
  const town = townOf(cityCode)
  if (!town || isWithoutTerms(town)) return ok(null)
  const guessed = hotelsIn(town).find(({ hasBonus, isFull }) => hasBonus && !isFull)
  return ok({
    hotelId: guessed?.id,
    hotelName: guessed?.name,
    businessDistrictList: placesIn(town).areas.slice(0, 8).map(({ id, name }) => ({ businessDistrictCode: `3_${id}`, businessDistrictName: name })),
  })
})

answer(hotelSearchEndpoints.GetTravelStandardRewardRule, ({ DestCode }, { member }) => {
  const town = townOf(DestCode)
  if (!town || isWithoutTerms(town) || !paysBonus(member)) return ok(null)
  const standard = standardIn(town)
  return ok({
    Remark: '主动预订低于差标的酒店，离店后即可领取节省奖励',
    Rules: [10, 20, 30].map((percent) => {
      const saved = standard * percent / 100
      return { Id: `18_${percent}`, Rule: `低于差标${percent}%及以上`, Example: `例：差标￥${standard}，入住￥${standard - saved}的酒店，每晚奖励￥${saved / bonusShare}`, IsSelected: false }
    }),
  })
})
