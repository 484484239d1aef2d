import { type Envelope, query } from '../../endpoint'

export interface FavouriteHotel {
  Id?: number
  Name: string
  ImageSrc?: string
  ReviewScore?: number | string
  /** 1900: not known */
  RenovationYear?: number
  IsProtocol?: boolean
  /** Within the member's travel standard. */
  IsBudget?: boolean
  /** City, then area. */
  HotelArea?: string[]
  Address?: string
  /** The third entry is the lowest price, "??" without one. */
  MinPrice?: (string | number)[]
}

export const GetCollectionHotelList = query<
  { Page: { Index: number, Size: number }, IsGroup: 0, ArrivalDate: string, DepartureDate: string },
  Envelope & { HotelList?: FavouriteHotel[] | null, PageInfo?: { Index: number, Size: number, ResultAmount: number } }
>('b2b', 'Customer/GetCollectionHotelList')
