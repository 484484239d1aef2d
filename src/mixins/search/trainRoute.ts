import { filled } from '@/common/endpoint'
import { GetSettings } from '@/common/settings'
import type { TrainSearchRecord } from '@/common/travel/trainSearch'
import type { TrainPlace } from './bookingSearch'

/** Where a train search goes from and to, as the record keeps it: what lists, titles and forms show and ask is derived from it. */
export interface TrainRoute {
  tapDepat?: TrainPlace
  tapArrive?: TrainPlace
}

export const stationPlace = (name: string, szm?: string, cityName = name): TrainPlace =>
  ({ type: 'station', isStation: true, name, szm, cityName })

/** The stations of its city that a search from or to the place is narrowed to. In the history names have lost their "站". */
export const stationListOf = ({ type, name = '', DepartStationList, ArriveStationList }: TrainPlace = {}) =>
  filled(DepartStationList) ?? filled(ArriveStationList) ?? (type ? [type === 'station' ? name : '不限'] : [])

export const searchRecordOf = ({ tapDepat: from = {}, tapArrive: to = {} }: TrainRoute = GetSettings()): TrainSearchRecord => ({
  dId: from.CityId || from.id,
  dSzm: from.szm,
  dName: from.name?.replace(/站$/, ''),
  dType: from.type,
  dcityName: from.cityName,
  aId: to.id || to.CityId,
  aSzm: to.szm,
  aName: to.name?.replace(/站$/, ''),
  aType: to.type,
  acityName: to.cityName,
  DepartStationList: stationListOf(from),
  ArriveStationList: stationListOf(to),
})

export function routeOf(record: TrainSearchRecord): TrainRoute {
  const { dId, dSzm, dName, dType, dcityName, DepartStationList, aId, aSzm, aName, aType, acityName, ArriveStationList } = record
  return {
    tapDepat: { id: dId, CityId: dId, szm: dSzm, name: dName, type: dType, cityName: dcityName, DepartStationList },
    tapArrive: { id: aId, CityId: aId, szm: aSzm, name: aName, type: aType, cityName: acityName, ArriveStationList },
  }
}

/** What a list asks for. */
export function routeParams() {
  const { dSzm: DepartStationCode = '', aSzm: ArriveStationCode = '', DepartStationList = [], ArriveStationList = [] } = searchRecordOf()
  return { DepartStationCode, ArriveStationCode, DepartStationList, ArriveStationList }
}

export const swappedRoute = ({ tapDepat, tapArrive }: TrainRoute): TrainRoute => ({ tapDepat: tapArrive, tapArrive: tapDepat })

/** The history with a search at its head, and no other between the same codes. */
export const withSearch = (history: TrainSearchRecord[], record: TrainSearchRecord) =>
  [record, ...history.filter(({ dSzm, aSzm }) => dSzm !== record.dSzm || aSzm !== record.aSzm)].slice(0, 9)

/** Why no search can be made between the two names. */
export function trainRouteProblem(departArea: string, arriveArea: string) {
  if (!departArea.trim()) return '请选择出发地'
  if (!arriveArea.trim()) return '请选择目的地'
  return departArea === arriveArea ? '出发地和目的地不能相同' : undefined
}
