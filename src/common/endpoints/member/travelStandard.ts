import { untyped } from '../../endpoint'

export const QueryMyTravelStandard = untyped('b2b', 'Customer/QueryMyTravelStandard')
export const GetMyTravelStandard = untyped('common', 'api/TravelStandardManager/GetMyTravelStandard')
export const GetOverStandardReson = untyped('b2b', 'Order/GetOverStandardReson')
