import { endpoint, type Reply } from '../endpoint'

export const carEndpoints = {
  Order: {
    GetBookingInfos: endpoint('car', 'api/order/GetBookingInfos'),
    GetBookingInfosFast: endpoint('car', 'api/order/GetBookingInfosFast'),
    ValidateBookableFast: endpoint('car', 'api/order/ValidateBookableFast'),
    SubmitOrder: endpoint('car', 'api/order/SubmitOrder', 'POST'),
    FetchTicekt: endpoint<{ OrderSerialNo?: string }, Reply<{ WebAppEntryUrl?: string }>>('car', 'api/didi/FetchTicekt'),
    DecryDidiData: endpoint('car', 'api/didi/DecryDidiData'),
    ValidTravelStandard: endpoint('car', 'api/didi/ValidTravelStandard'),
    QueryDidiRegulations: endpoint('car', 'api/didi/QueryDidiRegulations'),
    SyncApprovalInfo: endpoint('car', 'api/didi/SyncApprovalInfo', 'POST'),
  },
}
