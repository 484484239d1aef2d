import { type Envelope, query } from '../../endpoint'

export interface HotelGeo {
  HotelName: string
  Address: string
  /** In Baidu's coordinates. */
  Geo: { Lat: number, Lon: number }
  GCJ02Geo?: { Lat: number, Lon: number, Name: string }
}

export const GetHotelGeo = query<{ HotelId: string }, Envelope & Partial<HotelGeo>>('hotel', 'api/hotel/info/GetHotelGeo')
