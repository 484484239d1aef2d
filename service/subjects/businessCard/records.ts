import type { Consumption } from '../../../src/common/endpoints/payment/alipay'
import type { Clock } from '../../machinery/clock'
import { memberPart } from '../members/members'

/** The member's own Alipay account: 0 not bound to the enterprise's, 1 bound, 2 being bound. */
export const alipayOf = memberPart(() => ({ signStatus: 0 }))

const payees = ['滨江咖啡', '江畔花园酒店餐厅', '虹桥停车场', '城市快印', '云栖书店']

/** Newest first. */
export const consumptions = (clock: Clock): Consumption[] => payees.map((payeeName, index) => ({
  id: String(index + 1),
  payeeName,
  payAmount: 28 + index * 17.5,
  consumeDate: clock.now().subtract(index + 1, 'day').format('YYYY-MM-DD 12:30'),
  isOffSet: index === 3 ? 1 : 0,
  waitPerfect: false,
}))
