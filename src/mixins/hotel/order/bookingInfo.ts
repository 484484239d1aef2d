import { isSameId } from '@/common/endpoint'
import { GetBookingPageInfos, GetHotelLastOrderCustomerInfo } from '@/common/endpoints/hotel/booking'
import type { BookingInfo, BookingInfoParams, PolicyPriceInfo } from '@/common/endpoints/hotel/bookingTypes'
import { productTypeConfig } from '@/common/products'
import { messageOf } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { pick } from '@/common/utils/pick'
import { takeBookingTerms } from '@/mixins/orderForm/bookingTerms'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { HotelOrder } from './hotelOrder'
import { recommendationOf } from './rate'

/** Loads what the service says of this booking, and hands it to `onLoaded`. */
export async function loadBookingInfo(
  kit: OrderFormKit,
  order: HotelOrder,
  onLoaded: (info: BookingInfo) => void,
  /** Instead of the form's own rate. */
  priceInfo?: PolicyPriceInfo,
  /** Of the dialog that tells a refusal. */
  button = '我知道了',
): Promise<void> {
  const rate = order.hotelPolicyInfo
  const wanted: Partial<BookingInfoParams> = kit.bookType === 1
    ? { PolicyPriceInfo: priceInfo ?? null, IsUsuallyUsed: true }
    : { PolicyPriceInfo: priceInfo ?? rate.PolicyPriceInfo, ...pick(rate, ['SupplierType', 'ExtendInfo']), ...recommendationOf(rate) }
  const clock = $Sensors.requestTrackCurry()
  const track = () => clock('获取酒店填单信息', GetBookingPageInfos)

  await kit.verify('bookingInfo', {
    endpoint: GetBookingPageInfos,
    params: {
      ...order.stay,
      ...wanted,
      IsTravelBussiness: kit.isTravelBussiness,
      ExternalId: kit.processInstanceId,
      IsPrivilegeStaffs: order.IsPrivilegeStaffs,
      RoomOccupancyInfos: order.roomOccupancyInfos,
    },
    onSuccess({ Data }) {
      track()
      onLoaded(Data ?? {})
    },
    onRefused(reply) {
      track()
      order.giveUp(messageOf(reply), button)
      return true
    },
    retry: () => loadBookingInfo(kit, order, onLoaded, priceInfo, button),
  })
  kit.isLoaded = true
}

/** It comes again with every tick of the upgrade: what the user has entered or chosen by then stays. */
export function takeBookingInfo(kit: OrderFormKit, order: HotelOrder, info: BookingInfo) {
  const { submitInfoData: before, excellentInfo: giftBefore } = order
  const isFirst = !kit.externalParam.ProductType
  // The form shows itself also without it: the first may come late, over what he has typed.
  const typed = Object.entries(pick(before, ['LastBookContactPhone', 'LastBookEmail'])).filter(([, text]) => text || !isFirst)
  const gift = info.HotelGiftPackageInfo
  order.submitInfoData = { LastBookContactPhone: '', ...info, ...Object.fromEntries(typed) }
  const isSameGift = isSameId(gift?.ProductId, giftBefore?.ProductId)
  order.excellentInfo = gift?.ProductId ? { ...gift, ...isSameGift && { IsSelected: giftBefore?.IsSelected } } : undefined

  kit.isInternational = !!info.IsInternational
  kit.isCanSelfPaid = !!info.IsCanSelfPaid
  takeBookingTerms(kit, info)
  kit.BonusPointsCalculationRate = info.BonusPointCalculationRate ?? 0
  kit.canUseBonusPoint = info.CanUseBonusPoint ?? {}
  if (!isFirst) return

  kit.externalParam = {
    personList: info.LastOrderCustomers,
    departDate: order.stay.ArrivalDate,
    BackDate: order.stay.DepartureDate,
    OrgCity: '',
    DstCity: info.CityName,
    IsAll: false,
    ProductType: productTypeConfig.hotel,
    IsCanChangeTravel: info.IsCanChangeTravel,
    IsInternational: info.IsInternational,
  }
  void kit.GetExternalOrder()
}

/** The guests of the member's last stay; nobody when the service does not say. */
export async function requestLastGuests(kit: OrderFormKit, order: HotelOrder) {
  const params = { ...order.stay, ExternalId: kit.processInstanceId, CityName: order.hotelPolicyInfo.CityName }
  return (await kit.check('lastGuests', GetHotelLastOrderCustomerInfo, params))?.Data?.LastOrderCustomers
}
