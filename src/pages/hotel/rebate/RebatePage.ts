import { computed, reactive, ref } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import { dateHelper } from '@/common/calendar/date'
import type { EarlyDeparture, EarlyDepartureRoom } from '@/common/endpoints/hotel/earlyDeparture'
import { Toast } from '@/common/feedback'
import type { RollerColumn, RollerEntry } from '@/componentsV3/common/nv-roller/linkedColumns'
import { departureLine, earlyDepartureMixin } from '@/mixins/hotelAfterSales/earlyDeparture'

/** The older application to leave early, with a reason for each room. */
export function RebatePage() {
  const orderNo = usePage().query.OrderSerialNo
  const { rooms, apply, ...departure } = earlyDepartureMixin((room: EarlyDepartureRoom, stay: EarlyDeparture) => {
    const CheckOut = room.CheckOut || stay.CheckOut
    return { ...room, CheckOut, adCheckOut: room.IsCanApply ? '' : CheckOut, Reason: '' }
  }, ['adCheckOut', 'Reason'])
  type Room = typeof rooms.value[number]
  const isLeaving = (room: Room) => room.IsCanApply && !!room.adCheckOut
  const confirmLines = computed(() => rooms.value.filter(isLeaving).map(room => departureLine(room.RoomIndex, room.adCheckOut)))

  const picked = ref<Room>()
  const isPicking = ref(false)
  /** From the first day to the one before the last; a value counts the days from the first. */
  const dayColumn: RollerColumn = {
    name: '离店日期',
    entries() {
      const { CheckIn, CheckOut } = picked.value!
      return Array.from({ length: dateHelper.diffDate(CheckIn, CheckOut) }, (_, value) => ({ value, text: dateHelper.add(CheckIn, value) }))
    },
  }
  const pickedDay = computed(() => picked.value?.adCheckOut ? [dateHelper.diffDate(picked.value.CheckIn, picked.value.adCheckOut)] : [])

  function pickDay(room: Room) {
    picked.value = room
    isPicking.value = true
  }
  const takeDay = ([day]: RollerEntry[]) => void (picked.value!.adCheckOut = day?.text ?? '')

  function check() {
    const unexplained = rooms.value.findIndex(room => isLeaving(room) && !room.Reason)
    if (unexplained >= 0) Toast(`请填写房间${unexplained + 1}申请原因！`)
    else if (!rooms.value.some(room => room.IsCanApply)) Toast('所有房间已提交申请，请耐心等待！')
    else if (!confirmLines.value.length) Toast('未选择离店时间！')
    else departure.isConfirming.value = true
  }

  async function submit() {
    const entries = rooms.value.map(({ OrderSerialNo, RoomIndex, PassengerId, CustomerId, CheckIn, CheckOut, adCheckOut, Reason }) => ({
      ...{ OrderSerialNo, RoomIndex, PassengerId, CustomerId, CheckInDate: CheckIn, CheckOutDate: adCheckOut || CheckOut },
      Reason: adCheckOut && Reason,
    }))
    if (await apply(entries)) navigateTo('/pages/order/hotelOrderDetail/hotelOrderDetail', { orderNo })
  }

  return reactive({ ...departure, rooms, confirmLines, isPicking, dayColumn, pickedDay, pickDay, takeDay, check, submit })
}
