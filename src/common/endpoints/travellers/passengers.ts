import { command, type Envelope, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'
import type { IdentityInfo } from './identity'

export type { IdentityInfo }

export interface DepartmentInfo {
  DepartmentName: string
  DepartmentFullName: string
}

/** A traveller as the service lists him. */
export interface Passenger {
  /** Of his record; 0 for an employee without one, and for a guest typed in by name. */
  Id: number
  /** Only employees have one. */
  CustomerId?: string
  CustomerName: string
  /** Given name and surname in Latin letters. */
  EFirstName?: string
  ElastName?: string
  Phone?: string
  /** He is on the travel application of the booking. */
  IsExternalPassenger?: boolean
  /** 2: he travels only under an application; 1: he may */
  NeedTravelForm?: number
  Usable?: boolean
  /** Why he cannot be chosen: on his row, or in a dialog. */
  Message?: string
  Pop?: string
  IdentityInfos?: IdentityInfo[]
  DepartmentInfos?: DepartmentInfo[]
}

/** A traveller as the order forms get him, with the fields of the certificate that he books on. */
export interface PassengerRecord extends Passenger {
  IdentityId?: number
  IdentityType?: number
  IdentityName?: string
  IdentityNo?: string
  Name: string
  /** "given name/surname" */
  englishName?: string
  isSelect?: boolean
  IdentityIndex?: number
  /** As of when this copy is known. It stays in the app. */
  _asOf?: number
}

export interface PassengerKey {
  PassengerId: number
  CustomerId?: string
}

export interface PassengerPage {
  Index: number
  Size?: number
  PageCount?: number
  PageNums?: number
}

export interface PassengerListParams {
  /** Not employees: outside persons on business, else companions. */
  IsExternal: boolean
  IsTravelBussiness?: number
  Name: string
  SelectPassengers: PassengerKey[]
  ExternalOrderPassengers?: PassengerKey[]
  Page: PassengerPage
  /** Comes back with the reply. */
  GetTimes: number
  /** Which certificates the booking takes, as the service has told the order form. */
  VerificationCondition?: object | null
  // Only the older lists send these.
  DepartAirportCode?: string
  ArriveAirportCode?: string
  ProductType?: number | string
  CardType?: number
  IsInternational?: boolean
  ExternalIds?: string[]
}

export type PassengerListReply = { GetTimes?: number } & Reply<{
  /** The member may book for outside persons. */
  IsExternalPersonBooking?: boolean
  PageInfo?: PassengerPage
  /** With page 1: those of `SelectPassengers`. */
  SelectPassengerStuffList?: Passenger[]
  PassengerStuffList?: Passenger[]
} | undefined>

interface PersonalData {
  ElastName: string
  EFirstName: string
  /** 1 male, 0 female */
  Sex: number
  /** In 1900 when it is not known. */
  Birthday: string
  AbbreviationId: number
  /** Of his first certificate. */
  IdentityType: number
  IdentityInfos: IdentityInfo[]
  /** It may come masked, and then goes back so. */
  Phone: string
  Email: string
}

export interface PassengerInfo extends Partial<PersonalData> {
  CustomerName?: string
  IdentityName?: string
  AbbreviationName?: string
}

export interface MaintainedPassenger extends PersonalData {
  /** 0 for a new record. */
  Id: number | string
  Name: string
  ProductType: number
  CustomerId: string
  IsInternational: boolean
  IsTravelBussiness?: number
}

export interface PermissionParams {
  ExternalIds: string[]
  SelectPassengers: Partial<PassengerRecord>[]
  ExternalOrderRelationList?: { CustomerId?: string, ExternalId?: string }[]
  ProductType?: number
  IsInternational?: boolean
  TravelDate?: string
  BackDate?: string
  OrgCity?: string
  DstCity?: string
}

export const GetPassengerListV2 = query<PassengerListParams, PassengerListReply>('common', 'api/Customer/Passenger/GetPassengerListV2')
export const GetPassengerListV3 = query<PassengerListParams, PassengerListReply>('common', 'api/Customer/Passenger/GetPassengerListV3')
export const GetPassengerListV4 = query<PassengerListParams, PassengerListReply>('common', 'api/Customer/Passenger/GetPassengerListV4')
export const GetPassengerInfoV2 = query<
  { PassengerId: number | string },
  Reply<{ PassengerInfo?: PassengerInfo } | undefined>
>('common', 'api/Customer/Passenger/GetPassengerInfoV2')
export const MaintainPassengerV2 = command<MaintainedPassenger, Envelope>('common', 'api/Customer/Passenger/MaintainPassengerV2')
export const DeletePassenger = command<
  { PassengerIds: number[], IsTravelBussiness: number },
  Envelope
>('common', 'api/Customer/Passenger/DeletePassenger')
/** Whether the member may book this trip for these travellers. */
export const VerifyReservationPermissions = query<
  PermissionParams,
  Reply<{ SelectPassengerStuffList?: Passenger[] }>
>('common', '/api/Customer/Passenger/VerifyReservationPermissions')

/** In the oldest list an employee comes with his traveller records beside him. */
export interface Employee extends Passenger {
  Name?: string
  PassengerList?: Partial<PassengerRecord>[]
}
export const GetPassengerList = query<PassengerListParams, PassengerListReply>('common', 'api/Customer/Passenger/GetPassengerList')

export const GetPassengerInfo = query<Untold, UntoldReply>('common', 'api/Customer/Passenger/GetPassengerInfo')
export const MaintainPassenger = command<Untold, UntoldReply>('common', 'api/Customer/Passenger/MaintainPassenger')
