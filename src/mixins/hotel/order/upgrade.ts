import { computed, reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { isSameId } from '@/common/endpoint'
import { GetUpRoomInfo } from '@/common/endpoints/hotel/booking'
import type { PolicyPriceInfo, UpgradeRoom } from '@/common/endpoints/hotel/bookingTypes'
import { ask, GetResultState } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { turn } from '@/mixins/orderForm/entries'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { HotelAvailability } from './availability'
import type { HotelOrder } from './hotelOrder'
import { followUpgradePrice } from './upgradePrice'

/** The offer of a better room. While it is ticked, that room is the one that is inspected and booked. */
export function upgradeMixin(
  kit: OrderFormKit,
  order: HotelOrder,
  availability: HotelAvailability,
  getSubmitInfo: (priceInfo?: PolicyPriceInfo) => Promise<unknown>,
) {
  const state = reactive({
    upgradeRoom: null as UpgradeRoom | null,
    isUpgradeRoomChecked: false,
    /** The form had shown itself without it. */
    isOfferLate: false,
    /** What it costs more for a room and a night. */
    diffPrice: 0,
  })
  /** On a quick booking the ticked room takes the place of the form's rate, so this one has to be remembered. */
  let plainPolicyId: string | undefined
  let offering: Promise<void> | undefined

  const chosenUpgrade = computed((): PolicyPriceInfo | undefined => state.isUpgradeRoomChecked && state.upgradeRoom
    ? { PolicyId: state.upgradeRoom.PolicyId, UnitPrice: state.upgradeRoom.SalesPrice }
    : undefined)

  const getUpgradeRoom = () => offering = askForOffer()
  followUpgradePrice(order, state, () => !!chosenUpgrade.value)

  async function askForOffer() {
    const { PolicyPriceInfo } = order.hotelPolicyInfo
    const reply = await ask(GetUpRoomInfo, { ...order.stay, PolicyId: PolicyPriceInfo?.PolicyId, HotelProductType: 1 })
    if (!GetResultState(reply) || !reply?.Data || chosenUpgrade.value) return
    plainPolicyId = PolicyPriceInfo?.PolicyId
    state.upgradeRoom = reply.Data
    state.isOfferLate = kit.isShown
    state.diffPrice = sumYuan(reply.Data.SalesPrice, -order.unitPrice)
  }

  const toggleUpgrade = () => covering(async () => {
    state.isUpgradeRoomChecked = !state.isUpgradeRoomChecked
    void getSubmitInfo(chosenUpgrade.value)
    const inspect = () => availability.orderInspect({ policyId: chosenUpgrade.value?.PolicyId ?? plainPolicyId, isSilent: true })
    const [coupon] = kit.usedCoupons
    await inspect()
    // A reply that refuses the coupon names no price, and the total would stay that of the other room.
    if (coupon && !kit.usedCoupons.length && kit.hasFailedCheck()) await inspect()
  })

  // Before the rooms and the bed: of the other room there may be fewer, with other beds.
  kit.keep('upgrade', () => chosenUpgrade.value?.PolicyId, async (policyId) => {
    await offering
    if (!isSameId(state.upgradeRoom?.PolicyId, policyId)) return '房型升级'
    if (kit.isOpen() && !chosenUpgrade.value) await toggleUpgrade()
  }, turn.first)

  return reactive({ ...toRefs(state), chosenUpgrade, getUpgradeRoom, toggleUpgrade })
}
export type Upgrade = ReturnType<typeof upgradeMixin>
