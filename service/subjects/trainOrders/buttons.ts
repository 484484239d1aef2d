import type { OrderButton } from '../../../src/common/endpoints/orders/detail'
import { trainOrderActionTypes } from '../../../src/common/endpoints/train/order'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { changeButtons } from '../orders/changes'
import { ordersOf } from '../orders/orders'
import { hasFailed, type Order } from '../orders/record'
import { button, unpaidButtons } from '../orders/views'
import { noOnlineChange, type TrainOrder } from './tickets'

const primary = (own: OrderButton) => ({ ...own, UIStyle: 1 })

const howToVerify = ['请用12306账号绑定的手机发送短信666至12306', '收到验证码后，请在10分钟内填写并提交'].join('$$')
const demandButtons = {
  code: button(610, '去核验', howToVerify),
  codeAndPhone: button(612, '去核验', howToVerify),
  signIn: button(trainOrderActionTypes.Relogin, '重新登录'),
}

function holdingButtons({ no, details: { isSeatOffered, isGrab, railDemand } }: TrainOrder) {
  if (isSeatOffered) return [primary(button(108, '确认出票', no)), button(115, '取消占座', no, '取消后座位将不再保留，确认取消吗？')]
  if (railDemand) return [primary(demandButtons[railDemand]), button(6, '取消订单', no)]
  return [isGrab ? button(trainOrderActionTypes.CancelTicketGrabbing, '取消抢票', no) : button(607, '取消订单')]
}

/** Its leg has failed, and nothing has been booked in its place yet. */
function leavesGap(world: World, { details: { otherTrip } }: TrainOrder) {
  const fillsIt = (order: Order) => order.product === 'train' && order.details.supplements === otherTrip
  return !!otherTrip && ordersOf(world).filter(fillsIt).every(hasFailed)
}

/** For each ticket that is still valid. */
export function ticketButtonsOf(member: Member, { booker, state, change, details: { trains, isChanged } }: TrainOrder): OrderButton[] {
  if (booker !== member || state !== 'confirmed' || change) return []
  return [trains.length > 1 ? button(607, '改签', '', noOnlineChange) : button(isChanged ? 304 : 603, '改签'), button(604, '退票')]
}

export function buttonsOf(world: World, member: Member, order: TrainOrder): OrderButton[] {
  const { no, state, travellers } = order
  const help = button(200, '联系客服')
  if (order.booker !== member) return [help]
  if (hasFailed(order) && leavesGap(world, order)) return [primary(button(617, '补订此程', no)), help]
  if (hasFailed(order) || state === 'done') return [button(304, '再次预订'), help]
  if (state === 'holding') return [...holdingButtons(order), help]
  const mayMove = travellers.length === 1 && ticketButtonsOf(member, order).some(({ Type }) => Type === 603)
  return [...unpaidButtons(order), ...changeButtons(order), ...mayMove ? [button(800, '更改日期', no)] : [], help]
}
