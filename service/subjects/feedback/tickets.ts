import type { Dayjs } from 'dayjs'
import { feedbackStage, type RelatedOrder } from '../../../src/common/endpoints/feedback/feedback'
import type { World } from '../../machinery/world'
import { type Member, memberPart } from '../members/members'
import { people } from '../members/people'

export interface Ticket {
  id: number
  type: string
  content: string
  phone: string
  annexes: string[]
  orders: RelatedOrder[]
  filedAt: Dayjs
  /** One of the tickets that the world starts with, which stays there. */
  staysAt?: number
  rating?: { evaluation: number, at: Dayjs }
}

/** How the staff handle every ticket, in seconds from its filing. */
const handling = [
  { seconds: 0, stage: feedbackStage.filed, followType: 1 },
  { seconds: 30, stage: feedbackStage.inHand, followType: 3 },
  { seconds: 45, stage: feedbackStage.inHand, followType: 4, result: '客服专员正在核实您反馈的情况' },
  { seconds: 60, stage: feedbackStage.resolved, followType: 9, result: '已核实并处理完毕，处理结果已电话告知' },
]

/** The steps taken so far, the first one first. */
export const stepsOf = ({ clock }: World, { filedAt, staysAt }: Ticket) => handling
  .map(step => ({ ...step, at: filedAt.add(step.seconds, 'second') }))
  .filter(({ stage, seconds, at }) => (staysAt === undefined ? !seconds || !at.isAfter(clock.now()) : stage <= staysAt))

export const stageOf = (world: World, ticket: Ticket) =>
  ticket.rating ? feedbackStage.resolved : ticket.staysAt ?? stepsOf(world, ticket).at(-1)!.stage

function firstTickets({ clock }: World, { person }: Member): Ticket[] {
  const ticket = (id: number, staysAt: number, type: string, content: string, more: Partial<Ticket> = {}): Ticket =>
    ({ id, staysAt, type, content, phone: person.phone, annexes: [], orders: [], filedAt: clock.now().subtract(5 - id, 'day'), ...more })
  return [
    ticket(4, feedbackStage.filed, '功能改进', '希望酒店列表可以按到公司的距离排序'),
    ticket(3, feedbackStage.inHand, '服务异议', '到店后前台说查不到预订，等了四十分钟才入住，房间也和预订时看到的不一样，照片和视频都在附件里，请帮忙核实。', {
      annexes: ['/images/hotelimages/room.png', '/images/feedback/room.webm'],
      orders: [{ orderSerialNo: 'H20260010', productType: 1, isInternational: true }, { orderSerialNo: 'F20260001', productType: '5' }],
    }),
    ticket(2, feedbackStage.resolved, '价格异议', '同一个房型，酒店前台的价格比这里低了三十元'),
    ticket(1, feedbackStage.toRate, '系统改进建议', '改签之后希望能再收到一条短信'),
  ]
}

/** The newest first. */
export const ticketsOf = memberPart((world, member) =>
  member.person === people.traveller && member.enterprise.edition === 'veldra' ? firstTickets(world, member) : [])
