import { onShow } from '@/kit/page'
import { globalData } from '@/common/globalData'
import { productTypeConfig, publicConfigKey } from '@/common/products'
import { pick } from '@/common/utils/pick'
import { GetEnterpriseConfig } from '@/mixins/member/enterpriseConfig'
import { subPage } from '@/mixins/orderForm/booking'
import { unjudged } from '@/mixins/orderForm/entries'
import type { CouponTerms } from '@/mixins/orderForm/host'
import type { OrderFormHost, OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { guestsMixin } from './guests'
import { type HotelFormSteps, hotelOrderMixin } from './hotelOrder'
import { hotelPriceMixin } from './price'
import { hotelStandardMixin } from './standard'

/** The concerns that every hotel form joins alike, on the kit of its generation. */
export function hotelFormMixin<Kit extends OrderFormKit>(makeKit: (host: OrderFormHost) => Kit) {
  const steps: HotelFormSteps = {
    calculateTotalPrice: () => price.calculateTotalPrice(),
    validataStandard: clearMessages => standard.validataStandard(clearMessages),
  }
  const kit: Kit = makeKit({
    productType: productTypeConfig.hotel,
    reprice: steps.calculateTotalPrice,
    validataStandard: steps.validataStandard,
    validataPassengers: (permissions): void => guests.validataPassengers(permissions),
    mayPaySelf: (): boolean => guests.insidersPersonCount > 0 && !guests.outsidersPersonCount,
    beforeBack: () => void (globalData.reloadRoomList = true),
    couponTerms,
  })
  const order = hotelOrderMixin(kit)
  const price = hotelPriceMixin(kit, order)
  const guests = guestsMixin(kit, order, steps)
  const standard = hotelStandardMixin(kit, order, guests, steps)
  let giftNeedValidata = false

  function couponTerms(): CouponTerms {
    const { PolicyId, IsCanUseSupplierCoupon } = order.hotelPolicyInfo
    return { policyId: PolicyId, isCanUseSupplierCoupon: IsCanUseSupplierCoupon, memberOrPactType: order.memberOrPactType }
  }

  const enteredStay = () => ({
    /** As many rooms as the search has asked for. */
    asked: order.internationalRooms.length,
    rooms: guests.checkRoomList.map(room => ({ ...room, personList: unjudged(room.personList) })),
    contact: pick(order.submitInfoData, ['LastBookContactPhone', 'LastBookEmail']),
    giftId: order.chosenGift?.ProductId,
  })

  function restoreStay({ asked, rooms, contact, giftId }: ReturnType<typeof enteredStay>) {
    const { excellentInfo: gift, internationalRooms, selectedNum, canBookMinCount, roomTotalCount } = order
    Object.assign(order.submitInfoData, contact)
    if (gift) gift.IsSelected = gift.ProductId === giftId
    // With the other room he may have chosen another number of them.
    const count = internationalRooms.length === asked ? rooms.length : selectedNum
    guests.checkRoomList = rooms.slice(0, Math.min(count, roomTotalCount || count))
    guests.setRoomCount(Math.max(guests.checkRoomList.length, canBookMinCount))
    if (kit.isTravelBussiness) kit.passengerChangeValidate()
    else guests.initHotelPerson([])
    price.calculateTotalPrice()
    const lost = [
      rooms.slice(guests.checkRoomList.length).some(({ personList }) => personList.length) && '部分房间的入住人',
      giftId && gift?.ProductId !== giftId && '超值礼包',
    ]
    return lost.filter(Boolean).join('、') || undefined
  }

  /** Takes back what a picker has left, and repeats the checks that it concerns. `alwaysChecksGuests`: also when the same come back. */
  function followPickers(inspectAgain: () => unknown, alwaysChecksGuests = () => false) {
    kit.keep('stay', enteredStay, (kept) => {
      const lost = restoreStay(kept)
      inspectAgain()
      return lost
    })

    onShow(() => {
      const picker = kit.selectContentType
      const hasChanged = picker === subPage.travellers ? guests.takeChosenGuests() || alwaysChecksGuests() : kit.takeChoice()
      kit.selectContentType = subPage.none

      const needsInspection = picker === subPage.travellers
        ? guests.isEveryRoomTaken
        : picker === subPage.coupon && hasChanged && order.hotelPolicyInfo.IsCanUseSupplierCoupon
      if (needsInspection) inspectAgain()
      if (!kit.isTravelBussiness) guests.initHotelPerson([])
      else if (hasChanged) kit.passengerChangeValidate()
      price.calculateTotalPrice()
    })
  }

  async function setGiftValidata() {
    giftNeedValidata = await GetEnterpriseConfig(publicConfigKey.needGiftValidata)
  }

  function checkGift() {
    if (order.excellentInfo) order.excellentInfo.IsSelected = !order.excellentInfo.IsSelected
    price.calculateTotalPrice()
    if (giftNeedValidata) standard.validataStandard()
  }

  return { kit, steps, order, price, guests, standard, followPickers, setGiftValidata, checkGift }
}
