import dayjs from 'dayjs'
import {
  type EarlyDepartureRoom,
  GetHotelOrderRefundApplyDetail,
  HotelOrderRefundApply,
  noDay,
} from '../../../src/common/endpoints/hotel/earlyDeparture'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { ownOrder } from '../orders/orders'
import type { Order } from '../orders/record'

const notStaying = '订单不存在或当前不可申请提前离店'
const todayIn = ({ clock }: World) => clock.now().format('YYYY-MM-DD')

function confirmedStay(world: World, member: Member, no: string) {
  const order = ownOrder(world, member, no, 'hotel')
  return order?.state === 'confirmed' ? order : undefined
}

function roomsOf({ no, travellers, details: { rooms, checkIn, checkOut } }: Order<'hotel'>, today: string): EarlyDepartureRoom[] {
  return rooms.map(({ leavesOn }, index) => {
    const guests = travellers.filter(({ room = 1 }) => room === index + 1)
    const isLastDay = today >= checkOut
    return {
      OrderSerialNo: no,
      RoomIndex: index + 1,
      PassengerId: guests[0]?.id,
      CustomerId: guests[0]?.customerId,
      PassengerName: guests.map(({ name }) => name).join('、'),
      CheckIn: checkIn,
      CheckOut: leavesOn ?? noDay,
      ApplyStatus: leavesOn ? (leavesOn < today ? 3 : 1) : -1,
      IsCanApply: !leavesOn && !isLastDay,
      msg: leavesOn ? '酒店已同意提前离店，房费将原路退回' : isLastDay ? '今日离店，无需申请' : undefined,
    }
  })
}

answer(GetHotelOrderRefundApplyDetail, ({ OrderSerialNo }, { world, member }) => {
  const order = confirmedStay(world, member, String(OrderSerialNo))
  if (!order) return refuse(notStaying)
  const { checkIn, checkOut } = order.details
  return ok({
    CheckIn: checkIn,
    CheckOut: checkOut,
    IsLateNightRoom: order.createdAt.isAfter(checkIn, 'day'),
    SystemTime: world.clock.now().format('YYYY-MM-DD HH:mm:ss'),
    RiskTip: '申请通过后无法撤回，请确认行程后再提交。',
    Tips: ['1.每间房只能申请一次提前离店。', '2.首晚房费不退，其余未入住的房费原路退回。'],
    hotelOrderRefundApplyDetails: roomsOf(order, todayIn(world)),
  })
})

/** The hotels here agree at once. */
answer(HotelOrderRefundApply, ({ Reason, hotelOrderRefundApplyInfos: entries }, { world, member }) => {
  const order = confirmedStay(world, member, entries[0]?.OrderSerialNo ?? '')
  if (!order) return refuse(notStaying)
  const { rooms, checkIn, checkOut } = order.details
  if (!rooms.every((_, index) => entries.some(({ RoomIndex }) => RoomIndex === index + 1))) return refuse('房间信息不完整')

  const leaving = entries.filter(({ RoomIndex, CheckOutDate }) => ![noDay, checkOut, rooms[RoomIndex - 1]?.leavesOn].includes(CheckOutDate))
  if (!leaving.length) return refuse('没有需要提前离店的房间')
  for (const { RoomIndex, CheckOutDate: day, Reason: reason = Reason } of leaving) {
    if (!rooms[RoomIndex - 1] || rooms[RoomIndex - 1]!.leavesOn) return refuse(`房间${RoomIndex}不可再申请提前离店`)
    if (!(day >= checkIn && day >= todayIn(world) && day < checkOut)) return refuse(`房间${RoomIndex}的离店日期不可选`)
    if (!reason) return refuse('请填写申请原因')
  }

  const nightly = order.lines.find(({ kind }) => kind === 'room')?.price ?? 0
  for (const { RoomIndex, CheckOutDate: day } of leaving) {
    rooms[RoomIndex - 1]!.leavesOn = day
    const nights = dayjs(checkOut).diff(day, 'day') - Number(day === checkIn)
    if (nights) order.lines.push({ kind: 'refund', name: `房间${RoomIndex}提前离店退款`, price: -nightly, count: 1, nights })
  }
  return ok()
})
