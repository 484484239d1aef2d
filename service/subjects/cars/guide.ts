import {
  ConvertCoordinate,
  type GeocodeResult,
  type Poi,
  POIPlaceText,
  SearchGeocodeReGeo,
} from '../../../src/common/endpoints/car/places'
import { DriverNearByCar } from '../../../src/common/endpoints/car/prices'
import { answer, ok, refuse } from '../../machinery/answer'
import { chance } from '../../machinery/chance'
import { nearestStreet } from '../../pictures/mapTiles'
import { cities, distance, type Point } from '../cities/cities'
import { placesIn } from '../hotels/places'
import { nearest, placeAt, sectionAt, type Spot, spot, type Zone, zonesIn } from './places'

const onWire = ({ longitude: Longitude, latitude: Latitude }: Point) => ({ Longitude, Latitude })
const locationOf = ({ longitude, latitude }: Point) => `${longitude},${latitude}`
const metres = (from: Point, to: Point) => Math.round(distance(from, to) * 1000)

/** In China's cities the map's coordinates lie some hundred metres east-south-east of the satellites'. */
const onMap = (Lon: number, Lat: number, system?: string) =>
  system === 'wgs84' ? { Lon: +(Lon + 0.0045).toFixed(6), Lat: +(Lat - 0.002).toFixed(6) } : { Lon, Lat }

answer(ConvertCoordinate, ({ Coordinates, CoordType }) =>
  ok({ Coordinates: Coordinates.map(({ Lon, Lat }) => onMap(Lon, Lat, CoordType)) }))

function inZone(zone: Zone, point: Point): Partial<GeocodeResult> {
  const best = nearest(sectionAt(zone, point)!.points, point)
  return {
    IsGreenArea: true,
    GreenAreaType: zone.isAirport ? 2 : 1,
    GreenAreaCoordinateList: sectionAt(zone, point)!.outline.map(onWire),
    SelectAreaLabel: `你在${zone.name}的哪个区域`,
    SelectAreaTips: '场站内车辆只能在指定地点停靠',
    Regeocode: { Name: `${zone.name}-${best.name}`, Address: zone.name, Location: locationOf(best), IsAdsorb: 1 },
    RecommendChoiceList: zone.sections.map(({ area, name, outline, points }) => ({
      Name: area,
      GreenAreaCoordinateList: outline.map(onWire),
      SubItemList: [{
        SubName: name,
        ...onWire(points[0]!),
        SubItemList: points.map(stop => ({ SubName: stop.name, ...onWire(stop), TopLabel: 1, IsDefaultSelected: stop === best })),
      }],
    })),
  }
}

/** A pin this many metres from a recommended point is moved onto it. */
const pull = 20

answer(SearchGeocodeReGeo, ({ CoordinateList: [asked], CoordType, OperateType, CarBoardType }) => {
  const { Lon: longitude, Lat: latitude } = onMap(Number(asked?.Lon), Number(asked?.Lat), CoordType)
  const point = { longitude, latitude }
  const place = placeAt(point)
  if (!place) return refuse('当前位置不在服务范围内')
  const { city, address: Address, building, street } = place
  const listed = (near: Spot) => ({ Name: near.name, Address, ...onWire(near), Distance: metres(point, near) })
  const common = {
    CityName: city.name,
    BelongCityName: city.name,
    CityCode: `${city.id}`,
    Address,
    ExtraRecommendPointList: [spot('街角咖啡', point, 60, 90), spot('便民药房', point, -130, 40), spot('社区图书馆', point, 170, -150)].map(listed),
  }
  const zone = zonesIn(city).find(zone => sectionAt(zone, point))
  if (zone) return ok({ ...common, ...inZone(zone, point) })

  const block = { longitude: Math.round(point.longitude * 1000) / 1000, latitude: Math.round(point.latitude * 1000) / 1000 }
  const house = placeAt(block)?.building ?? building
  const stops = [spot(`${house}-东门`, block, 45, 10), spot(`${house}-北门`, block, -15, 60), spot('公交站旁', block, -40, -45)]
  const isChosen = OperateType === 4 || CarBoardType === 2
  const stop = isChosen ? undefined : stops.find(stop => metres(point, stop) <= pull)
  return ok({
    ...common,
    Regeocode: { Name: stop?.name ?? street, Address, Location: locationOf(stop ?? point), IsAdsorb: Number(!!stop) },
    RecommendPointList: stops.map(stop => ({ ...listed(stop), SouthWest: { lng: stop.longitude - 0.0001, lat: stop.latitude - 0.0001 } })),
  })
})

function distanceText(from: Point | undefined, to: Point) {
  if (!from) return
  const length = metres(from, to)
  return length < 1000 ? `${length}` : `${(length / 1000).toFixed(1)}k`
}

answer(POIPlaceText, ({ keywords: [keyword = ''], city: cityName, offset, Lon, Lat }) => {
  const city = cities.find(({ name }) => cityName.startsWith(name))
  if (!city) return refuse('该城市暂未开通用车服务')
  const member = Lon && Lat ? { longitude: Lon, latitude: Lat } : undefined
  const { areas, stations, landmarks } = placesIn(city)
  const zones = zonesIn(city)
  const toPoi = (place: Spot): Poi => ({
    Id: `${city.id}-${locationOf(place)}-${place.name}`,
    Name: place.name,
    Adname: placeAt(place)?.district,
    Address: placeAt(place)?.address,
    location: locationOf(place),
    CityName: city.name,
    CityCode: `${city.id}`,
    IsGreenArea: zones.some(zone => sectionAt(zone, place)),
    Distance: distanceText(member, place),
    IsHighLight: !!member && metres(member, place) < 1000,
  })
  const gates = (place: Spot) => [spot('东门', place, 120, 0), spot('西门', place, -120, 0)]
    .map((gate, index) => ({ ...toPoi(gate), Selectance: index ? '0%' : '62%', IsSelectanceHighLight: !index }))
  const offices = areas.map(area => spot(`${area.name}国际中心`, area, 420, 380))
  const branches = areas.slice(0, 2).map(area => spot('云间咖啡', area, -300, 200))
  const found = [...stations, ...landmarks, ...areas, ...offices, ...branches]
    .filter(({ name }) => name.includes(keyword.trim())).slice(0, offset)
  return ok({ Pois: found.map(place => ({ ...toPoi(place), SubPois: place.name.endsWith('中心') ? gates(place) : undefined })) })
})

answer(DriverNearByCar, ({ StartLongitude: longitude, StartLatitude: latitude }, { world }) => {
  const turn = Math.floor(world.clock.now().unix() / 10)
  const away = (...seeds: number[]) => (chance(...seeds) - 0.5) * 440 + (chance(...seeds, turn) - 0.5) * 40
  const cars = Array.from({ length: 6 }, (_, index) => nearestStreet(spot('', { longitude, latitude }, away(index, 1), away(index, 2))))
  return ok({ CarList: cars.map(car => ({ CarLng: car.longitude, CarLat: car.latitude })) })
})
