import { ref, shallowRef } from 'vue'
import { covering } from '@/kit/cover'
import { currentPage, navigateTo, redirectTo, usePage } from '@/kit/page'
import { GetBetterRoomList, type RoomsParams } from '@/common/endpoints/hotel/rooms'
import { inform, Toast } from '@/common/feedback'
import { type BookedRoom, bookedRoom, hotelOrderForm, roomAt } from '@/common/hotel/orderHandOver'
import { alternativeTo, betterRateOf, type Rate, type Room } from '@/common/hotel/rooms'
import { ask, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { useIndexHotelStore } from '@/common/store/indexHotel'

/** What the booking of a rate asks of the list that shows it. */
interface RateList {
  params(): RoomsParams
  nights(): number
  shownRooms(): Room[]
  isBusiness(): boolean
  isFilterHotel(): boolean
  /** From the hotel's page to the form. */
  passedOn(): Pick<BookedRoom, 'opened' | 'lastGuests'>
  /** The list lies over an order form: called before the next one opens, which may take its place. */
  leaveForm?(isReplaced?: boolean): void
  /** The form reads the rooms and adults from the stored search. */
  saveSearch(): void
}

export type RatePopup = 'terms' | 'product' | 'insurance' | 'rights' | 'discount' | 'comparison' | 'signIn'

/** From a chosen rate to the order form, and the popups on the way. */
export function roomBookingMixin(list: RateList) {
  const page = usePage()
  const store = useCommonStore()

  /** The popup that was asked for last. */
  const popup = shallowRef<{ name: RatePopup, rate: Rate }>()
  const roomPKInfo = shallowRef<{ currentPolicy: Rate, recommendPolicy: Rate }>()
  /** The comparison is open. */
  const isRoomPking = ref(false)
  let isComparing = false

  const openPopup = (name: RatePopup, rate: Rate) => void (popup.value = { name, rate })

  async function toCreateOrder(rate: Rate) {
    if (isComparing) return
    if (rate.IsCanBookable === false) return Toast(rate.NoBookableText)
    if (store.QuvexTraceId && !store.QuvexUserInfo.phone) return openPopup('signIn', rate)
    if (list.isBusiness() && list.isFilterHotel()) return void inform('根据贵司政策，您不能预订该酒店。', '确定')
    if (list.isBusiness() && rate.IsFilterRoom) return void inform('根据贵司政策，您不能预订该房型。', '确定')
    if (!(Number(rate.RemainingRoomCount) > 0)) return Toast('该房型已售完')

    const recommendPolicy = hasComparison() ? await findBetterRate(rate) : undefined
    if (!recommendPolicy) return goWriteOrder(rate)
    roomPKInfo.value = { currentPolicy: rate, recommendPolicy }
    isRoomPking.value = true
    openPopup('comparison', rate)
  }

  const hasComparison = () =>
    useConfigStore().openSavingBonus && list.isBusiness() && !isRoomPking.value && !!useIndexHotelStore().savingBonusRuleInfo.Rules?.length

  async function findBetterRate({ PolicyId }: Rate) {
    isComparing = true
    const params = { ...list.params(), PolicyId, IsPrivilegeStaffs: GetSettings().isPrivilegeStaffs ?? null }
    const reply = await covering(() => ask(GetBetterRoomList, params))
    isComparing = false
    return GetResultState(reply) ? betterRateOf(reply!.Data?.Rooms ?? []) : undefined
  }

  function goWriteOrder(rate: Rate) {
    if (currentPage() !== page) return
    const { StandardAmount: standardAmount, ...stay } = list.params()
    list.saveSearch()
    list.leaveForm?.(true)
    const OrginalPolicy = alternativeTo(rate, list.shownRooms())
    const room = { ...roomAt(rate, { ...stay, Days: list.nights(), standardAmount, ...list.passedOn() }), OrginalPolicy }
    bookedRoom.give(room, () => list.leaveForm ? redirectTo(hotelOrderForm, { reselectRoomType: 1 }) : navigateTo(hotelOrderForm))
  }

  function closePopups() {
    popup.value = roomPKInfo.value = undefined
    isRoomPking.value = false
  }

  return { popup, roomPKInfo, isRoomPking, openPopup, closePopups, toCreateOrder, goWriteOrder }
}
