import {
  feedbackStage,
  type FeedbackTicket,
  getFeedbackDetailApi,
  listFeedbackScheduleApi,
  pageFeedbackApi,
  saveFeedbackApi,
  saveFeedbackEvaluationApi,
} from '../../../src/common/endpoints/feedback/feedback'
import { answer, ok, refuse } from '../../machinery/answer'
import { route } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import roomVideo from '../../pictures/room.webm?inline'
import type { Member } from '../members/members'
import { colleaguesOrder, noSuchOrder } from '../orders/orders'
import { productOf } from '../orders/products'
import { stageOf, stepsOf, type Ticket, ticketsOf } from './tickets'

const timeForm = 'YYYY-MM-DD HH:mm:ss'
const noSuchTicket = '反馈不存在'
const itemIdOf = ({ id }: Ticket) => 9000 + id
const ticketWithId = (world: World, member: Member, id: string) => ticketsOf(world, member).find(ticket => ticket.id === Number(id))

const asSent = (world: World, ticket: Ticket): FeedbackTicket => ({
  id: ticket.id,
  itemId: itemIdOf(ticket),
  categoryFiveDesc: ticket.type,
  content: ticket.content,
  contactPhone: ticket.phone,
  annexes: ticket.annexes,
  stage: stageOf(world, ticket),
  evaluated: !!ticket.rating,
  createTime: ticket.filedAt.format(timeForm),
})

answer(saveFeedbackApi, ({ id, categoryFiveDesc: type, content, contactPhone: phone, annexes, orderSerialNo }, { world, member }) => {
  if (!content.trim()) return refuse('反馈内容不能为空')
  const order = colleaguesOrder(world, member, orderSerialNo)
  if (orderSerialNo && !order) return refuse(noSuchOrder)
  const orders = order ? [{ orderSerialNo, productType: productOf(order).type, isInternational: order.isInternational }] : []
  const written = { type, content, phone, annexes, orders }
  if (id) {
    const ticket = ticketWithId(world, member, id)
    return ticket ? ok(Object.assign(ticket, written).id) : refuse(noSuchTicket)
  }
  const tickets = ticketsOf(world, member)
  return ok(tickets.unshift({ ...written, id: tickets.length + 1, filedAt: world.clock.now() }))
})

answer(pageFeedbackApi, ({ contentOrCategoryFiveDesc: keyword, stage, pageIndex, pageSize }, { world, member }) => ok({
  results: ticketsOf(world, member)
    .filter(ticket => (stage === null || stageOf(world, ticket) === stage) && `${ticket.type} ${ticket.content}`.includes(keyword))
    .slice((pageIndex - 1) * pageSize, pageIndex * pageSize)
    .map(ticket => asSent(world, ticket)),
}))

answer(getFeedbackDetailApi, ({ id }, { world, member }) => {
  const ticket = ticketWithId(world, member, id)
  return ticket ? ok({ ...asSent(world, ticket), orderInfos: ticket.orders }) : refuse(noSuchTicket)
})

answer(listFeedbackScheduleApi, ({ opId }, { world, member }) => {
  const ticket = ticketWithId(world, member, opId)
  if (!ticket) return refuse(noSuchTicket)
  const { rating } = ticket
  return ok([
    ...stepsOf(world, ticket).map(({ followType, result, at }) => ({ followType, result, createTime: at.format(timeForm) })),
    ...rating ? [{ followType: 15, evaluation: rating.evaluation, createTime: rating.at.format(timeForm) }] : [],
  ])
})

answer(saveFeedbackEvaluationApi, ({ itemId, evaluation, typeValueMap }, { world, member }) => {
  const ticket = ticketsOf(world, member).find(ticket => itemIdOf(ticket) === itemId)
  if (!ticket) return refuse(noSuchTicket)
  if (ticket.rating) return refuse('您已经评价过了')
  if (stageOf(world, ticket) < feedbackStage.resolved) return refuse('反馈解决后才能评价')
  const hasStars = [1, 4, 5].every(key => [1, 2, 3, 4, 5].includes(typeValueMap[key] ?? 0))
  if (!hasStars || ![0, 3, 6, 9].includes(evaluation)) return refuse('评价不完整')
  ticket.rating = { evaluation, at: world.clock.now() }
  return ok()
})

route('GET', '/images/feedback/room.webm', () => fetch(roomVideo))
