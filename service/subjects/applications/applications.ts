/*
 * Makes a world's travel applications, keeps them in step with its bookings and tells whom and
 * which days they cover. `storeOf` holds the list, with days counted from the world's clock. Read
 * it through `applicationsOf`, which first writes into the stored objects what a booking has
 * changed. `mismatchOf` compares one trip with a booking, and `asTravelApplication` builds the
 * endpoint's answer on it, including the reason why a trip does not fit.
 */
import dayjs, { type Dayjs } from 'dayjs'
import type { ApplicationsParams, TravelApplication } from '../../../src/common/endpoints/applications/applications'
import { type World, worldPart } from '../../machinery/world'
import { type Member, membersOf, ownNumber } from '../members/members'
import { people, type Person } from '../members/people'
import { isBooked } from '../orders/orders'
import { colleagueId } from '../travellers/staff'

export interface Trip {
  from: string
  to: string
  /** "YYYY-MM-DD" */
  start: string
  /**
   * Still covered, as is the first day. Both are compared as text, so the form with leading zeros
   * matters.
   */
  end: string
  vehicle: string
  /**
   * Lets transport be booked towards `from` as well, for the way back.
   */
  isReturn: boolean
}

export interface Application {
  /** Its `ProcessInstanceId`, and its number as a bill. */
  no: string
  /** Whom it covers, the applicant first. */
  travellers: { CustomerId: string, Name: string }[]
  /** They only go along, and are not covered. */
  companions: string
  reason: string
  costCenter?: string
  /** The place of its own cost centre, or project, among the enterprise's. Without one it is charged as any trip. */
  chargedTo?: number
  trips: Trip[]
  state: 'approved' | 'rejected' | 'revoked' | 'done'
  createdAt: Dayjs
  /** To other days, after something was booked with it. */
  isMoved?: boolean
  /** Where it covers one product alone, which can be booked once. */
  productType?: number
  /**
   * Set by `applicationsOf` on every read, and only where there is a `productType`; elsewhere it
   * stays undefined and counts as false.
   */
  isUsedUp?: boolean
}

/**
 * Product types as the bookings send them in `ProductType`.
 */
const [hotel, flight, train] = [1, 5, 6]
const pastTrips = ['杭州', '广州', '成都', '南京']

/** Of the application that every member has with this serial number. */
export const ownApplicationNo = (world: World, member: Member, serial: number) =>
  `SQ2026${String(ownNumber(world, member, serial)).padStart(4, '0')}`

const storeOf = worldPart((world): Application[] => {
  const now = world.clock.now()
  const day = (days: number) => now.add(days, 'day').format('YYYY-MM-DD')
  const named = (...names: string[]) => names.map(Name => ({ CustomerId: colleagueId(Name), Name }))
  const { all } = membersOf(world)
  const asTraveller = ({ MemberId, customer }: Member) => ({ CustomerId: MemberId, Name: customer.CustomerName })
  const member = (person: Person) => [asTraveller(all.find(member => member.person === person)!)]

  type Route = [from: string, to: string, startsIn: number, endsIn: number]
  // `own` is spread last and so replaces any default, the trips included. The application is made
  // two days before the trip or before today, whichever is earlier: a start in 3 days gives -2, a
  // start 10 days ago gives -12.
  const made = (serial: number, reason: string, [from, to, startsIn, endsIn]: Route, own: Partial<Application> = {}): Application => ({
    no: `SQ2026${String(serial).padStart(4, '0')}`,
    travellers: [],
    companions: '',
    reason,
    trips: [{ from, to, start: day(startsIn), end: day(endsIn), vehicle: to === '上海' ? '火车' : '飞机', isReturn: true }],
    state: 'approved',
    createdAt: now.add(Math.min(startsIn, 0) - 2, 'day'),
    ...own,
  })
  // Calls `made` anew for every member, so that no two share a trip or a list of travellers, both
  // of which may change later. The number and the travellers come after the spread, to replace
  // those of `made`.
  const madeForAll = (...[serial, ...terms]: Parameters<typeof made>) =>
    all.map(member => ({ ...made(serial, ...terms), no: ownApplicationNo(world, member, serial), travellers: [asTraveller(member)] }))

  const applications = [
    ...madeForAll(1, '北京客户拜访', ['上海', '北京', 3, 5], { companions: '林晓' }),
    made(2, '深圳展会布展', ['上海', '深圳', 8, 9], { travellers: member(people.applicant) }),
    made(3, '上海门店巡检', ['杭州', '上海', 0, 30], { travellers: named('孙悦'), costCenter: '华东渠道项目' }),
    made(4, '上海客户驻场', ['南京', '上海', 0, 30], { travellers: named('钱程') }),
    made(5, '上海新品发布会', ['杭州', '上海', 0, 30], { travellers: named('孙悦', '钱程'), companions: '张敏', chargedTo: 2 }),
    made(6, '成都供应商考察', ['上海', '成都', 12, 14], { travellers: named('孙悦') }),
    made(7, '北京合同签署', ['上海', '北京', 3, 5], { travellers: member(people.commuter), chargedTo: 2 }),
    made(91, '华东客户巡访', ['上海', '杭州', 0, 1], {
      travellers: member(people.privileged),
      companions: '林晓',
      trips: [['上海', '杭州'], ['杭州', '南京'], ['南京', '上海']].map(([from, to], index) =>
        ({ from: from!, to: to!, start: day(index), end: day(index + 1), vehicle: '火车', isReturn: false })),
    }),
    ...Array.from({ length: 12 }, (_, index) => index).flatMap((index) => {
      // The cities take turns: index 3 goes to the last of the four, index 4 to the first again.
      // Each trip lies a week before the previous one, so index 2 runs from day -24 to day -22.
      const to = pastTrips[index % pastTrips.length]!
      // Only the first three differ; from index 3 on the tuple has no entry and the trip is done.
      const state = (['done', 'rejected', 'revoked'] as const)[index] ?? 'done'
      const own = { state, chargedTo: to === '南京' ? 2 : undefined }
      return madeForAll(101 + index, `${to}项目回访`, ['上海', to, -10 - index * 7, -8 - index * 7], own)
    }),
  ]
  // Variations go by the application's number. Travellers are added at the end, as the first one
  // has to remain the applicant.
  for (const application of applications) {
    if (world.has('application: no reason', application.no)) application.reason = ''
    // Some applications name this colleague already, and he must not be listed twice.
    const hasRoom = !covers(application, colleagueId('钱程'))
    if (hasRoom && world.has('application: a colleague along', application.no)) application.travellers.push(...named('钱程'))
    // The first trip's vehicle decides the product, 5 for a plane and 6 for anything else.
    const [{ vehicle }] = application.trips as [Trip]
    if (world.has('application: for one product', application.no)) application.productType = vehicle === '飞机' ? flight : train
    if (world.has('application: a guest along', application.no)) application.travellers.push({ CustomerId: '', Name: '刘洋' })
  }
  return applications
})

/** The newest first; a travel bill joins them once it is approved. Only approved ones can be booked under. */
export function applicationsOf(world: World) {
  const applications = storeOf(world)
  // Runs on every read and changes the stored objects, so that bookings made since the last read
  // count.
  for (const application of applications) {
    const { no, trips, isMoved, productType } = application
    // Worked out afresh each time, so it follows `isBooked` in both directions.
    if (productType) application.isUsedUp = isBooked(world, no)
    // Without the check of `isMoved` each read would move the trips by another week.
    if (isMoved || !world.has('application: moved after a booking', no) || !isBooked(world, no)) continue
    const later = (day: string) => dayjs(day).add(7, 'day').format('YYYY-MM-DD')
    // Both ends move by 7 days, so a trip of the 5th to the 7th becomes one of the 12th to the
    // 14th and the existing booking may no longer fit it.
    Object.assign(application, { isMoved: true, trips: trips.map(trip => ({ ...trip, start: later(trip.start), end: later(trip.end) })) })
  }
  return applications
}

/**
 * Without an id nothing is found, as every application has a number.
 */
export const applicationWithId = (world: World, id?: string) => applicationsOf(world).find(({ no }) => no === id)

export const covers = ({ travellers }: Application, CustomerId?: string) => travellers.some(person => person.CustomerId === CustomerId)

export type Booked = Pick<ApplicationsParams, 'ProductType' | 'TravelDate' | 'BackDate' | 'DstCity'>

/** Why the trip does not cover a booking; empty when it does. */
export function mismatchOf({ from, to, start, end, isReturn }: Trip, { ProductType, TravelDate, BackDate, DstCity }: Booked) {
  // On a return trip a flight or train may head for either end, while a hotel can only be where
  // the trip goes.
  const destinations = isReturn && ProductType !== hotel ? [to, from] : [to]
  // A booking without a city passes. The names are compared by their beginning, so "上海市" fits a
  // trip to "上海".
  if (DstCity && !destinations.some(city => DstCity.startsWith(city))) return `出差单的目的城市是${to}，与本次预订不符`
  // Days come with and without a time, leading zeros or slashes.
  const days = [TravelDate, BackDate].flatMap(date => date?.match(/\d+/g)?.slice(0, 3).map(part => part.padStart(2, '0')).join('-') ?? [])
  // Padded days sort as text just as they do in time: "2026/3/5 10:00" has become "2026-03-05".
  // Missing dates were dropped above, so a booking without dates fits any trip.
  return days.some(day => day < start || day > end) ? '预订日期不在出差单的日期内' : ''
}

/**
 * With nothing booked yet every trip matches, unless the application is used up.
 */
export function asTravelApplication(application: Application, member: Member, booked: Booked = {}): TravelApplication {
  // The first traveller gives both customer ids, so the list must not be empty.
  const { no, reason, companions, costCenter, trips, travellers: TravelPassengers } = application
  // A `ProductType` of 0 means that the application is not tied to one product.
  const { productType: ProductType = 0, isUsedUp = false } = application
  return {
    ProcessInstanceId: no,
    BusinessNo: no.replace('SQ', 'CC'),
    ProductType,
    BusinessTripReason: reason,
    CustomerId: TravelPassengers[0]!.CustomerId,
    TravelCustomerId: TravelPassengers[0]!.CustomerId,
    DepartmentName: member.enterprise.department,
    TravelPassengers,
    TravelPassenger: TravelPassengers.map(({ Name }) => Name).join('、'),
    TogetherPassengers: companions,
    CostCenter: costCenter,
    IsMatchTravel: !isUsedUp && trips.some(trip => !mismatchOf(trip, booked)),
    TravelList: trips.map((trip, index) => ({
      Name: `行程${index + 1}`,
      ProductType,
      IsExpired: isUsedUp,
      MatchErrorTips: isUsedUp ? '出差单已用于预订' : mismatchOf(trip, booked),
      Values: Object.entries({
        出发城市: trip.from,
        目的城市: trip.to,
        开始时间: trip.start,
        结束时间: trip.end,
        单程往返: trip.isReturn ? '往返' : '单程',
        交通工具: trip.vehicle,
      }).map(([Name, Value]) => ({ Name, Value })),
    })),
  }
}
