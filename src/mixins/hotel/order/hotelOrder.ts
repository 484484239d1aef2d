import { computed, reactive, toRefs, watch } from 'vue'
import { currentDay } from '@/common/calendar/date'
import { hasPassed, isBeforeDawn } from '@/common/calendar/dateRange'
import { isSameId } from '@/common/endpoint'
import type { Availability, BookingInfo, GiftPackage, Occupancy, Stay, UpgradeRoom } from '@/common/endpoints/hotel/bookingTypes'
import { inform } from '@/common/feedback'
import { pick } from '@/common/utils/pick'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import { memberOrPactTypeOf, type OrderRate, withShownStay } from './rate'

/** What every concern of a hotel form knows: the rate, how many rooms of it, and what the service has said. */
export function hotelOrderMixin(kit: OrderFormKit) {
  const state = reactive({
    hotelPolicyInfo: {} as OrderRate,
    /** Of one room for one night. */
    unitPrice: 0,
    /** Rooms. */
    selectedNum: 1,
    canBookMinCount: 1,
    /** The most rooms that the user can choose. */
    roomTotalCount: 0,
    submitInfoData: { LastBookContactPhone: '' } as BookingInfo,
    bookNumData: undefined as Availability | undefined,
    excellentInfo: undefined as GiftPackage | undefined,
    /** The better room that is booked in place of the rate's. */
    upgrade: undefined as UpgradeRoom | undefined,
    internationalRooms: [] as { personCount: number }[],
    /** Only the newest form tells the service of these two. */
    IsPrivilegeStaffs: undefined as boolean | undefined,
    StandardAmount: undefined as number | string | undefined,
  })

  // On a form left open overnight, "明天" is another day.
  watch([currentDay, isBeforeDawn], () => {
    const { hotelPolicyInfo: rate } = state
    if (rate.arriveDate) Object.assign(rate, withShownStay(rate, kit.isInternational))
  })

  /** Rooms that are added to those of the search are like the last of them. */
  const adultsIn = (roomId: number) =>
    (state.internationalRooms[roomId - 1] ?? state.internationalRooms.at(-1))?.personCount ?? 0

  const roomOccupancyInfos = computed((): Occupancy[] => Array
    .from({ length: kit.isInternational && state.internationalRooms.length ? state.selectedNum : 0 }, (_, index) => index + 1)
    .map(RoomIndex => ({ AdultCount: adultsIn(RoomIndex), RoomIndex })))

  /** As the form names it. On a quick booking the rate itself becomes that of the better room. */
  const bookedRate = computed((): OrderRate => {
    const { upgrade, hotelPolicyInfo: rate } = state
    if (!upgrade || isSameId(upgrade.PolicyId, rate.PolicyId)) return rate
    const { RoomName, ImageSrc } = upgrade
    return { ...rate, Name: RoomName, RoomName, roomName: RoomName, ImageSrc, BedType: undefined }
  })

  let isLeaving = false
  /** The form cannot go on. Of several reasons the user reads the first. */
  function giveUp(message: string | undefined, button: string) {
    if (isLeaving) return
    isLeaving = true
    void inform(message ?? '', button).then(kit.backDetail)
  }

  return reactive({
    ...toRefs(state),
    adultsIn,
    roomOccupancyInfos,
    bookedRate,
    /** The application on which a guest books, where the form tells them apart. */
    applicationOf: (id?: string) => kit.generation.bindsApplications ? kit.getMatchingBusinessTripFormForTravelers(id) : undefined,
    stay: computed((): Stay => pick(state.hotelPolicyInfo, ['HotelId', 'ArrivalDate', 'DepartureDate'])),
    isNightOver: () => hasPassed(state.hotelPolicyInfo.ArrivalDate, kit.isInternational),
    memberOrPactType: computed(() => memberOrPactTypeOf(state.hotelPolicyInfo)),
    InsureInfos: computed(() => state.submitInfoData.InsuranceInfo?.InsureInfos ?? []),
    chosenGift: computed(() => state.excellentInfo?.IsSelected ? state.excellentInfo : undefined),
    displays: (code: number) => !!state.submitInfoData.DisplayControl?.includes(code),
    NoRoomTypeTips: () => passes(kit.bookType !== 1 || state.hotelPolicyInfo.PolicyId, '暂无房型,请更改日期或酒店'),
    giveUp,
  })
}
export type HotelOrder = ReturnType<typeof hotelOrderMixin>

/** What the concerns of a hotel form set off in each other. */
export interface HotelFormSteps {
  validataStandard(): unknown
}
