/*
 * Answers the searches for direct trains and for journeys with one transfer, and the requests for
 * the tickets of a train or of both legs. The searches turn station codes into cities, collect the
 * candidates and leave filtering, sorting and the filter lists to `narrow`. The ticket requests
 * look the train up again through `trainAsked`, so one that can no longer be booked is noticed
 * there.
 */
import { GetTrainList, SearchTransferTrains, type TransferRoute } from '../../../src/common/endpoints/train/search'
import { GetTrainDetail, SearchTransferTrainTicket, type TicketListParams } from '../../../src/common/endpoints/train/tickets'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import type { Member } from '../members/members'
import { railAccountOf } from '../railAccounts/accounts'
import { narrow, placeFilter } from './filters'
import { findTrain, grabPackages, ticketsOf, trainNoInfoOf } from './tickets'
import { cityWithCode, trainsOf } from './trains'
import { transfersBetween, transferTicketsOf, waitOf } from './transfers'

const isOftenUsed = (world: World, member: Member, TrainNo: string) =>
  frequentlyUsedOf(world).of(member).used.some(({ productType, mainKey }) => productType === 6 && mainKey === TrainNo)

/** The `pageType` of a ticket's change, for which nothing can be grabbed. */
const forChange = 3

answer(GetTrainList, (search, { world, member }) => {
  const [from, to] = [search.DepartStationCode, search.ArriveStationCode].map(cityWithCode)
  if (!from || !to) return refuse('请选择出发地和目的地')
  // Each train and seat is copied with its changes, so the objects that `between` returned are not
  // altered by one member's search.
  const trains = trainsOf(world).between(from, to, search.DepartDate).map(train => ({
    ...train,
    SaleDateTime: undefined,
    trainSeatList: train.trainSeatList.map(seat => ({ ...seat, IsGrabed: seat.IsGrabed && search.pageType !== forChange })),
    IsCommonlyUsed: isOftenUsed(world, member, train.TrainNo),
  }))
  // The filter lists are made here, before the answer drops trains that are not commonly used.
  // They can therefore name stations that no train in the final list has.
  const { rows, lists } = narrow(trains, search, { trainsOf: train => [train], onlyWithTickets: !!search.IsOnlyHaveTicket })

  return okFields({
    TrainResponse: {
      DepartStationName: from.name,
      ArriveStationName: to.name,
      TrainList: rows.filter(train => !search.IsCommonlyUsed || train.IsCommonlyUsed),
      TrainFilter: lists,
    },
  })
})

/**
 * The wait is in minutes and becomes the number of an entry in `TransferTimeList`: 45 gives 1, 60
 * still gives 1, 61 gives 2, and 150 is 3, as is anything longer.
 */
const waitEntry = ({ Segments: [first, second] }: TransferRoute) => [Math.min(Math.ceil(waitOf(first!, second!) / 60), 3)]

answer(SearchTransferTrains, (search, { world, member }) => {
  const [from, to] = [search.DepartStationCode, search.ArriveStationCode].map(cityWithCode)
  if (!from || !to) return refuse('请选择出发地和目的地')
  const routes = transfersBetween(world, from, to, search.DepartDate)
  // Both legs are handed over as the trains of a row, so a route passes the ticket and type
  // filters only if each of its trains does.
  const { rows, lists } = narrow(routes, search, {
    trainsOf: route => route.Segments,
    onlyWithTickets: !!search.FilterRecommendList?.includes(1),
    more: [
      placeFilter('TransferCityList', routes, route => route.Segments[0]!.ArrCityName, search.TransferCityList),
      { list: 'TransferTimeList', names: ['1小时内', '1-2小时', '2小时以上'], chosen: search.TransferTimeList ?? [], entriesOf: waitEntry },
    ],
  })
  // `HasDG` looks at the routes left after filtering, and one G or D train on either leg is
  // enough.
  return okFields({
    TrainList: rows,
    HasDG: rows.some(({ Segments }) => Segments.some(({ TrainNo }) => /^[GD]/.test(TrainNo))),
    TrainFilterResponse: lists,
    IsNeed12306Verify: !railAccountOf(world, member),
  })
})

/** A train whose tickets can be listed. */
function trainAsked(world: World, { TrainId, DepartStationCode, ArriveStationCode, DepartDate }: TicketListParams) {
  const train = findTrain(world, { TrainId, DepCode: DepartStationCode, ArrCode: ArriveStationCode, DepDate: DepartDate })
  // A train without a price has no tickets to list and is treated like one that was not found.
  return train?.Price ? train : undefined
}

answer(GetTrainDetail, (params, { world, member }) => {
  // `PageType` and `pageType` are two different parameters: the first tells whether the order form
  // is asking, the second whether the tickets are for a change.
  const train = trainAsked(world, params)
  // The order form asks for other days of its train, and can offer another one.
  if (!train) return params.PageType === 1 ? okFields({ TrainDetailInfo: {} }) : refuse('该车次已发车或停运，请重新查询')
  return okFields({
    TrainDetailInfo: {
      TrainNoInfo: { ...trainNoInfoOf(train), IsCommonlyUsed: Number(isOftenUsed(world, member, train.TrainNo)) },
      TicketList: ticketsOf(world, train).map(ticket => ({ ...ticket, IsGrabed: ticket.IsGrabed && params.pageType !== forChange })),
      IncrementInfos: grabPackages,
    },
  })
})

answer(SearchTransferTrainTicket, ({ Segments }, { world }) => {
  const [first, second] = Segments.map(leg => trainAsked(world, leg))
  // One missing leg refuses the whole journey, since half a connection is of no use.
  return first && second ? okFields(transferTicketsOf(world, first, second)) : refuse('该中转方案已不可预订，请重新选择')
})
