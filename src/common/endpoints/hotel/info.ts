import { command, type Envelope, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'

export interface HotelInfo {
  HotelId: number
  HotelName: string
  StarRating?: number
  HotelTypeDesc?: string
  /** 1900: not known */
  OpenYear?: number
  RenovationYear?: number
  ReceptionDesc?: string
  ReviewScore?: string
  ReviewScoreDesc?: string
  ReviewCountDesc?: string
  Address?: string
  Business?: string
  /** A latitude of 0 or -1: not known */
  Geo?: { Lat: number, Lon: number }
  IsInternational?: boolean
  /** The main picture. */
  LogUrl?: string
  City?: { Id: number | string, Name: string }
  IsUsuallyUsed?: boolean
  TelephoneNum?: string
  CheckInDesc?: string
  CheckOutDesc?: string
  IsInferiorHotel?: boolean
  // For the older pages:
  HotelNameEn?: string
  IsProtocol?: boolean
  /** Percent. */
  ReviewGoodRate?: number | string
  FacilityList?: (number | string)[]
  InOutDesc?: string
  HasCollection?: boolean
  /** So many days the hotel's calendar may be behind ours. */
  DateBeforeDavs?: number
  /** `Desc` is markup. */
  InternationalCheckinDescList?: { Name: string, Desc?: string }[]
}

export interface HotelPicture {
  Src: string
  /** Its category, and what that is called. */
  Type?: string
  Name?: string
}

export interface PictureType {
  Type: string
  Name: string
  Amount?: number
}

export const GetHotelDetail = query<{ HotelId: number | string }, Reply<HotelInfo | null>>('hotel', 'api/hotel/info/GetHotelDetail')
export const GetHotelImgList = query<
  { HotelId: number | string, Type: 3, IsGroup: 0 },
  Reply<{ ImageList?: HotelPicture[], ImageTypeList?: PictureType[] } | null>
>('hotel', 'api/hotel/info/GetHotelImgList')

/** Makes a favourite of a hotel that is none, and the other way round. */
export const SetCollectioHotel = command<
  { HotelId: number | string, ProductType: 1 },
  Envelope
>('hotel', 'api/hotel/info/SetCollectioHotel')

export const GetHotelFacilities = query<Untold, UntoldReply>('hotel', 'api/hotel/info/GetHotelFacilities')
export const GetHotelFilter = query<Untold, UntoldReply>('hotel', 'api/hotel/info/GetHotelFilter')
export const SearchHotelInfo = query<Untold, UntoldReply>('hotel', 'api/hotel/info/SearchHotelInfo')
export const SearchPrompts = query<Untold, UntoldReply>('hotel', 'api/hotel/info/SearchPrompts')
