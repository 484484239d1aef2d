import { computed, reactive, toRefs } from 'vue'
import { emitEvent } from '@/kit/events'
import { pages, reLaunch, usePage } from '@/kit/page'
import { hasPassed } from '@/common/calendar/dateRange'
import type { Availability, BookingInfo, GiftPackage } from '@/common/endpoints/hotel/bookingTypes'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { inform } from '@/common/feedback'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { productTypeConfig } from '@/common/products'
import { GetSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { sumYuan, timesYuan } from '@/common/utils/money'
import { type Guest, nameOf } from '@/mixins/hotel/order/guestRules'
import { bookingValidationMixin } from '@/mixins/orderForm/v1/bookingValidation'
import { type Charges, excessOf, serviceFeeOf } from './prices'

export type Occupant = Guest & CheckedTraveller

export interface Room {
  /** Its place, from 1. */
  roomId: number
  personList: Occupant[]
}

/** The stay as the form holds it, and what it comes to. */
export function stayMixin(isFinance: boolean) {
  const record = bookedRoom.take()
  const { isInternationalHotel } = GetSettings()
  const { hotelPersons: persons } = useTrip()
  const page = usePage()
  const state = reactive({
    submitInfoData: undefined as BookingInfo | undefined,
    bookNumData: undefined as Availability | undefined,
    unitPrice: Number(record?.PolicyPriceInfo?.UnitPrice) || 0,
    internationalRoomList: [{ roomId: 1, personList: [] }] as Room[],
    excellentInfo: undefined as GiftPackage | undefined,
    /** Yuan above the travel standard, and who pays them: 0 the company, 1 the traveller. */
    overAmount: 0,
    overPayType: 0,
    isCanSelfPaid: false,
  })

  const roomItem = computed(() => state.submitInfoData?.RoomPriceList?.[0])
  const selectedNum = computed(() => state.internationalRoomList.length)
  const chosenGift = computed(() => state.excellentInfo?.IsSelected ? state.excellentInfo : undefined)
  const guests = computed(() => state.internationalRoomList.flatMap(({ personList }) => personList))
  const residents = computed(() => state.internationalRoomList.flatMap(({ roomId, personList }) => personList.map(guest =>
    ({ ResidentName: nameOf(guest), ResidentId: guest.Id, CustomerId: guest.CustomerId, RoomIndex: roomId, guest }))))

  const canChoosePayer = computed(() =>
    state.overAmount > 0 && state.isCanSelfPaid && guests.value.length > 0 && guests.value.every(({ CustomerId }) => CustomerId))
  const isSelfPaid = computed(() => canChoosePayer.value && state.overPayType === 1)

  const charges = computed((): Charges => ({
    price: state.unitPrice,
    rooms: selectedNum.value,
    nights: state.submitInfoData?.CheckAmount ?? 0,
    serverModel: state.submitInfoData?.ServicePriceModel?.ServiceModel ?? 0,
    servicePrice: state.submitInfoData?.ServicePriceModel?.ServicePrice ?? 0,
  }))
  const roomTotal = computed(() => timesYuan(state.unitPrice, selectedNum.value * charges.value.nights))
  const roomsAndGift = () => sumYuan(roomTotal.value, chosenGift.value?.SalsePrice)
  const amount = () => sumYuan(roomsAndGift(), serviceFeeOf(charges.value))

  function discountBase() {
    const companyShare = sumYuan(roomsAndGift(), isSelfPaid.value ? -state.overAmount : 0)
    return state.submitInfoData?.IsEnterpriseCouponNonCheck && companyShare > 0 ? companyShare : roomsAndGift()
  }

  const kit = bookingValidationMixin({ productType: productTypeConfig.hotel, isFinance, amount, discountBase })
  kit.travellersOf = () => guests.value
  const couponPrice = computed(() => kit.CouponInfo.Price ?? 0)
  const supplierCoupons = computed(() => state.submitInfoData?.Coupons ?? [])

  /** The company asks why only for what it pays. */
  const needsReason = computed(() => kit.isOver && !isSelfPaid.value)

  /** To the rooms, past the page that has asked why, or who pays the excess. */
  function backDetail() {
    if (!kit.isOpen()) return
    emitEvent('roomsOutdated')
    const place = pages.indexOf(page)
    const skipped = Number(pages[place - 1]?.route === 'components/overStandard')
    // Opened from a link, the form has no hotel's page below it.
    if (place > skipped) kit.leave(skipped)
    else reLaunch('/pages/hotel/detail/detail', { Hid: record?.HotelId })
  }

  const stay = reactive({
    ...toRefs(state),
    record,
    IsInternational: !!isInternationalHotel,
    /** What every request says of a stay abroad. */
    party: isInternationalHotel ? { ChildAges: persons?.cages ?? [], NumberOfAdults: persons?.acount || 1 } : {},
    roomItem,
    selectedNum,
    chosenGift,
    guests,
    residents,
    canChoosePayer,
    isSelfPaid,
    needsReason,
    charges,
    roomTotal,
    TotalPrice: computed(() => Math.max(0, sumYuan(amount(), -couponPrice.value, ...supplierCoupons.value.map(({ Amount }) => -Amount)))),
    supplierCoupons,
    excess: computed(() =>
      record?.IsSupportPayForExcessAmount ? excessOf(charges.value, couponPrice.value, record.StandardPrice) : undefined),
    isNightOver: () => hasPassed(record?.ArrivalDate, !!isInternationalHotel),
    backDetail,
    giveUp: (message = '', button: string) => void inform(message, button).then(backDetail),
  })
  return { kit, stay }
}
export type Stay = ReturnType<typeof stayMixin>['stay']
