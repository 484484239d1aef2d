import type { BillTrip, Peer } from '@/common/endpoints/bills/details'

const otherVehicle = 3
const ownCar = 4

/** "甲、乙、丙等5人" */
export function peerSummary(peers: Peer[]) {
  const names = peers.filter((peer, index) => peers.findIndex(({ PeerId }) => PeerId === peer.PeerId) === index).map(peer => peer.PeerName)
  return names.slice(0, 3).join('、') + (names.length > 3 ? `等${names.length}人` : '')
}

/** With `showsPlaces` a drive names its places instead of its cities. */
export function tripFacts(trip: BillTrip, showsPlaces: boolean): [string, string | undefined][] {
  const type = Number(trip.VehicleType)
  const isDrive = showsPlaces && type === ownCar
  return [
    ['交通工具', `${trip.VehicleTypeName ?? ''}${type === otherVehicle ? `（${trip.VehicleOther ?? ''}）` : ''}`],
    ['单程往返', trip.TripRoundTypeName],
    isDrive ? ['出发地', trip.Depart] : ['出发城市', trip.DepartCity],
    isDrive ? ['目的地', trip.Destination] : ['目的城市', trip.ArriveCity],
    ['开始时间', trip.StartDate],
    ['结束时间', trip.EndDate],
  ]
}
