import dayjs from 'dayjs'
import type { TrainSeat } from '../../../src/common/endpoints/train/search'
import {
  type GrabPackage,
  grabTicketSpeedIds,
  type Ticket,
  type TicketMode,
  type TrainNoInfo,
} from '../../../src/common/endpoints/train/tickets'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import { cityWithCode, pointsAYuan, type RunningTrain, trainsOf } from './trains'

/** How the order requests name a train: by its id or by its number. The date may be written with "-" or "/", and have a time. */
export interface TrainName {
  TrainId?: string | number
  DepCode?: string
  ArrCode?: string
  DepDate?: string
}

const dayOf = (date?: string) => dayjs(date ?? null).format('YYYY-MM-DD')

/** Nothing once it has left. */
export function findTrain(world: World, { TrainId, DepCode, ArrCode, DepDate }: TrainName): RunningTrain | undefined {
  const [from, to] = [cityWithCode(DepCode), cityWithCode(ArrCode)]
  if (!from || !to || !dayjs(DepDate ?? null).isValid()) return undefined
  const found = trainsOf(world).between(from, to, dayOf(DepDate)).filter(train => [train.TrainId, train.TrainNo].includes(String(TrainId)))
  // It may call at two stations of a city.
  return found.find(train => train.DepartStationCode === DepCode && train.ArriveStationCode === ArrCode) ?? found.at(-1)
}

export interface FoundTicket {
  train: RunningTrain
  seat: TrainSeat
}

/** The seat may be sold out: see its `Seats`. */
export function findTicket(world: World, name: TrainName & { SeatCode?: string }): FoundTicket | undefined {
  const train = findTrain(world, name)
  const seat = train?.trainSeatList.find(({ Code }) => Code === name.SeatCode)
  return train && seat && { train, seat }
}

/** Returns the function that gives them back. */
export function takeSeats(world: World, { train, seat }: FoundTicket, count: number) {
  const sell = (count: number) => trainsOf(world).sell(train.TrainNo, dayOf(train.DepartTime), seat.Code, count)
  sell(count)
  return () => sell(-count)
}

export const ticketModes: TicketMode[] = [
  { Type: 1, Title: '12306账号购票', Desc: '登录本人12306账号购票，不收服务费', BonusPointsAmount: 20, Action: 1 },
  {
    Type: 3,
    Title: '免登录购票',
    Desc: '无需12306账号，由差旅专员代购',
    ExtPrice: 10,
    Cost: 10,
    Unit: '/张',
    CouponRuleShow: '可用券',
    CouponTips: '下单可使用火车票优惠券',
    BonusPointsAmount: 30,
  },
  { Type: 2, Title: '车站代购', Desc: '人工窗口出票，每张另收20元', ExtPrice: 20, Unit: '/张', Action: 2 },
]

const grabPackage = (ProductId: number, Title: string, Price: number, Tip: string): GrabPackage =>
  ({ ProductId, Title, Price, PriceFormat: `+￥${Price}/人`, Tip, IsSelfPay: false })

export const grabPackages: GrabPackage[] = [
  grabPackage(grabTicketSpeedIds.SLOW, '低速抢票', 0, '排队人数较多，成功率较低'),
  grabPackage(grabTicketSpeedIds.FAST, '快速抢票', 10, '成功率提升10%'),
  grabPackage(grabTicketSpeedIds.HIGH, '高速抢票', 20, '成功率提升25%'),
  {
    ...grabPackage(grabTicketSpeedIds.TOP, '极速抢票', 30, '成功率提升40%'),
    Benefits: true,
    Desc: '尊享三大权益',
    Note: '优先出票,专人值守,失败全退',
  },
  { ...grabPackage(grabTicketSpeedIds.LIGHT, '光速抢票', 50, '成功率提升60%'), IsSelfPay: true },
]

export const trainNoInfoOf = ({ TrainSign: _sign, trainSeatList: _seats, IsShortestTime: _is, ...train }: RunningTrain): TrainNoInfo => ({
  ...train,
  DepartDate: weekday(train.DepartTime),
  ArriveDate: weekday(train.ArriveTime),
})

/** The list shows the upper berth; the lower one, which a grab may get, costs more. */
export const fareOf = ({ Name, MaxPrice }: TrainSeat) => Name.endsWith('卧') ? MaxPrice - Math.round(MaxPrice / 15) : MaxPrice

/** No company lets its people grab a business seat. */
export const mayGrab = ({ Name }: TrainSeat) => Name !== '商务座'

const berthModes = ticketModes.map(mode => ({ ...mode, Desc: `上铺{Price}，下铺{MaxPrice}；${mode.Desc}` }))

/** What is sold out may have no ways of buying, and some trains are sold by the agency alone. */
function modesOf(world: World, TrainNo: string, { Name, Seats }: TrainSeat, modes = Name.endsWith('卧') ? berthModes : ticketModes) {
  if (!Seats && world.has('train: no ways of buying what is sold out', TrainNo, Name)) return undefined
  return world.has('train: one way of buying', TrainNo) ? modes.slice(1, 2) : modes
}

export const ticketsOf = (world: World, train: RunningTrain, modes?: TicketMode[]) => train.trainSeatList.map((seat): Ticket => ({
  SeatCode: seat.Code,
  SeatName: seat.Name,
  Price: fareOf(seat),
  MaxPrice: seat.MaxPrice,
  TicketCount: seat.Seats,
  TicketDesc: seat.Seats >= 10 ? '有票' : seat.Seats ? `${seat.Seats}张` : '无票',
  IsGrabed: seat.IsGrabed,
  IsCanGrabed: mayGrab(seat),
  GrabedTips: mayGrab(seat) ? undefined : '根据公司政策，商务座不可抢票。',
  Label: seat.Label ?? '推荐',
  BonusPointsUseAmount: fareOf(seat) * pointsAYuan,
  TicketModes: modesOf(world, train.TrainNo, seat, modes),
}))
