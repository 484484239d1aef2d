import { endpoint } from '../../endpoint'

export const hotelEndpoints = {
  SearchHotelDestinationList: endpoint('b2b', 'Hotel/SearchHotelDestinationList'),
  SearchPrompts: endpoint('b2b', 'Hotel/SearchPrompts'),
  GetHotelsNearby: endpoint('b2b', 'Hotel/GetHotelsNearby'),
  GetDestinationList: endpoint('b2b', 'Search/GetDestinationList'),
  SearchDestinationList: endpoint('b2b', 'Search/SearchDestinationList'),
  ScatteredGetHotelFilter: endpoint('b2b', 'Hotel/GetHotelFilter'),
  HotelSearch: endpoint('b2b', 'Hotel/Search'),
}
