import type { AbroadCity } from '../cities/abroadCities'
import { type City, distance, moved, type Point } from '../cities/cities'

export type Town = City | AbroadCity

export interface Place extends Point {
  id: number
  name: string
}
/** A business area of a city. */
export interface Area extends Place {
  district: string
}

interface Places {
  areas: Area[]
  /** Railway stations and airports. */
  stations: Place[]
  landmarks: Place[]
}

type Rows = {
  areas: [name: string, district: string, longitude: number, latitude: number][]
  stations: [name: string, longitude: number, latitude: number][]
  landmarks: [name: string, longitude: number, latitude: number][]
}

const known: Partial<Record<string, Rows>> = {
  上海: {
    areas: [
      ['陆家嘴', '浦东新区', 121.5, 31.239],
      ['外滩', '黄浦区', 121.486, 31.238],
      ['人民广场', '黄浦区', 121.475, 31.23],
      ['南京西路', '静安区', 121.459, 31.229],
      ['苏河湾', '静安区', 121.468, 31.244],
      ['徐家汇', '徐汇区', 121.437, 31.195],
      ['中山公园', '长宁区', 121.417, 31.22],
      ['虹桥枢纽', '闵行区', 121.321, 31.197],
      ['北外滩', '虹口区', 121.5, 31.252],
      ['五角场', '杨浦区', 121.514, 31.3],
      ['张江', '浦东新区', 121.6, 31.205],
      ['世博滨江', '浦东新区', 121.492, 31.187],
      ['滴水湖', '浦东新区', 121.93, 30.9],
      ['长风公园', '普陀区', 121.395, 31.226],
    ],
    stations: [
      ['虹桥国际机场', 121.336, 31.198],
      ['浦东国际机场', 121.805, 31.143],
      ['上海虹桥站', 121.32, 31.194],
      ['上海站', 121.455, 31.249],
      ['上海南站', 121.43, 31.153],
      ['上海西站', 121.402, 31.263],
      ['上海松江站', 121.23, 30.985],
      ['吴淞口国际邮轮港', 121.505, 31.41],
    ],
    landmarks: [['外滩', 121.49, 31.24], ['国家会展中心', 121.3, 31.19], ['世博展览馆', 121.486, 31.19], ['新国际博览中心', 121.565, 31.21]],
  },
  北京: {
    areas: [
      ['国贸', '朝阳区', 116.461, 39.909],
      ['王府井', '东城区', 116.411, 39.915],
      ['中关村', '海淀区', 116.316, 39.983],
      ['望京', '朝阳区', 116.481, 39.996],
      ['金融街', '西城区', 116.36, 39.917],
      ['三里屯', '朝阳区', 116.455, 39.937],
      ['丽泽', '丰台区', 116.319, 39.868],
      ['亦庄', '大兴区', 116.506, 39.795],
    ],
    stations: [
      ['首都国际机场', 116.584, 40.08],
      ['大兴国际机场', 116.41, 39.509],
      ['北京南站', 116.379, 39.865],
      ['北京西站', 116.322, 39.895],
      ['北京站', 116.427, 39.903],
      ['北京朝阳站', 116.5, 39.944],
    ],
    landmarks: [['天安门广场', 116.397, 39.904], ['国家会议中心', 116.387, 40.003], ['奥林匹克公园', 116.392, 39.997]],
  },
}

/** What every other city has, by kilometres east and north of its middle. */
const usualAreas: [name: string, district: string, east: number, north: number][] = [
  ['市中心', '老城区', 0, 0],
  ['火车站', '老城区', 2, 1],
  ['会展中心', '高新区', 6, 3],
  ['科技园', '高新区', 7, -2],
  ['滨河新区', '新城区', -5, -6],
  ['大学城', '新城区', -7, 4],
]

function usualPlaces(town: Town): Rows {
  const at = (name: string, east: number, north: number): [name: string, longitude: number, latitude: number] => {
    const { longitude, latitude } = moved(town, east, north)
    return [name, longitude, latitude]
  }
  return {
    areas: usualAreas.map(([name, district, east, north]) => {
      const [, ...point] = at(name, east, north)
      return [name, district, ...point]
    }),
    stations: [
      ...town.hasAirport ? [at(`${town.name}机场`, 14, 12)] : [],
      ...town.hasStation ? [at(`${town.name}站`, 2, 1)] : [],
      at(`${town.name}长途汽车站`, 3, -2),
    ],
    landmarks: [at(`${town.name}中心广场`, 0, 0), at(`${town.name}国际会展中心`, 6, 3)],
  }
}

const found = new Map<Town, Places>()

export function placesIn(town: Town): Places {
  const places = found.get(town)
  if (places) return places
  const { areas, stations, landmarks } = known[town.name] ?? usualPlaces(town)
  const place = ([name, longitude, latitude]: [string, number, number], index: number) =>
    ({ id: town.id * 100 + index + 1, name, longitude, latitude })
  const made = {
    areas: areas.map(([name, district, ...point], index) => ({ ...place([name, ...point], index), district })),
    stations: stations.map(place),
    landmarks: landmarks.map(place),
  }
  found.set(town, made)
  return made
}

/** A town's districts. An id is the town's id followed by two digits. */
export const districtsIn = (town: Town) =>
  [...new Set(placesIn(town).areas.map(({ district }) => district))].map((name, index) => ({ id: town.id * 100 + index + 1, name }))

export const nearestArea = (town: Town, point: Point) =>
  placesIn(town).areas.reduce((best, area) => distance(point, area) < distance(point, best) ? area : best)
