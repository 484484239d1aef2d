import dayjs from 'dayjs'
import { type EstimatedCost, type EstimatedTrip, getBudgetForTravellers } from '../../../src/common/endpoints/bills/create'
import { answer, ok, refuse } from '../../machinery/answer'
import { vehicleNames } from '../bills/applications'
import { cities, distance } from '../cities/cities'
import { departmentsOf } from '../members/departments'

/** Yuan for a journey and for each of its kilometres, by vehicle. */
const fares: Partial<Record<number, [base: number, perKm: number]>> = { 1: [300, 0.7], 2: [20, 0.5], 4: [20, 1] }
const night = 400
const roundTrip = 2
/** What is left of each department's budget. 行政部 has next to nothing, and those not named have none. */
const budgets: Partial<Record<number, number>> = { 11: 50_000, 12: 20_000, 13: 30_000, 14: 500 }

function costsOf(trip: EstimatedTrip, includeHotel: boolean): EstimatedCost[] {
  const [from, to] = [trip.depCityName, trip.arrCityName].map(name => cities.find(city => name.startsWith(city.name)))
  const [start, end] = [dayjs(trip.depDateTime), dayjs(trip.arrDateTime)]
  const fare = fares[trip.vehicleType]
  const journey = (day: dayjs.Dayjs, ...route: string[]): EstimatedCost => ({
    productTypeDesc: trip.travelToolValue || vehicleNames[trip.vehicleType] || '',
    travelDepartureDateDesc: day.format('M月D日'),
    productInfo: route.join('-'),
    ...fare && from && to ? { travelAmount: Math.round((fare[0] + fare[1] * distance(from, to)) / 10) * 10 } : { travelErrorDesc: '暂无法预估' },
  })
  const costs = [journey(start, trip.depCityName, trip.arrCityName)]
  if (trip.isSupportBack === roundTrip) costs.push(journey(end, trip.arrCityName, trip.depCityName))
  const nights = end.diff(start, 'day')
  if (includeHotel && nights > 0) {
    const productInfo = `${trip.arrCityName} ${nights}晚`
    costs.push({ productTypeDesc: '酒店', travelDepartureDateDesc: start.format('M月D日'), productInfo, travelAmount: nights * night })
  }
  return costs
}

answer(getBudgetForTravellers, ({ travelInfos, travelPassengers, includeHotel, budgetDepartmentId }, { member }) => {
  if (!travelInfos.length) return refuse('请先设置行程')
  const department = departmentsOf(member.enterprise).find(({ DepartmentId }) => DepartmentId === budgetDepartmentId)
  const budget = budgets[budgetDepartmentId ?? 0]
  const travellerBudgetTags = travelInfos
    .map(trip => ({ tagDesc: `行程${trip.travelInfoIndex}`, travellerBudgetDetails: costsOf(trip, includeHotel) }))
  const total = travellerBudgetTags.flatMap(tag => tag.travellerBudgetDetails).reduce((sum, cost) => sum + (cost.travelAmount ?? 0), 0)
  const remaining = department && budget
    ? { budgetName: `${department.DepartmentName}年度差旅预算`, remainingAmount: budget, remainingDesc: total > budget ? '预算不足' : '' }
    : { remainingDesc: '未设置预算' }
  return ok({
    travellerBudgetInfos: travelPassengers
      .filter((one, index) => travelPassengers.findIndex(({ customerId }) => customerId === one.customerId) === index)
      .map(({ passengerName = '' }) => ({ passengerName, estimatedTotalAmount: total, travellerBudgetTags, ...remaining })),
  })
})
