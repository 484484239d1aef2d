import { orderRefusals } from '../../../src/common/endpoints/train/booking'
import {
  insuranceShowTypes,
  type SeatCell,
  type TopspeedTicket,
  type TrainInsurance,
} from '../../../src/common/endpoints/train/bookingTypes'
import { refuse } from '../../machinery/answer'
import { route } from '../../machinery/routes'
import { paperOf } from '../hotelBooking/insurancePapers'
import type { World } from '../../machinery/world'
import type { FoundTicket } from '../trains/tickets'

/** It has no seat map, and takes three travellers an order. */
const smallTrain = 'G6'

const isHighSpeed = ({ train }: FoundTicket) => /^[GD]/.test(train.TrainNo)

export const mostTravellers = ({ train }: FoundTicket) => train.TrainNo === smallTrain ? 3 : 5

const seatRows: Partial<Record<string, string>> = { 二等座: '窗 A B C 过道 D F 窗', 一等座: '窗 A C 过道 D F 窗', 商务座: '窗 A 过道 C F 窗' }

export function seatMapOf({ train, seat }: FoundTicket): SeatCell[] {
  const row = train.TrainNo === smallTrain ? undefined : seatRows[seat.Name]
  return row?.split(' ').map(key => ({ key, value: 'ABCDF'.indexOf(key) + 1 })) ?? []
}

/** Yuan by which a ticket of these classes lies above the standard. */
export const excessBySeat: Partial<Record<string, number>> = { 一等座: 100, 软卧: 100, 商务座: 300 }
/** Its excess cannot be paid privately. */
export const forbiddenSeat = '商务座'

export const topspeedTicket: TopspeedTicket = {
  ProductId: 611,
  ProductName: '极速出票',
  ProductDesc: '免排队，优先出票',
  SalsePrice: 15,
  IsSelected: false,
  TopspeedTicketDesc: [
    { ItemType: 2, Title: '专属通道', BenefitsDesc: '订单优先处理', Body: '高峰时段也无需排队。' },
    { ItemType: 3, Title: '退订说明', Body: '出票失败时全额退还，出票后不可退。' },
  ],
}

export const grabDeadlines = [
  { GradDeadline: 2, Format: '发车前2小时' },
  { GradDeadline: 1, Format: '发车前1小时' },
  { GradDeadline: 6, Format: '发车前6小时' },
  { GradDeadline: 24, Format: '发车前1天' },
]

const papers: Partial<Record<string, string[]>> = {
  clauses: ['保险条款', '保险期间自检票进站时起，至到站出站时止。'],
  terms: ['投保须知', '每位乘车人每程限购一份。', '发车前退票的，保险一并退保。'],
}

route('GET', '/agreement/train/:name', ({ req, html }) => {
  const [title, ...texts] = papers[req.param('name')] ?? []
  if (title) return html(paperOf(title, texts))
})

const files = (name: string) => [{ InsuranceFileName: `《${papers[name]![0]}》`, InsuranceFileURL: `/agreement/train/${name}` }]

function insurance(InsuranceId: number, InsuranceName: string, SalsePrice: number, rights: string[], own?: Partial<TrainInsurance>) {
  const Description = rights.map(right => `<p>${right}</p>`).join('')
  const PayType = Number(SalsePrice > 0)
  const names = { InsuranceName, ClassName: InsuranceName.includes('意外') ? '人身保障' : '行程保障' }
  return { InsuranceId, ...names, SalsePrice, PayType, InsuranceShowType: 2, RightsInfoList: rights, Description, ...own }
}

const byDay = [
  insurance(621, '铁路意外险', 20, ['意外伤害最高80万', '意外医疗最高2万'], { InsuranceFiles: files('clauses') }),
  insurance(622, '列车延误险', 30, ['晚点1小时赔100元'], { IsSelfPay: true, InsuranceFiles: files('terms') }),
]
const byNight = [
  insurance(623, '基础意外险', 0, ['意外伤害最高5万'], { InsuranceShowType: insuranceShowTypes.compulsory, InsuranceFiles: files('clauses') }),
  insurance(624, '行李损失险', 3, ['行李丢失最高赔1000元'], { InsuranceShowType: insuranceShowTypes.preselected }),
]

export function insurancesOf(world: World, tickets: FoundTicket[]): TrainInsurance[] {
  const [first, ...others] = tickets.some(isHighSpeed) ? byDay : byNight
  const isDemanded = world.has('train: an insurance that the enterprise demands', tickets[0]!.train.TrainNo)
  return [{ ...first!, ...isDemanded && { InsuranceShowType: insuranceShowTypes.compulsory } }, ...others]
}

/** The railway passes him only once the account has been verified by a code. */
export const unverifiedPassenger = '罗一舟'

/** Why the railway refuses an order with this traveller. */
export const refusalsByTraveller: Partial<Record<string, ReturnType<typeof refuse>>> = {
  赵磊: refuse('乘车人赵磊已有同一时段的车票，行程冲突', orderRefusals.correctable),
  韩雪: refuse('乘车人韩雪已被限制购买该车次，请选择其他车次'),
}
