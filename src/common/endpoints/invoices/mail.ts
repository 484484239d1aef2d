import { command, type Envelope, query } from '../../endpoint'
import type { Paged } from './invoices'

/** Where paper invoices are sent, as a list shows it. */
export interface ListedMail {
  Mid: string
  Contact: string
  /** With province, city and district. */
  Address: string
}

export interface Mail {
  ContactName: string
  ContactPhone: string
  CityId: number
  /** None in a city without districts. */
  DisAreaId?: number
  /** The street only. */
  Address: string
}

export interface MailInfo extends Mail {
  ProvinceId: number
  ProvinceName: string
  CityName: string
  DisAreaName?: string
}

export const GetMailList = query<Paged, Envelope & { MailList?: ListedMail[] }>('b2b', 'Customer/GetMailList')
export const SubmitMailInfo = command<Mail & { Mid?: string }, Envelope>('b2b', 'Customer/SubmitMailInfo')
export const DelMailInfo = command<{ Mid: string }, Envelope>('b2b', 'Customer/DelMailInfo')
export const GetMailInfo = query<{ Mid: string }, Envelope & { MailInfo: MailInfo }>('b2b', 'Customer/GetMailInfo')
