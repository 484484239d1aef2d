import { GetHotelGeo } from '../../../src/common/endpoints/hotel/geo'
import { GetHotelsNearby, GetTravelStandardRewardRule, RecommendDataCity } from '../../../src/common/endpoints/hotel/search'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { cityAt, distance } from '../cities/cities'
import { isGroupBrand } from './brands'
import { hotelsIn, hotelWithId, pictureOf, positionOf, standardIn, townOf, isWithoutTerms } from './hotels'
import { placesIn } from './places'
import { bonusShare, paysBonus, pointAt } from './search'

answer(GetHotelGeo, ({ HotelId }, { world }) => {
  const hotel = hotelWithId(HotelId)
  if (!hotel) return refuse('酒店不存在')
  const { name, address } = hotel
  const { Geo, AMapGeo } = positionOf(world, hotel)
  return okFields({ HotelName: name, Address: address, Geo, GCJ02Geo: AMapGeo && { ...AMapGeo, Name: `${name}(正门)` } })
})

const mostNearby = 10

/** Lists only hotels of the group's own brands. */
answer(GetHotelsNearby, ({ ClientLocation, DestCode }) => {
  const point = pointAt(ClientLocation)
  const town = DestCode ? townOf(DestCode) : point && cityAt(point.longitude, point.latitude)
  if (!town) return refuse('当前位置不在服务范围内')
  return okFields({
    HotelList: hotelsIn(town)
      .filter(({ brand }) => isGroupBrand(brand))
      .sort((a, b) => point ? distance(point, a) - distance(point, b) : 0)
      .slice(0, mostNearby)
      .map(hotel => ({
        HotelId: hotel.id,
        HotelName: hotel.name,
        ImageSrc: pictureOf(hotel),
        District: hotel.area.district,
        Business: hotel.area.name,
      })),
  })
})

answer(RecommendDataCity, ({ cityCode }) => {
  const town = townOf(cityCode)
  if (!town || isWithoutTerms(town)) return ok(null)
  const guessed = hotelsIn(town).find(({ hasBonus, isFull }) => hasBonus && !isFull)
  return ok({
    hotelId: guessed?.id,
    hotelName: guessed?.name,
    businessDistrictList: placesIn(town).areas.slice(0, 8)
      .map(({ id, name }) => ({ businessDistrictCode: `3_${id}`, businessDistrictName: name })),
  })
})

answer(GetTravelStandardRewardRule, ({ DestCode }, { member }) => {
  const town = townOf(DestCode)
  if (!town || isWithoutTerms(town) || !paysBonus(member)) return ok(null)
  const standard = standardIn(town)
  return ok({
    Remark: '主动预订低于差标的酒店，离店后即可领取节省奖励',
    Rules: [10, 20, 30].map((percent) => {
      const saved = standard * percent / 100
      return {
        Id: `18_${percent}`,
        Rule: `低于差标${percent}%及以上`,
        Example: `例：差标￥${standard}，入住￥${standard - saved}的酒店，每晚奖励￥${saved / bonusShare}`,
        IsSelected: false,
      }
    }),
  })
})
