import { command, type Envelope, query } from '../../endpoint'

export const idCard = 1
export const passport = 2

/** One of a traveller's certificates. */
export interface IdentityInfo {
  /** 0: not stored yet */
  IdentityId: number
  IdentityType: number
  IdentityName: string
  IdentityNo: string
  /** 0: not for this booking */
  IsOptional?: number | string
  ValidityDay?: string
  /** "YYYY-MM-DD" */
  ValidityDayStr?: string
  /** 1: an ID card that does not expire */
  IsLongTermEffective?: number
}

export const isUsable = ({ IsOptional }: Pick<IdentityInfo, 'IsOptional'>) => String(IsOptional) !== '0'

export interface IdentityType {
  Id: number
  Name: string
}

export interface Nationality {
  AbbreviationId: number
  ChineseName: string
}

export interface NationalityLists {
  HotNationalityList?: Nationality[]
  NationalityList?: { NameFirst: string, List?: Nationality[] }[]
}

export const DeleteCustomerIdentity = command<{ IdentityId: number }, Envelope>('common', 'api/Customer/Passenger/DeleteCustomerIdentity')
export const GetIdentityTypeList = query<
  { AbbreviationId: number, productType?: string, ProductType?: string, DepartAirportCode?: string, ArriveAirportCode?: string },
  Envelope & { IdentityTypeList?: IdentityType[] }
>('b2b', 'Common/GetIdentityTypeList')
export const GetNationalityDataList = query<{ key: string }, Envelope & NationalityLists>('b2b', 'Common/GetNationalityDataList')
