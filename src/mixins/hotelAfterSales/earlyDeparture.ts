import { ref, type Ref } from 'vue'
import { usePage } from '@/kit/page'
import { asDay } from '@/common/calendar/date'
import {
  type EarlyDeparture,
  type EarlyDepartureRoom,
  GetHotelOrderRefundApplyDetail,
  HotelOrderRefundApply,
  noDay,
  type RoomApplication,
} from '@/common/endpoints/hotel/earlyDeparture'
import { $request } from '@/common/request'
import { pick } from '@/common/utils/pick'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin } from '@/mixins/common/pageRequests'
import { afterSalesMixin } from '@/mixins/orders/afterSales'

/** "房间1: 申请03月05日离店" */
export function departureLine(RoomIndex: number, day: string) {
  const [, month, date] = day.split('-')
  return `房间${RoomIndex}: 申请${month}月${date}日离店`
}

/** What both pages do that apply to leave early. `toRoom` gets a room whose `CheckOut` is empty when it has no day. */
export function earlyDepartureMixin<Room extends EarlyDepartureRoom>(
  toRoom: (room: EarlyDepartureRoom, stay: EarlyDeparture) => Room,
  /** What the user enters for a room. */
  entered: NoInfer<keyof Room>[],
) {
  const OrderSerialNo = usePage().query.OrderSerialNo ?? 0
  const rooms = ref([]) as Ref<Room[]>
  const isConfirming = ref(false)

  const opening = openingMixin(async () => {
    const { Data } = await $request({ apiName: GetHotelOrderRefundApplyDetail, params: { OrderSerialNo } })
    rooms.value = (Data.hotelOrderRefundApplyDetails ?? [])
      .map(room => toRoom({ ...room, CheckOut: asDay(room.CheckOut) === noDay ? '' : room.CheckOut }, Data))
    return Data
  })
  const { submit, tellNoReply } = afterSalesMixin()

  const entries = useEntries()
  entries.keepAs('rooms', () => rooms.value.map(room => room.IsCanApply ? pick(room, entered) : {}), (kept) => {
    rooms.value.forEach((room, place) => room.IsCanApply && Object.assign(room, kept[place]))
  })
  entries.resumeWhen(() => opening.content.value)

  /** Takes an entry for every room. True when it was accepted and the page is still in front. */
  async function apply(hotelOrderRefundApplyInfos: RoomApplication[], Reason?: string) {
    const isAccepted = await submit(() => $request({ apiName: HotelOrderRefundApply, params: { Reason, hotelOrderRefundApplyInfos } }))
      .catch(tellNoReply('没有收到结果，申请可能已提交，请查看订单'))
    if (isAccepted) isConfirming.value = false
    return isAccepted
  }

  return { ...opening, rooms, isConfirming, apply }
}
