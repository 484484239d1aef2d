import { type CarCityGroup, GetCarCityList } from '../../../src/common/endpoints/car/places'
import { GetCommonCurrentLocation } from '../../../src/common/endpoints/cities/location'
import { answer, answerEverybody, ok, okFields, refuse } from '../../machinery/answer'
import { cities, cityAt } from './cities'
import { districtFor, placeFor } from './productCity'

answer(GetCarCityList, () => {
  const groups: Required<CarCityGroup>[] = []
  for (const { id, name, pinyin } of cities) {
    const Keyword = pinyin[0]!.toUpperCase()
    if (groups.at(-1)?.Keyword !== Keyword) groups.push({ Keyword, CityList: [] })
    groups.at(-1)!.CityList.push({ CityName: name, Id: id })
  }
  return ok({ LastModifyTime: '2025-01-01 00:00:00', CityGroupList: groups })
})

/** Hotels, flights and trains. */
const locatedProducts = [1, 5, 6]

answerEverybody(GetCommonCurrentLocation, ({ CurrentLat, CurrentLon, ProductType }) => {
  if (!locatedProducts.includes(ProductType)) return refuse('产品类型有误')
  const city = cityAt(CurrentLon, CurrentLat)
  return city
    ? okFields({
        Result: {
          ...placeFor(ProductType, city),
          Type: 5,
          Address: `${city.name}市中心`,
          IsHasAirport: city.hasAirport,
          IsHasTrainStation: city.hasStation,
          ...districtFor(ProductType, city, { longitude: CurrentLon, latitude: CurrentLat }),
        },
      })
    : refuse('当前位置不在服务范围内')
})
