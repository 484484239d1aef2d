import { endpoint, type NewReply } from '../endpoint'

export const takeoutEndpoints = {
  WaimaiGetBookingInfo: endpoint('waimai', 'index/getBookingInfo'),
  WaimaiPresave: endpoint<{ PayDomain?: string, IsUseBonusPointsPay?: boolean }, NewReply<{ url: string }>>('waimai', 'order/presave'),
  WaimaiGetOverReasons: endpoint('waimai', 'validate/getOverReasons'),
  WaimaiAddOverReason: endpoint('waimai', 'order/addOverReason'),
  WaimaiGetDetailUrl: endpoint<{ OrderSerialNo: string }, NewReply<string>>('waimai', 'order/getDetailUrl'),
}
