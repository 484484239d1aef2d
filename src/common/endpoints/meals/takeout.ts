import { command, type NewReply, query, untyped } from '../../endpoint'

export const WaimaiPresave = command<
  { PayDomain?: string, IsUseBonusPointsPay?: boolean },
  NewReply<{ url: string }>
>('waimai', 'order/presave')
export const WaimaiGetDetailUrl = query<{ OrderSerialNo: string }, NewReply<string>>('waimai', 'order/getDetailUrl')

export const WaimaiGetBookingInfo = untyped('waimai', 'index/getBookingInfo')
export const WaimaiGetOverReasons = untyped('waimai', 'validate/getOverReasons')
export const WaimaiAddOverReason = untyped('waimai', 'order/addOverReason')
