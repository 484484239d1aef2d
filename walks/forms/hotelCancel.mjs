import { same } from '../compare.mjs'

export const reasons = { 101: '行程变更', 102: '预订信息有误', 103: '酒店同意取消', 113: '其他', 126: '投诉酒店' }

/** A hotel's order is cancelled. */
export default {
  member: ['traveller'],
  open: ['/pages/order3.0/hotel/detail?orderNo=H20260001', /^取消订单$/],
  page: 'pages/order3.0/hotel/cancelOrder',
  submit: /^确认取消$/,
  sends: 'CancelHotelOrder',
  compare: (shown, sent) => [
    same('order', 'H20260001', sent.SerialNo),
    same('reason', shown.chosen.取消原因, reasons[sent.ReasonId]),
  ],
}
