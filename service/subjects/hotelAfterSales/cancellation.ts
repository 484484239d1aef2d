import { CancelHotelOrder, type CancelReason, GetCancelPager } from '../../../src/common/endpoints/hotel/order'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { isFreeToCancel } from '../hotelOrders/product'
import type { Member } from '../members/members'
import { cancelOrder, moveTo } from '../orders/life'
import { ownOrder } from '../orders/orders'

const reasons: CancelReason[] = [
  { ReasonId: 101, Reason: '行程变更', ReasonKey: 'TripChanged' },
  { ReasonId: 102, Reason: '预订信息有误', ReasonKey: 'WrongDetails' },
  { ReasonId: 103, Reason: '酒店同意取消', ReasonKey: 'HotelConsent' },
  { ReasonId: 113, Reason: '其他', ReasonKey: 'Other' },
  { ReasonId: 126, Reason: '投诉酒店', ReasonKey: 'Other' },
]

function bookedOrder(world: World, member: Member, no: string) {
  const order = ownOrder(world, member, no, 'hotel')
  return order && ['approving', 'toPay', 'paid', 'confirmed'].includes(order.state) ? order : undefined
}

answer(GetCancelPager, ({ SerialNo }, { world, member }) => {
  const order = bookedOrder(world, member, SerialNo)
  if (!order) return refuse('订单不存在或已取消')
  const time = (order.details.freeCancelUntil ?? order.createdAt).format('MM月DD日 HH:mm')
  const isFree = isFreeToCancel(world, order)
  return ok({
    CancelReason: reasons,
    CancelInstruction: {
      Instruction: `<p>${order.details.hotel.name}：<span style="color:#00795f">${time}前可免费取消</span>，逾期取消需酒店同意，否则将收取<b>首晚房费</b>。</p>`,
      rules: world.has('hotel: terms in one text', SerialNo)
        ? []
        : [
            { RuleDec: '取消规则', PolicyDec: isFree ? `${time}前取消不收取费用。` : `${time}后取消，需酒店同意后方可退款。` },
            { RuleDec: '处理时间', PolicyDec: isFree ? '提交后立即取消。' : '我们将在2小时内与酒店协商，并以短信告知结果。' },
          ],
      PayAccounts: ['原支付账户', '按原支付方式退回，预计1至3个工作日到账'],
      importantTips: [{ Title: '温馨提示', Content: ['协商期间请保留订单，勿重复预订。', '酒店不同意取消时，订单继续有效。'] }],
    },
  })
})

answer(CancelHotelOrder, ({ SerialNo, ReasonId, ReasonStr, applyCancel }, { world, member }) => {
  const order = bookedOrder(world, member, SerialNo)
  if (!order) return refuse('订单不存在或已取消')
  const reason = reasons.find(reason => reason.ReasonId === ReasonId)
  if (!reason || (reason.ReasonKey === 'Other' && !ReasonStr)) return refuse('请填写取消原因')
  if (!applyCancel && !isFreeToCancel(world, order)) return refuse('已过免费取消时间，请申请取消')
  if (applyCancel) moveTo(world, order, 'cancelling')
  else cancelOrder(world, order)
  return ok()
})
