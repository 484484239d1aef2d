import { b2bEndpoints } from '../src/common/endpoints/b2b'
import type { ProductCity } from '../src/common/endpoints/b2b/common'
import { type CarCityGroup, carGuideEndpoints } from '../src/common/endpoints/carGuide'
import { commonEndpoints } from '../src/common/endpoints/common'
import { answer, ok, okFields, refuse } from './answer'
import { applications } from './world/applications'
import { cities, type City, cityAt, cityNamed } from './world/cities'

const hotel = 1

const placeFor = (productType: number, { id, name, code }: City): ProductCity => ({
  Value: productType === hotel ? `5_${id}` : code,
  Name: name,
  CityName: name,
  CityId: id,
})

answer(carGuideEndpoints.GetCarCityList, () => {
  const groups: CarCityGroup[] = []
  for (const { id, name, pinyin } of cities) {
    const Keyword = pinyin[0]!.toUpperCase()
    if (groups.at(-1)?.Keyword !== Keyword) groups.push({ Keyword, CityList: [] })
    groups.at(-1)!.CityList.push({ CityName: name, Id: id })
  }
  return ok({ LastModifyTime: '2025-01-01 00:00:00', CityGroupList: groups })
})

answer(b2bEndpoints.GetCommonCurrentLocation, ({ CurrentLat, CurrentLon, ProductType }) => {
  const city = cityAt(CurrentLon, CurrentLat)
  return city
    ? okFields({
        Result: {
          ...placeFor(ProductType, city),
          Type: 5,
          Address: `${city.name}市中心`,
          IsHasAirport: city.hasAirport,
          IsHasTrainStation: city.hasStation,
        },
      })
    : refuse('当前位置不在服务范围内')
})

answer(b2bEndpoints.GetTravelArea, ({ ProductType, OrderNo }, { world }) => {
  const application = applications[OrderNo]
  if (!application) return refuse('出差申请单不存在')
  const place = (name: string) => {
    const city = placeFor(ProductType, cityNamed(name))
    return { ...city, MatchCityId: city.CityId, IsInternational: false }
  }
  const day = (days: number) => world.clock.now().add(days, 'day').format('YYYY-MM-DD')
  return okFields({
    Result: {
      departResponse: place(application.from),
      arriveResponse: place(application.to),
      departTime: day(application.startsIn),
      arriveTime: day(application.endsIn),
    },
  })
})

answer(commonEndpoints.validateTripFormIsEqualDateAndStart, ({ ExternalIdList, TravelDate = '', BackDate = TravelDate, DstCity }, { world }) => {
  const application = applications[ExternalIdList[0] ?? '']
  const day = (days: number) => world.clock.now().add(days, 'day').format('YYYY-MM-DD')
  const MatchErrorTips = !application
    ? '请选择出差单'
    : application.to !== DstCity
      ? `出差单的目的城市是${application.to}，与本次预订不符`
      : TravelDate < day(application.startsIn) || BackDate > day(application.endsIn) ? '预订日期不在出差单的日期内' : ''
  return ok({ IsCanBooking: !MatchErrorTips, MatchErrorTips })
})
