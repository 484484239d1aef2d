import { emitEvent } from '@/kit/events'
import { onShow } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { productTypeConfig, publicConfigKey } from '@/common/products'
import { GetEnterpriseConfig } from '@/mixins/member/enterpriseConfig'
import { turn } from '@/mixins/orderForm/entries'
import type { CouponTerms } from '@/mixins/orderForm/host'
import type { OrderFormHost, OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { guestsMixin } from './guests'
import { type HotelFormSteps, hotelOrderMixin } from './hotelOrder'
import { hotelPriceMixin } from './price'
import { hotelStandardMixin } from './standard'

/** The concerns that every hotel form joins alike, on the kit of its generation. */
export function hotelFormMixin<Kit extends OrderFormKit>(makeKit: (host: OrderFormHost) => Kit) {
  const steps: HotelFormSteps = {
    validataStandard: () => standard.validataStandard(),
  }
  const kit: Kit = makeKit({
    productType: productTypeConfig.hotel,
    cost: () => price.cost(),
    validataStandard: steps.validataStandard,
    follow: (hasChanged: boolean, isCoupon?: boolean): void =>
      follow(hasChanged, isCoupon && hasChanged && order.hotelPolicyInfo.IsCanUseSupplierCoupon),
    mayPaySelf: (): boolean => guests.insidersPersonCount > 0 && !guests.outsidersPersonCount,
    beforeBack: () => emitEvent('roomsOutdated'),
    couponTerms,
  })
  const order = hotelOrderMixin(kit)
  const price = hotelPriceMixin(kit, order)
  const guests = guestsMixin(kit, order)
  const standard = hotelStandardMixin(kit, order, guests)
  /** Unless the service says otherwise: a check too many changes nothing. */
  let giftNeedValidata = true

  function couponTerms(): CouponTerms {
    const { PolicyId: policyId, IsCanUseSupplierCoupon: isCanUseSupplierCoupon, ArrivalDate, DepartureDate } = order.hotelPolicyInfo
    const { memberOrPactType } = order
    return { policyId, isCanUseSupplierCoupon, memberOrPactType, arrivalDate: ArrivalDate, departureDate: DepartureDate }
  }

  /** As many rooms as the search has asked for. */
  const askedRooms = () => order.internationalRooms.length || 1
  const enteredRooms = () => ({ asked: askedRooms(), count: guests.checkRoomList.length })

  function restoreRooms({ asked, count }: ReturnType<typeof enteredRooms>) {
    // With the other room he may have chosen another number of them.
    const wanted = askedRooms() === asked ? count : order.selectedNum
    // Whether there are as many is for the inspection to say that follows the guests: he may have chosen a better room.
    guests.setRoomCount(wanted)
  }

  /** By their rooms. */
  const enteredGuests = () => Object.fromEntries(guests.checkRoomList
    .filter(({ personList }) => personList.length)
    .map(({ roomId, personList }) => [roomId, personList]))

  function restoreGuests(kept: ReturnType<typeof enteredGuests>) {
    const rooms = guests.checkRoomList
    for (const room of rooms) guests.moveIn(room, kept[room.roomId]?.slice(0, guests.capacityOf(room.roomId)) ?? [])
    if (kit.isTravelBussiness) kit.passengerChangeValidate()
    const isLost = ([roomId, guests]: [string, unknown[]?]) => guests && guests.length > (rooms[Number(roomId) - 1]?.personList.length ?? 0)
    return Object.entries(kept).some(isLost) ? '部分房间的入住人' : undefined
  }

  for (const field of ['LastBookContactPhone', 'LastBookEmail'] as const) {
    kit.keep(field, () => order.submitInfoData[field], text => void (order.submitInfoData[field] = text))
  }
  kit.keep('gift', () => order.chosenGift?.ProductId ?? 0, (id) => {
    const { excellentInfo: gift } = order
    if (gift) gift.IsSelected = isSameId(gift.ProductId, id)
    return id && !isSameId(gift?.ProductId, id) ? '超值礼包' : undefined
  })
  kit.keep('rooms', enteredRooms, restoreRooms)

  let inspectAgain: () => unknown = () => {}
  /** Repeats the checks that a choice on another page concerns. */
  function follow(hasChosen: boolean, needsInspection?: boolean) {
    const hasChanged = guests.areCorrected() || hasChosen
    guests.isChoosing = false
    if (needsInspection) inspectAgain()
    if (kit.isTravelBussiness && hasChanged) kit.passengerChangeValidate()
  }

  /** Takes back the guests whom he has chosen. `alwaysChecksGuests`: also when the same come back. */
  function followPickers(inspect: () => unknown, alwaysChecksGuests = () => false) {
    inspectAgain = inspect
    kit.keep('guests', enteredGuests, (kept) => {
      const lost = restoreGuests(kept)
      inspectAgain()
      return lost
    }, turn.loaded, true)

    /** Also where he has only gone back from the list of travellers. */
    const followGuests = (areOthers: boolean) => follow(areOthers || alwaysChecksGuests(), guests.isEveryRoomTaken)

    chosenTravellers.onGiven(chosen => followGuests(guests.takeChosenGuests(chosen)))
    onShow(() => guests.isChoosing ? followGuests(false) : follow(false))
  }

  async function setGiftValidata() {
    giftNeedValidata = await GetEnterpriseConfig(publicConfigKey.needGiftValidata, true)
    if (giftNeedValidata && order.chosenGift) standard.validataStandard()
  }

  function checkGift() {
    if (order.excellentInfo) order.excellentInfo.IsSelected = !order.excellentInfo.IsSelected
    if (giftNeedValidata) standard.validataStandard()
  }

  return { kit, steps, order, price, guests, standard, followPickers, setGiftValidata, checkGift }
}
