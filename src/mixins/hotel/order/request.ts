import { inChannel } from '@/common/channels'
import type { HotelOrderRequest } from '@/common/endpoints/hotel/bookingTypes'
import { GetSettings } from '@/common/settings'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { HotelAvailability } from './availability'
import type { Guests } from './guests'
import type { HotelOrder } from './hotelOrder'
import { recommendationOf } from './rate'

declare module '@/common/settings' {
  interface Settings {
    /** The journey from which the small DingTalk edition was opened. */
    journeyBizNo?: string
  }
}

function externalBusinessOrderIds(kit: OrderFormKit, order: HotelOrder) {
  // The enterprise takes a typed reason instead.
  if (kit.isNeedBookReason && !kit.showsTravelForm) return order.IsPrivilegeStaffs ? [] : undefined
  if (inChannel('journeyAsApplication', kit.refId)) return [GetSettings().journeyBizNo].flatMap(id => id || [])
  return kit.orderedApplications('presetApplication')
}

/** The order as the form stands now. */
export function createOrderParam(kit: OrderFormKit, order: HotelOrder, guests: Guests, availability: HotelAvailability): HotelOrderRequest {
  const { hotelPolicyInfo: rate, submitInfoData: info } = order
  const { checkBedLikeItem, checkLastArrTime } = availability
  return {
    ...kit.orderFields({ withoutCostCenter: inChannel('hotelsWithoutCostCenter', kit.refId) }),
    ...recommendationOf(rate),
    // Who pays the excess himself is asked for none.
    ...kit.isOver && { ResonId: kit.overRuleData.ReasonId, Reson: kit.overRuleData.Reason },
    ContactsInfo: { Name: info.LastBookContactName, PhoneNum: info.LastBookContactPhone, Email: info.LastBookEmail },
    HotelId: rate.HotelId,
    SupplierType: rate.SupplierType,
    PolicyPriceInfo: { PolicyId: rate.PolicyPriceInfo?.PolicyId, UnitPrice: order.unitPrice },
    CheckInDate: rate.ArrivalDate,
    CheckOutDate: rate.DepartureDate,
    RoomCount: order.selectedNum,
    ResidentInfos: guests.orderPassengerList.map(({ RoomIndex, ResidentId, ResidentName, CustomerId, ...guest }) => ({
      RoomIndex,
      ResidentId,
      ResidentName,
      CustomerId,
      IsCheckInCustomer: guest.IsCheckInCustomer,
      NumberOfAdults: guest.NumberOfAdults,
      ProcessInstanceId: kit.isTravelBussiness ? order.applicationOf(CustomerId) : undefined,
    })),
    SpecialOptions: checkBedLikeItem?.Id ? [checkBedLikeItem.Id] : [],
    LateArrivalTime: checkLastArrTime?.Time ?? '',
    ExternalBusinessOrderIds: externalBusinessOrderIds(kit, order),
    IsTravelBussiness: kit.isTravelBussiness,
    HotelCouponId: kit.usedCoupons[0]?.CouponId,
    HotelGiftPackageId: order.chosenGift?.ProductId,
    IsPrivilegeStaffs: order.IsPrivilegeStaffs,
  }
}
