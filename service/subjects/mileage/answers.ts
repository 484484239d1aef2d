/*
 * Records drives in a member's own car and answers the app's calls about them. A trip starts with
 * one stop, gathers more on the way, and takes its end stop before it can be computed. Computing
 * marks it as finished, and only then may the member start another or print this one. The calls
 * share the member's list of trips and change its objects in place, so their order matters: start,
 * insert, compute, then toll fees or printing.
 */
import {
  ComputeMileage,
  DelMilDetail,
  GetRuleConfig,
  HaveMileage,
  InsertMileageDetail,
  MileageList,
  NeedTravelBusiness,
  pointKinds,
  reminderCode,
  ResetMileage,
  SaveMileageOrder,
  SelMileageById,
  StartMileage,
  UpdateMileage,
  UpdateTollFees,
} from '../../../src/common/endpoints/car/mileage'
import { answer, ok, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import { route } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import { cityAt } from '../cities/cities'
import { asOrderCosts, objectionToCosts } from '../costs/costFields'
import { type Member, readableMembers } from '../members/members'
import { distanceOf, hasCost, hasEnded, monthAmount, newStop, priceStandard, recordOf, tripsOf } from './trips'

interface Call { world: World, member: Member }

const noSuchTrip = '里程记录不存在'
const outOfArea = () => refuse('当前位置不在私车公用的服务范围内', reminderCode)
const tripWithId = ({ world, member }: Call, id: number | string) => tripsOf(world, member).find(trip => trip.id === Number(id))
/**
 * A trip with its end recorded still counts as unfinished until it is computed.
 */
const unfinishedTrip = ({ world, member }: Call) => tripsOf(world, member).find(({ isComputed }) => !isComputed)
/**
 * Only 2 makes StartMileage insist on a travel application; enterprises not named here get 0.
 */
const needTravelOf = ({ enterprise }: Member) => ({ 1001: 1, 1015: 2 })[enterprise.index.EnterpriseId] ?? 0

function pointAt(placeId: string) {
  // The placeId is "longitude,latitude". A missing half becomes NaN, and a point for which cityAt
  // finds no city is treated as out of area.
  const [longitude = NaN, latitude = NaN] = placeId.split(',').map(Number)
  return cityAt(longitude, latitude) && { longitude, latitude }
}

answer(NeedTravelBusiness, (_, { member }) => ok({ needTravel: needTravelOf(member) }))

answer(GetRuleConfig, () => ok({
  rules: ['请在出发时开始行程，到达后结束行程。', '驾驶途中请勿操作手机。'],
  descriptions: ['里程按相邻两点间的驾车路线计算，绕行时请记录途径地点。', `每公里补贴${priceStandard}元，每月最多补贴${monthAmount}元。`],
}))

route('GET', '/agreement/own-car', ({ html }) => html(`<!doctype html><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>私车公用使用协议</title>
<body style="font: 15px/1.8 sans-serif; margin: 20px"><h3>私车公用使用协议</h3>
<p>员工因公使用私人车辆，应持有效驾驶证，车辆应已年检并投保。<p>补贴按实际记录的里程计算，违章罚款由驾驶人承担。`))

answer(HaveMileage, (_, call) => {
  const trip = unfinishedTrip(call)
  return ok(trip ? recordOf(call.world, call.member, trip) : null)
})

answer(SelMileageById, ({ mileageId }, { world, member }) => {
  // Reading reaches further than the other calls: an approver also finds the trips of members in
  // his enterprise, while changes search the caller's own list.
  const [record] = readableMembers(world, member).flatMap((owner) => {
    const trip = tripWithId({ world, member: owner }, mileageId)
    return trip ? recordOf(world, owner, trip) : []
  })
  return record ? ok(record) : refuse(noSuchTrip)
})

answer(StartMileage, ({ placeId, tripApplyId, tripApplyName, costCenterListV2 }, { world, member }) => {
  // Keeps at most one trip open through this call, which lets HaveMileage and ResetMileage look
  // for a single one.
  if (unfinishedTrip({ world, member })) return refuse('您有一段行程尚未结束', reminderCode)
  const objection = needTravelOf(member) === 2 && !tripApplyId ? '请选择出差申请单' : objectionToCosts(costCenterListV2)
  if (objection) return refuse(objection)
  const point = pointAt(placeId)
  if (!point) return outOfArea()
  const stop = newStop(world, 'start', point)
  // The trip takes the id of its first stop, so both answer to the same number.
  const trip = { id: stop.id, stops: [stop], isComputed: false, tripApplyId, tripApplyName, costCenterList: asOrderCosts(costCenterListV2) }
  tripsOf(world, member).push(trip)
  return ok(recordOf(world, member, trip))
})

answer(InsertMileageDetail, ({ mileageId, placeId, status }, call) => {
  const trip = tripWithId(call, mileageId)
  if (!trip) return refuse(noSuchTrip)
  if (hasEnded(trip)) return refuse('行程已记录目的地', reminderCode)
  const point = pointAt(placeId)
  if (!point) return outOfArea()
  trip.stops.push(newStop(call.world, Number(status) === pointKinds.end ? 'end' : 'via', point))
  return ok()
})

answer(DelMilDetail, ({ id }, { world, member }) => {
  for (const trip of tripsOf(world, member)) {
    const stop = trip.stops.find(stop => stop.id === Number(id))
    if (!stop) continue
    // The start has to stay, since the trip bears its id. An end can be taken back until the trip
    // is computed.
    if (stop.kind === 'start' || (stop.kind === 'end' && trip.isComputed)) return refuse('该地点不能删除')
    trip.stops = trip.stops.filter(other => other !== stop)
    return ok()
  }
  return refuse('该地点不存在')
})

// Leaving the application out clears it, because both fields default to an empty string.
answer(UpdateMileage, ({ id, tripApplyId = '', tripApplyName = '' }, call) => {
  const trip = unfinishedTrip(call)
  if (trip?.id !== id) return refuse(noSuchTrip)
  Object.assign(trip, { tripApplyId, tripApplyName })
  return ok()
})

answer(ResetMileage, ({ mileageId }, call) => {
  const trip = unfinishedTrip(call)
  if (trip?.id !== Number(mileageId)) return refuse(noSuchTrip)
  const trips = tripsOf(call.world, call.member)
  trips.splice(trips.indexOf(trip), 1)
  return ok()
})

/** Longer drives are taken to use a toll road. */
const tollFreeKilometres = 20

answer(ComputeMileage, ({ mileageId }, call) => {
  const trip = tripWithId(call, mileageId)
  if (!trip || !hasEnded(trip)) return refuse(trip ? '请先结束行程' : noSuchTrip)
  // A drive of 30 km gets 12, while one of exactly 20 km gets no fee at all. Computing again keeps
  // a fee that is already there, so the member's own correction survives.
  if (distanceOf(trip) > tollFreeKilometres) trip.tollFees ??= Math.round(distanceOf(trip) * 0.4)
  trip.isComputed = true
  return ok()
})

answer(UpdateTollFees, ({ mileageId, tollFees }, call) => {
  const trip = tripWithId(call, mileageId)
  // Undefined means that no toll road was assumed; a fee of 0 is a value and can still be changed.
  if (trip?.tollFees === undefined) return refuse('该记录没有过路费')
  // Once a cost has been made from the trip, a new fee would no longer agree with it.
  if (hasCost(call.world, call.member, trip)) return refuse('该记录已生成费用，不能修改')
  // Written as a negation so that NaN is refused along with negative amounts.
  if (!(Number(tollFees) >= 0)) return refuse('过路费金额有误')
  trip.tollFees = Number(tollFees)
  return ok()
})

answer(MileageList, ({ pageNum, pageSize, isGenerateExpenses }, { world, member }) => {
  // The filter returns a new array, so reversing it leaves the stored order alone. Without
  // isGenerateExpenses the list holds the trips that have no cost yet.
  const all = tripsOf(world, member).filter(trip => hasCost(world, member, trip) === !!Number(isGenerateExpenses)).reverse()
  return ok({ total: all.length, records: pageOf(all, Number(pageNum), Number(pageSize)).map(trip => recordOf(world, member, trip)) })
})

// The length is tested first because every is true for an empty list. Ids 12 and 15 end the
// address with "12-15".
answer(SaveMileageOrder, ({ mileageIds }, call) => mileageIds.length && mileageIds.every(id => tripWithId(call, id)?.isComputed)
  ? ok(`https://print.example/mileage/${mileageIds.join('-')}`)
  : refuse('未完成的行程不能打印'))
