import { untyped } from '../../endpoint'

export const GetUpRoomInfo = untyped('hotel', 'api/hotel/info/GetUpRoomInfo')
export const GetHotelDetail = untyped('hotel', 'api/hotel/info/GetHotelDetail')
export const GetRoomList = untyped('hotel', 'api/hotel/info/GetRoomList')
export const GetHotelImgList = untyped('hotel', 'api/hotel/info/GetHotelImgList')
export const GetHotelFacilities = untyped('hotel', 'api/hotel/info/GetHotelFacilities')
export const GetHotelFilter = untyped('hotel', 'api/hotel/info/GetHotelFilter')
export const SearchHotelInfo = untyped('hotel', 'api/hotel/info/SearchHotelInfo')
export const SearchPrompts = untyped('hotel', 'api/hotel/info/SearchPrompts')
export const SetCollectioHotel = untyped('hotel', 'api/hotel/info/SetCollectioHotel')
export const GetBetterRoomList = untyped('hotel', 'api/hotel/info/GetBetterRoomList', 'POST')
export const GetCollectionHotelList = untyped('b2b', 'Customer/GetCollectionHotelList')
