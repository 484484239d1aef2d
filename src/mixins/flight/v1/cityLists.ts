import { type AirportCity, type AirportCityGroup, GetAirportCityList } from '@/common/endpoints/cities/airports'
import { globalData } from '@/common/globalData'
import { $request } from '@/common/request'

declare module '@/common/globalData' {
  interface GlobalData {
    /** The cities of the oldest airport picker. */
    HotFlightDestinationList?: AirportCity[]
    FlightDestinationList?: AirportCityGroup[]
    HotInternationalFlightDestinationList?: AirportCity[]
    InternationalFlightDestinationList?: AirportCityGroup[]
  }
}

const fieldsOf = (isInternational: boolean) => isInternational
  ? ['HotInternationalFlightDestinationList', 'InternationalFlightDestinationList'] as const
  : ['HotFlightDestinationList', 'FlightDestinationList'] as const

export function keptCities(isInternational: boolean) {
  const [hotField, groupsField] = fieldsOf(isInternational)
  const { [hotField]: hot, [groupsField]: groups } = globalData
  return hot && groups && { hot, groups }
}

export async function fetchCities(IsInternational: boolean) {
  const { HotCityList: hot = [], AirportNameFirstList: groups = [] }
    = await $request({ apiName: GetAirportCityList, params: { Key: '', IsInternational }, config: { notNeedAbort: true } })
  const [hotField, groupsField] = fieldsOf(IsInternational)
  Object.assign(globalData, { [hotField]: hot, [groupsField]: groups })
  return { hot, groups }
}

export const dropCitiesAtHome = () => fieldsOf(false).forEach(field => delete globalData[field])
