import type { Dayjs } from 'dayjs'
import { costSourceTypes } from '../../../src/common/endpoints/bills/costs'
import { type MileagePoint, type MileageRecord, mileageStates } from '../../../src/common/endpoints/car/mileage'
import type { CostAttribution } from '../../../src/common/endpoints/orders/detail'
import { type World, worldPart } from '../../machinery/world'
import { addCost, allowanceSource, costOfRecord, fixedCosts, sumOf } from '../accountBook/store'
import { ownApplicationNo } from '../applications/applications'
import { cityAt, cityNamed, distance, moved, type Point } from '../cities/cities'
import { nearestArea } from '../hotels/places'
import { type Member, memberPart, ownNumber } from '../members/members'
import { people } from '../members/people'
import { toCents } from '../subsidies/standards'

export interface Stop extends Point {
  id: number
  kind: MileagePoint['placeStatus']
  at: Dayjs
}

export interface Trip {
  id: number
  /** The start first, the destination last. */
  stops: Stop[]
  isComputed: boolean
  tollFees?: number
  tripApplyId: string | number
  tripApplyName: string
  costCenterList: CostAttribution[]
}

export const priceStandard = 1.2
export const monthAmount = 1000
/** Roads are this much longer than the straight line. */
const detour = 1.3
const topSpeed = 150
const timeFormat = 'YYYY-MM-DD HH:mm:ss'

const idsOf = worldPart(() => ({ stop: 30000 }))
export const newStop = (world: World, kind: Stop['kind'], { longitude, latitude }: Point, at = world.clock.now()): Stop =>
  ({ id: ++idsOf(world).stop, kind, longitude, latitude, at })

/** The oldest first: a long drive over the monthly cap, two that are costs, and 24 more. */
export const tripsOf = memberPart((world, member): Trip[] => {
  const { enterprise, person } = member
  if (enterprise.index.EnterpriseId === 1002) return []
  const office = cityNamed('上海')
  const trip = (number: number, daysAgo: number, minutes: number, points: Point[], own: Partial<Trip> = {}): Trip => {
    const start = world.clock.now().subtract(daysAgo, 'day').hour(8).minute(10).second(0)
    const way = world.has('mileage: nowhere', person.phone, number) ? [office] : points
    const stops = [office, ...way].map((point, index) =>
      newStop(world, index ? index < way.length ? 'via' : 'end' : 'start', point, start.add(index * minutes, 'minute')))
    const members = [{ passengerName: person.name, items: [{ selectName: enterprise.department }] }]
    const costCenterList = [{ modelName: '成本中心', members }]
    return { id: ownNumber(world, member, number), stops, isComputed: true, tripApplyId: '', tripApplyName: '', costCenterList, ...own }
  }
  const under = (serial: number, name: string) => ({
    tripApplyId: ownApplicationNo(world, member, serial).replace('SQ', 'CC'),
    tripApplyName: world.has('mileage: application without a reason', person.phone, serial) ? '' : name,
  })
  const doubtful = [moved(office, -70, 20), moved(office, -12, 6)]
  return [
    trip(3001, 140, 600, [cityNamed('武汉')], { tollFees: 380 }),
    ...Array.from({ length: 21 }, (_, index) =>
      trip(3002 + index, 95 - index * 3, 45, [moved(office, 14 - index * 1.5, index % 2 ? 9 : -11)])),
    trip(3023, 30, 50, [moved(office, 21, -8)], under(104, '南京项目回访')),
    trip(3024, 29, 40, [moved(office, -9, 13)], under(104, '南京项目回访')),
    trip(3025, 10, 20, doubtful, under(101, '杭州项目回访')),
    trip(3026, 9, 35, [moved(office, -13, -4)], under(101, '杭州项目回访')),
    trip(3027, 8, 42, [moved(office, 10, -3), moved(office, 28, -9)], { ...under(101, '杭州项目回访'), tollFees: 20 }),
    ...person === people.approver ? [trip(3028, 0, 20, doubtful, { isComputed: false })] : [],
  ]
})

function placeNameOf(point: Point) {
  const city = cityAt(point.longitude, point.latitude)!
  const area = nearestArea(city, point)
  return `${city.name}${area.district}${area.name}`
}

const kilometresTo = (stop: Stop, before?: Stop) => before ? distance(before, stop) * detour : 0

function pointOf(stop: Stop, before?: Stop): MileagePoint {
  const hours = Math.max(stop.at.diff(before?.at, 'minute'), 1) / 60
  return {
    id: stop.id,
    placeStatus: stop.kind,
    placeName: placeNameOf(stop),
    placeId: `${stop.longitude.toFixed(6)},${stop.latitude.toFixed(6)}`,
    createTime: stop.at.format(timeFormat),
    speedExceptionReason: stop.kind === 'via' && kilometresTo(stop, before) / hours > topSpeed ? `到达该途经点的时速超过${topSpeed}公里` : undefined,
  }
}

export const distanceOf = ({ stops }: Trip) =>
  Math.round(stops.reduce((sum, stop, index) => sum + kilometresTo(stop, stops[index - 1]), 0) * 10) / 10
const feeOf = (trip: Trip) => toCents(distanceOf(trip) * priceStandard)
const claimOf = (trip: Trip) => sumOf([feeOf(trip), trip.tollFees])

function allowanceOf(world: World, member: Member, trip: Trip) {
  const earlier = tripsOf(world, member).filter(({ id, stops }) => id < trip.id && stops[0]!.at.isSame(trip.stops[0]!.at, 'month'))
  return Math.min(claimOf(trip), Math.max(toCents(monthAmount - sumOf(earlier.map(claimOf))), 0))
}

export const hasEnded = ({ stops }: Trip) => stops.at(-1)!.kind === 'end'
export const hasCost = (world: World, member: Member, { id }: Trip) => !!costOfRecord(world, member, costSourceTypes.mileage, id)

export function recordOf(world: World, member: Member, trip: Trip): MileageRecord {
  const { id, stops, tripApplyId, tripApplyName, costCenterList, tollFees } = trip
  const points = stops.map((stop, index) => pointOf(stop, stops[index - 1]))
  const end = points.find(({ placeStatus }) => placeStatus === 'end')
  const allowanceAmount = allowanceOf(world, member, trip)
  return {
    ...{ id, tripApplyId, tripApplyName, costCenterList },
    status: trip.isComputed ? mileageStates.computed : end ? mileageStates.ended : mileageStates.recording,
    scgyMileageDetailList: points,
    time: stops[0]!.at.format('YYYY年M月D日'),
    startPlace: points[0]!.placeName,
    startTime: points[0]!.createTime,
    endPlace: end?.placeName ?? '',
    endTime: end?.createTime,
    isGenerateExpenses: Number(hasCost(world, member, trip)),
    ...trip.isComputed && {
      ...{ priceStandard, monthAmount, tollFees, allowanceAmount },
      drivingDistance: distanceOf(trip),
      mileageFees: feeOf(trip),
      isContainTollFees: Number(tollFees !== undefined),
      isLimitPrice: 1,
      isExcess: allowanceAmount < claimOf(trip),
      printUrl: `https://print.example/mileage/${id}`,
    },
  }
}

allowanceSource(costSourceTypes.mileage, (world, member) =>
  tripsOf(world, member).filter(({ isComputed }) => isComputed).map(trip => recordOf(world, member, trip)))

fixedCosts('mileage', (world, member) => {
  const trips = tripsOf(world, member).slice(1, 3)
  if (!trips.length) return
  const amount = sumOf(trips.map(trip => allowanceOf(world, member, trip)))
  const payDate = trips.at(-1)!.stops[0]!.at.format('YYYY-MM-DD')
  addCost(world, member, { category: '里程补贴', amount, payDate, remark: '市内客户拜访', recordIds: trips.map(({ id }) => id) })
})
