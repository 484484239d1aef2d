import { endpoint, type Envelope } from '../../endpoint'

/** Of an international flight only the key is named. */
export interface FlightRuleParams {
  MRQueryKey: string
  IsInternational?: boolean
  DepartAirportCode?: string
  ArriveAirportCode?: string
  DepartDate?: string
  AirlineCode?: string
  ClassCode?: string
  SeatPrice?: number
  Luggage?: string
}

/** What changing or returning a ticket costs (`PriceDesc`) at which time (`Content`); without a time the airline decides. */
export interface FlightFee {
  Content: string
  PriceDesc: string
}

export interface FlightRules {
  RefundAndModifyStipulate: { RefundInfoList: FlightFee[], ChangeInfoList: FlightFee[], Tips?: string }
  BaggageAllowanceList?: { DescText?: string, SizeImgUrl?: string }[]
  /** Of the baggage, where there is no allowance list. */
  SpecialRules?: string[]
}

export const flightEndpoints = {
  GetFlightListV2: endpoint('b2b', 'Flight/GetFlightListV2'),
  GetAirportCityList: endpoint('b2b', 'Flight/GetAirportCityList'),
  FlightKeyWordSearch: endpoint('b2b', 'Flight/FlightKeyWordSearch'),
  GetFlightOrderDetailV2: endpoint('b2b', 'Flight/GetFlightOrderDetailV2'),
  GetBaggageruleAndRefundModifyStipulate: endpoint<FlightRuleParams, Envelope & FlightRules>('b2b', 'Flight/GetBaggageruleAndRefundModifyStipulate'),
  CancelFlightOrder: endpoint('b2b', 'Flight/CancelFlightOrder'),
  GetSegmentsInfos: endpoint('b2b', 'Flight/GetSegmentsInfos'),
  GetFlightSeatList: endpoint('b2b', 'Flight/GetFlightSeatList'),
  FlightPassengersModify: endpoint('b2b', 'Flight/FlightPassengersModify'),
  GetFlightOrderSubmitInfo: endpoint('b2b', 'Flight/GetFlightOrderSubmitInfo'),
  GetFlightOrderSubmitForCommonlyUsed: endpoint('b2b', 'Flight/GetFlightOrderSubmitForCommonlyUsed'),
  GetChangeFlightList: endpoint('b2b', 'Flight/GetChangeFlightList'),
  GetChangeFlightDetail: endpoint('b2b', 'Flight/GetChangeFlightDetail'),
  GetRefundAndModifyStipulate: endpoint('b2b', 'Flight/GetRefundAndModifyStipulate'),
  ValidateFlightOrder: endpoint('b2b', 'Flight/ValidateFlightOrder'),
  CheckFlightStandard: endpoint('b2b', 'Flight/CheckFlightStandard'),
  CreateFlightOrder: endpoint('b2b', 'Flight/CreateFlightOrder'),
  GetFlightOrderChange: endpoint('b2b', 'Flight/GetFlightOrderChange'),
  ChangeFlightOrder: endpoint('b2b', 'Flight/ChangeFlightOrder'),
  GetReturnFlightOrderSubmitInfo: endpoint('b2b', 'Flight/GetReturnFlightOrderSubmitInfo'),
  CreateReturnFlightOrder: endpoint('b2b', 'Flight/CreateReturnFlightOrder'),
  GetRefundTicketCostInfo: endpoint('b2b', 'Flight/GetRefundTicketCostInfo'),
  ApplyFlightOrderRefund: endpoint('b2b', 'Flight/ApplyFlightOrderRefund'),
  GetCheckFlightStandard: endpoint('b2b', 'Flight/GetCheckFlightStandard'),
  GetLastFlightOrderCustomer: endpoint('b2b', 'Flight/GetLastFlightOrderCustomer'),
  ValidateFlightSeat: endpoint('b2b', 'InternationalFlightResource/ValidateFlightSeat'),
  GetFlightOrderSubmit: endpoint('b2b', 'InternationalFlightResource/GetFlightOrderSubmit'),
  GetNationalSegmentsInfos: endpoint('flight-supplier', 'Business/GetNationalSegmentsInfos'),
  GetNationalFlightSeatList: endpoint('flight-supplier', 'Business/GetNationalFlightSeatList'),
  GetNationalTicketDetails: endpoint('flight-supplier', 'Business/GetNationalTicketDetails'),
  GetPassengersAndReasons: endpoint('b2b', 'Flight/GetOrderInfosForChangeAndRefund'),
  CreateInternationalFlightOrder: endpoint('b2b', 'InternationalFlightResource/CreateFlightOrder'),
  GetNationalFlightList: endpoint('buiness-middle', 'Middle/Flight/GetFlightList'),
}
