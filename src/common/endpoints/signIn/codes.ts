import { type Address, type Envelope, errand, type Untold, type UntoldReply } from '../../endpoint'

export interface SmsCodeParams {
  phone: string
  /** 1 sign-in, 2 registration of an enterprise, 3 password reset, 5 a supplier's membership, 8 a new mobile number */
  sendtype: number
  /** The picture code as typed, and the time stamp that named the picture. */
  Validate?: string
  ValidateCode?: number
}

export const SendVerificationCode = errand<SmsCodeParams, Envelope>('b2b', 'Common/SendVerificationCode')
export const SendTravelVerificationCode = errand<SmsCodeParams, Envelope>('b2b', 'Common/SendTravelVerificationCode')

/** A picture, not a request. Its address ends in "?v=" and the time stamp that names it. */
export const SecurityCode: Address = { module: 'b2b', address: 'File/SecurityCode' }

export const VerificationCodeCheck = errand<Untold, UntoldReply>('b2b', 'Customer/VerificationCodeCheck')
