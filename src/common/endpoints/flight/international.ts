import { untyped } from '../../endpoint'

export const GetNationalSegmentsInfos = untyped('flight-supplier', 'Business/GetNationalSegmentsInfos')
export const GetNationalFlightSeatList = untyped('flight-supplier', 'Business/GetNationalFlightSeatList')
export const GetNationalTicketDetails = untyped('flight-supplier', 'Business/GetNationalTicketDetails')
export const GetNationalFlightList = untyped('buiness-middle', 'Middle/Flight/GetFlightList')
export const ValidateFlightSeat = untyped('b2b', 'InternationalFlightResource/ValidateFlightSeat')
export const GetFlightOrderSubmit = untyped('b2b', 'InternationalFlightResource/GetFlightOrderSubmit')
export const CreateInternationalFlightOrder = untyped('b2b', 'InternationalFlightResource/CreateFlightOrder')
