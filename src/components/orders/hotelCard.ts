import { navigateTo } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { dateHelper } from '@/common/calendar/date'
import type { Benefit } from '@/common/endpoints/hotel/orderDetail'
import type { OrderButton } from '@/common/endpoints/orders/detail'

/** A tap on the hotel's name counts as this button. */
export const hotelNameButton: OrderButton = { Type: 1000, Name: '', Link: '', DescText: '' }

/** Some channels keep their users from the hotel's own page. */
export function hotelNameLink(isApproval?: boolean) {
  const hasArrow = !isApproval && !inChannel('withoutHotelLink')
  return { hasArrow, opens: hasArrow && !inChannel('withoutHotelPage') }
}

export const toAddressDetail = (HotelId: number) => navigateTo('/pages/hotel/detail/addressDetail', { HotelId })

export const stayOf = (checkIn: string, checkOut: string) => ({
  CheckInDate: dateHelper.formatDateTime(checkIn, 'MM月DD日'),
  CheckOutDate: dateHelper.formatDateTime(checkOut, 'MM月DD日'),
  days: dateHelper.diffDate(checkIn, checkOut),
})

export const privilegesIn = (benefits: Benefit[]) => benefits.filter(({ IsSpecialRule }) => IsSpecialRule).map(({ Head }) => Head).join('、')
