import { command, type Envelope, query, type Untold, type UntoldReply } from '../../endpoint'

/** The registration data, with the SMS code that was sent to the phone. */
export interface RegisterParams {
  phone: string
  code: string
  CustomerName: string
  CompanyName: string
}

export interface RegisterEnterpriseParams extends RegisterParams {
  password: string
  /** The password, repeated. */
  passwordA: string
  CompanyNature: ''
  InviterPhone: string
  AgentPlatId: string | number
}

export interface FirstMember {
  MemberId: string
  Token: string
  IsApprover: boolean
  IsTripManage: boolean
}

/** Code "0000": the number is registered; "0001": it is not. */
export const CheckPhoneIsRegister = query<{ phone: string }, Envelope>('b2b', 'Customer/CheckPhoneIsRegister')
export const HouseKeeperRegister = command<RegisterEnterpriseParams, Envelope & FirstMember>('b2b', 'Customer/HouseKeeperRegister')
export const HouseKeeperRegisterH5 = command<RegisterParams & { ExtensionCode: string }, Envelope>('b2b', 'Customer/HouseKeeperRegisterH5')

export const RegisterCustomerInfo = command<Untold, UntoldReply>('b2b', 'Customer/RegisterCustomerInfo')
