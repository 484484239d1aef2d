import { endpoint } from '../endpoint'

export const hotelInfoEndpoints = {
  GetUpRoomInfo: endpoint('hotel', 'api/hotel/info/GetUpRoomInfo'),
  GetHotelDetail: endpoint('hotel', 'api/hotel/info/GetHotelDetail'),
  GetRoomList: endpoint('hotel', 'api/hotel/info/GetRoomList'),
  GetHotelImgList: endpoint('hotel', 'api/hotel/info/GetHotelImgList'),
  GetHotelFacilities: endpoint('hotel', 'api/hotel/info/GetHotelFacilities'),
  GetHotelCityInfos: endpoint('hotel', 'api/hotel/info/GetHotelCityInfos'),
  GetHotelFilter: endpoint('hotel', 'api/hotel/info/GetHotelFilter'),
  SearchHotelInfo: endpoint('hotel', 'api/hotel/info/SearchHotelInfo'),
  SearchPrompts: endpoint('hotel', 'api/hotel/info/SearchPrompts'),
  SetCollectioHotel: endpoint('hotel', 'api/hotel/info/SetCollectioHotel'),
}
