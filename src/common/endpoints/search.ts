import { b2bEndpoints } from './b2b'

/** What each prefetched list of the store asks. */
export const searchEndpoints = {
  flightList: b2bEndpoints.GetFlightListV2,
  trainList: b2bEndpoints.GetTrainList,
  transferTrainList: { ...b2bEndpoints.SearchTransferTrains, method: 'POST' as const },
  hotelList: b2bEndpoints.HotelSearch,
}
