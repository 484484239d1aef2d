import { command, type Envelope, type NoParams, query } from '../../endpoint'

// ---- the account

/** How the member's train tickets are bought. */
export interface RailAccountReply extends Envelope {
  AccountNo?: string
  /** "1" with his own account. */
  TicketModeType?: string | number
  /** 1: the order goes ahead without his account. */
  IsChangeRebuy?: boolean | number
  /** The railway wants the phone number along with its code. */
  IsNeedPhone?: boolean
}

/** The code of a reply that asks for the railway's SMS code. */
export const codeWanted = '2011'

interface RailCode {
  CaptchaCode: string
  CaptchaPhone: string
}

export interface RailLogin extends RailCode {
  /** Whose account it is. */
  AccountName: string
  AccountNo: string
  AccountPwd: string
  IsPwdChange?: boolean
  /** The order that asks for the sign-in; "0" for none. */
  OrderSerialNo?: string
  IdentityType?: number
  IdentityNo?: string
  /** A JPEG in base64. */
  FacePicture?: string
}

export interface RailLoginReply extends RailAccountReply {
  /** 1: signed in */
  IsLogin?: number
}

export interface RailAccount {
  AccountName: string
  AccountNo: string
  Password: string
  IdentityType?: number | ''
  IdentityNo?: string
}

export const Validate12306TravelerLogin = query<Partial<RailCode>, RailAccountReply>('b2b', 'Customer/Validate12306TravelerLogin')
export const ValidateLastTrainOrderUserType = query<
  NoParams,
  RailAccountReply
>('b2b', 'TrainTicket/ValidateLastTrainOrderUserType', 'POST')
export const Train12306TravelerLogin = command<RailLogin, RailLoginReply>('b2b', 'Customer/Train12306TravelerLogin')

export interface AccountsPage {
  Index: number
  Size: number
  /** The number of pages. */
  Amount?: number
}

/** Each request says of its page what the last reply has told of its own. */
export const Get12306AccountList = query<
  { Name: string, Page: AccountsPage, GetTimes: number },
  Envelope & { AccountList?: RailAccount[], GetTimes?: number, PageInfo?: AccountsPage }
>('b2b', 'Customer/Get12306AccountList')

// ---- its passengers

/** Of `CheckStatus` (his identity) and of `PhoneStatus`. */
export const passed = 1
/** A `PhoneStatus`: his number is to be put right among the frequent travellers. */
export const phoneDiffers = 2
/** The railway counts the sexes the other way round than the travel service. */
export const railSex = { male: 0, female: 1 }

interface CheckedPassenger {
  PassengerName: string
  CertNo: string
  CheckStatus: number
  PhoneStatus: number
}

interface RailHolder extends CheckedPassenger {
  CertType: number
  CertTypeName: string
  SexCode: number
}

export interface RailPassenger extends RailHolder {
  Id: number
  CustomerId?: string
  CheckStatusName?: string
  PhoneStatusName?: string
  IsIn12306: boolean
  /** The travel service knows him too. */
  IsTraveller: boolean
  /** He is on the travel application of the booking. */
  IsExternalPassenger?: boolean
}

export interface RailPassengerInfo extends RailHolder {
  MobileNo?: string
  ExpiryDate?: string
  Birthday?: string
  AbbreviationName?: string
}

export interface RailPassengerForm {
  IsAdd: boolean
  /** "1" adult */
  PassengeType: string
  PassengeTypeOld: string
  PassengerName: string
  IdentityType: number | string
  IdentityNo: string
  Sex: number
  Birthday: string
  Phone: string
  ExpiryDate: string
  AbbreviationName?: string
}

export interface PhonesToVerify {
  List: { PassengerName: string, CertNo?: string, CertType?: number | string, Phone?: string }[]
  /** 1 when the order goes through the member's own account, else 0. */
  TicketModel: number
}

export interface PhoneCheck {
  PassengerName: string
  CertNo: string
  /** He texts the `Captcha` from this number to `SendToNo`. */
  Phone: string
  SendToNo: string
  Captcha?: string
  ExpiredDate?: string
  PhoneStatus: number
  PhoneStatusDesc: string
}

export const Get12306PassengerList = query<
  { Name: string, CustomerIds: string[], ExternalIds: string[] },
  Envelope & { PassengerListResp?: { PassengerList?: RailPassenger[], CanAddPassenger?: number } }
>('b2b', 'Customer/Get12306PassengerList')
export const Get12306PassengerInfo = query<
  Partial<Record<'PassengerName' | 'CertNo' | 'CertType' | 'PassengeType' | 'SexCode', string>>,
  Envelope & { PassengerInfo?: RailPassengerInfo }
>('b2b', 'Customer/Get12306PassengerInfo')
export const Maintain12306Passenger = command<
  RailPassengerForm,
  Envelope & CheckedPassenger & { MobileNo: string }
>('b2b', 'Customer/Maintain12306Passenger')
export const GetTravelerVerifyResult = query<
  PhonesToVerify,
  Envelope & { Passengers?: PhoneCheck[] }
>('b2b', 'Customer/GetTravelerVerifyResult')
