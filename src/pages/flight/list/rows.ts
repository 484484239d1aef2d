import type { ListedFlight } from '@/common/endpoints/flight/list'
import { setFlightItemData } from '@/mixins/flight/rows'

/** "波音737/738(中)" reads "波音737(中)". */
function shortPlaneType(type = '') {
  const [name, ...variants] = type.split('/')
  return variants.join('') ? name!.replace(/[(（].*/, '') + (/[(（].*?[)）]/.exec(type)?.[0] ?? '') : type
}

/** Here an international airport keeps its "国际". */
export const rowOf = (flight: ListedFlight, today: string) => ({
  ...setFlightItemData(flight, today),
  DepartAirport: (flight.DepartAirport ?? '').replace('机场', ''),
  ArriveAirport: (flight.ArriveAirport ?? '').replace('机场', ''),
  PlaneType: shortPlaneType(flight.PlaneType),
})
