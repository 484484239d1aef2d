import { endpoint } from '../endpoint'

export const rail12306Endpoints = {
  Train12306TravelerLogin: endpoint('b2b', 'Customer/Train12306TravelerLogin'),
  Validate12306TravelerLogin: endpoint('b2b', 'Customer/Validate12306TravelerLogin'),
  Get12306PassengerList: endpoint('b2b', 'Customer/Get12306PassengerList'),
  Maintain12306Passenger: endpoint('b2b', 'Customer/Maintain12306Passenger'),
  Get12306PassengerInfo: endpoint('b2b', 'Customer/Get12306PassengerInfo'),
  GetTravelerVerifyResult: endpoint('b2b', 'Customer/GetTravelerVerifyResult'),
  Get12306AccountList: endpoint('b2b', 'Customer/Get12306AccountList'),
}
