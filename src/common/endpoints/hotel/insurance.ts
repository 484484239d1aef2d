import { untyped } from '../../endpoint'

export const GetInsuranceDetail = untyped('hotel', 'api/hotel/insurance/GetInsuranceDetail')
export const GetProcessDetail = untyped('hotel', 'api/hotel/insurance/GetClaimDetail')
export const ApplyForCompensation = untyped('hotel', 'api/hotel/insurance/CreateClaimInsurance')
export const ApplyForSupply = untyped('hotel', 'api/hotel/insurance/UpdateClaimInsurance')
