import { isSameId } from '@/common/endpoint'
import type { BillTrip, Peer } from '@/common/endpoints/bills/details'

export const vehicles = { plane: 1, train: 2, other: 3, ownCar: 4 }

export const distinctPeers = (peers: Peer[]) =>
  peers.filter((peer, index) => peers.findIndex(({ PeerId }) => isSameId(PeerId, peer.PeerId)) === index)

/** "甲、乙、丙等5人" */
export function peerSummary(peers: Peer[]) {
  const names = distinctPeers(peers).map(peer => peer.PeerName)
  return names.slice(0, 3).join('、') + (names.length > 3 ? `等${names.length}人` : '')
}

/** With `showsPlaces` a drive names its places instead of its cities. */
export function tripFacts(trip: BillTrip, showsPlaces: boolean): [string, string | undefined][] {
  const type = Number(trip.VehicleType)
  const isDrive = showsPlaces && type === vehicles.ownCar
  return [
    ['交通工具', `${trip.VehicleTypeName ?? ''}${type === vehicles.other ? `（${trip.VehicleOther ?? ''}）` : ''}`],
    ['单程往返', trip.TripRoundTypeName],
    isDrive ? ['出发地', trip.Depart] : ['出发城市', trip.DepartCity],
    isDrive ? ['目的地', trip.Destination] : ['目的城市', trip.ArriveCity],
    ['开始时间', trip.StartDate],
    ['结束时间', trip.EndDate],
  ]
}
