/*
 * Turns a train order into the fields that the detail pages and the approver read. `trainFactsOf`
 * lays out the trains, the old one of a change first, and gives each its own list of passengers
 * with their seat, price, status and buttons. `trainOrderInfoOf` puts those facts on top of the
 * fields common to orders and adds the status code, the grab task, the total and the insurances.
 */
import type { OrderButton, OrderPassenger } from '../../../src/common/endpoints/orders/detail'
import { bookingProcess } from '../../../src/common/endpoints/train/bookingTypes'
import type { TrainOrderFacts, TrainOrderInfo } from '../../../src/common/endpoints/train/order'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import { statusOf } from '../orders/products'
import { totalOf } from '../orders/record'
import { passengersOf, policiesOf, ticketLinesFor } from '../orders/tickets'
import { button, fieldsOf, timeText } from '../orders/views'
import { railAccountOf } from '../railAccounts/accounts'
import { grabPackages } from '../trains/tickets'
import { quanPinOf } from '../trains/trains'
import { grabTaskOf } from './olderDetail'
import { cityOf, idOf, ticketedTrainOf, type TrainOrder } from './tickets'

/** `ticketButtons`: what can be done with a ticket that is still valid. */
const ticketHoldersOf = (order: TrainOrder, ticketButtons: OrderButton[]) => passengersOf(order).map((passenger, index): OrderPassenger => {
  // The index leads back to the traveller, so `passengersOf` has to keep the order of
  // `order.travellers`.
  const traveller = order.travellers[index]!
  // This is the traveller's position counted from 1, the same number by which `ticketsFor` finds
  // him when a refund or a change is asked for.
  const Id = idOf(order, traveller)
  // Until tickets are issued the seat number stays hidden, except where a seat has been found and
  // waits for the booker's answer.
  const hasSeat = ['confirmed', 'done'].includes(order.state) || order.details.isSeatOffered
  const own = { ...traveller.reasons, OverReason: traveller.overReason }
  const known = { ...passenger, ...own, Id, OrignalPassengerId: Id, SeatNo: hasSeat ? passenger.SeatNo : undefined }
  if (traveller.isRefunded) return { ...known, Status: 26, StatusStr: '已退票' }
  // His ticket now belongs to another order, so the one button leads there and the usual ones are
  // left out.
  if (traveller.movedTo) return { ...known, Status: 53, StatusStr: '已改签', ButtonList: [button(5, '查看改签单', traveller.movedTo)] }
  // While a change is open, a passenger who is not part of it is shown as ticketed and gets no
  // buttons.
  if (order.change && !order.change.proposed.travellers.includes(traveller)) return { ...known, StatusStr: '已出票' }
  return { ...known, ButtonList: ticketButtons }
})

function grabServiceOf({ details }: TrainOrder): TrainOrderFacts['TrainGrabServiceInfo'] {
  // The default of 2 hours is also the one in `grabTaskOf`; both must agree, or the pages show two
  // deadlines. A train leaving at 14:30 is then grabbed for until 12:30.
  const { isGrab, alternatives, grabPackageId, grabEnds = 2, trains } = details
  if (!isGrab) return undefined
  return {
    TrainNoGrabInfo: {
      DepDates: alternatives?.days,
      TrainIds: alternatives?.trainNos,
      SeatNames: alternatives?.seatNames,
      DeadlineForGrab: trains[0].departs.subtract(grabEnds, 'hour').format('MM月DD日 HH:mm'),
    },
    TicketGrabUpgradeInfo: grabPackages,
    TicketGrabInfo: { ProductId: grabPackageId },
  }
}

export function trainFactsOf(world: World, order: TrainOrder, ticketButtons: OrderButton[] = []): TrainOrderFacts {
  // An order that supplies a missing leg names the order it supplements as its other trip, unless
  // `otherTrip` is set.
  const { trains, oldTrain, isChanged, ticketModel, isGrab, supplements, otherTrip = supplements } = order.details
  const isIssued = ['confirmed', 'done'].includes(order.state)
  const fares = order.lines.filter(({ kind }) => kind === 'fare')
  // The mark for a commonly used train follows the booker's own history, whoever is looking at the
  // order.
  const { used } = frequentlyUsedOf(world).of(order.booker)
  return {
    TicketNo: isIssued ? order.travellers[0]?.ticketNo : undefined,
    BookingProcessType: order.payment || isGrab ? bookingProcess.payFirst : bookingProcess.holdFirst,
    CreateTime: timeText(order.createdAt),
    SystemTime: timeText(world.clock.now()),
    AccountTrain12306: ticketModel === 1 ? railAccountOf(world, order.booker) : undefined,
    OtherTrip: otherTrip ? { OrderSerialNo: otherTrip, Tip: '查看另一程订单' } : undefined,
    RefundTicketTime: 30,
    RefundTicketTips: '距发车已不足30分钟，在线退票可能失败，建议前往车站窗口办理。',
    TrainList: [...oldTrain ? [oldTrain] : [], ...trains].map((train) => {
      const [from, to] = [cityOf(train.from), cityOf(train.to)]
      // The old train is not among `trains`, so its index of -1 is raised to 0 and it shares the
      // place of the first train. On a connecting journey the places are 0 and 1, shown as 第1程 and
      // 第2程.
      const place = Math.max(0, trains.indexOf(train))
      // The price is the traveller's own ticket line for this train. Where he has none at that
      // place, the order's fare line at the same place stands in, and without that the price stays
      // undefined.
      const ticketOf = (index: number) =>
        ({ SeatName: train.seatName, Price: (ticketLinesFor(order, [order.travellers[index]!])[place] ?? fares[place])?.price })
      // `IsNewTrain` is 2 for the old train, 1 for the train of a changed order and 0 where
      // nothing was changed. The old train also gets no ticket buttons, since its ticket can no
      // longer be used.
      return {
        TrainInfo: {
          ...ticketedTrainOf(train),
          DepartStationCode: from.code,
          DepartStationSZM: from.code,
          DepStationQuanPin: quanPinOf(from),
          DepCityId: from.id,
          DepCityName: from.name,
          ArriveStationCode: to.code,
          ArriveStationSZM: to.code,
          ArrCityId: to.id,
          ArrCityName: to.name,
          SeatMsg: train.seatName,
          DepartDate: weekday(train.departs),
          ArriveDate: weekday(train.arrives),
          TripTip: trains.length > 1 ? `第${place + 1}程` : undefined,
          IsCommonlyUsed: used.some(({ productType, mainKey }) => productType === 6 && mainKey === train.trainNo),
        },
        IsNewTrain: train === oldTrain ? 2 : Number(!!isChanged),
        IsChangeTrain: Number(!!isChanged && train !== oldTrain),
        TicketGateDesc: isIssued ? train.gate : undefined,
        PassengerList: ticketHoldersOf(order, train === oldTrain ? [] : ticketButtons).map((passenger, index) =>
          ({ ...passenger, ...ticketOf(index) })),
      }
    }),
    TrainGrabServiceInfo: grabServiceOf(order),
  }
}

/** For the older details and the approver. */
export function trainOrderInfoOf(world: World, order: TrainOrder, buttons: OrderButton[], ticketButtons?: OrderButton[]): TrainOrderInfo {
  // Only the names and counts are needed from these lines; the policies themselves come from
  // `policiesOf`.
  const insurances = order.lines.filter(({ kind }) => kind === 'insurance')
  return {
    ...fieldsOf(world, order, buttons),
    ...trainFactsOf(world, order, ticketButtons),
    OrderStatus: statusOf(order).code,
    IsGrabOrder: !!order.details.isGrab,
    GrabTicketTask: grabTaskOf(order),
    Price: ['订单金额', '￥', String(totalOf(order))],
    InsuranceList: policiesOf(order),
    InsuranceNums: insurances.map(({ name, count }) => ({ InsuranceTypeName: name, InsuranceNum: count })),
  }
}
