/*
 * Supplies ready-made flight orders in two sets, one for changes and refunds and one for lists,
 * approvals and other states. Small builders make flights, then a trip with its price lines, and
 * spreads add booker, state, travellers or notices before fix stores the draft under a set number.
 * Departures and creation times are given as offsets in days or minutes, not as dates. In the
 * first set, flags that the world holds for an order number can turn its flight into a missed,
 * moved or cancelled one, or put a flown way out before it.
 */
import type { Dayjs } from 'dayjs'
import type { ChangeNotice } from '../../../src/common/endpoints/flight/order'
import { fixing } from '../orders/fixing'
import { fixedOrders } from '../orders/orders'
import type { PriceLine } from '../orders/record'
import type { Airport, BookedFlight, FlightTrip } from './product'

/**
 * The airports are shared by reference among all flights built here, so they must not be modified
 * in place. Two of them lie in Shanghai, which makes the city alone no key.
 */
const shanghai: Airport = { city: '上海', name: '虹桥机场', code: 'SHA', terminal: 'T2' }
const beijing: Airport = { city: '北京', name: '首都机场', code: 'PEK', terminal: 'T2' }
const shenzhen: Airport = { city: '深圳', name: '宝安机场', code: 'SZX', terminal: 'T3' }
const xian: Airport = { city: '西安', name: '咸阳机场', code: 'XIY', terminal: 'T3' }
const urumqi: Airport = { city: '乌鲁木齐', name: '天山机场', code: 'URC', terminal: 'T2' }
const pudong: Airport = { city: '上海', name: '浦东机场', code: 'PVG', terminal: 'T1' }
const hongKong: Airport = { city: '香港', name: '国际机场', code: 'HKG', terminal: 'T1' }
const singapore: Airport = { city: '新加坡', name: '樟宜机场', code: 'SIN', terminal: 'T3' }
/**
 * In minutes, the unit that ago is given: ago(day + 10) is one day and ten minutes back.
 */
const day = 24 * 60

/**
 * Arrival follows from the duration, so only the departure has to be set: 09:00 with the default
 * 140 minutes lands at 11:20. A discount of 8.5 means 85% of the full fare.
 */
const flight = (flightNo: string, from: Airport, to: Airport, departs: Dayjs, minutes = 140): BookedFlight =>
  ({ flightNo, airline: '东方航空', from, to, departs, arrives: departs.add(minutes, 'minute'), cabin: '经济舱', discount: 8.5 })

/**
 * The lines are for one passenger. The fare covers the whole trip, while the tax line counts
 * flights: a round trip at 1960 comes to 1960 + 2 × 70 = 2100.
 */
function trip(way: FlightTrip['way'], fare: number, ...flights: FlightTrip['flights']) {
  const lines: PriceLine[] = [
    { kind: 'airFare', name: '成人票', price: fare, count: 1 },
    { kind: 'airFare', name: '机建燃油', price: 70, count: flights.length },
  ]
  return { product: 'flight' as const, details: { way, flights }, lines }
}

/** The same way could have been flown for `fare`, an hour and a half earlier. */
function dearerThan(fare: number, booked: ReturnType<typeof trip>) {
  // Keeps each flight's duration and the last three digits of its number: MU5105 at 10:00 becomes
  // MU9105 at 08:30.
  const flights = booked.details.flights.map(({ flightNo, from, to, departs, arrives }) =>
    flight(`MU9${flightNo.slice(-3)}`, from, to, departs.subtract(90, 'minute'), arrives.diff(departs, 'minute')))
  // The cast is needed because map returns a plain array, while a trip's flights must have at
  // least one element.
  return { ...booked, details: { ...booked.details, cheapest: { fare, flights: flights as FlightTrip['flights'] } } }
}

/**
 * A notice does more than inform: once it is set on an order, isFree waives the refund fee for the
 * reason that the airline changed the flight. The shorter one for a cancelled flight has the same
 * effect.
 */
const moved = {
  Tips: '您的航班起飞时间已调整，请留意最新时间',
  Content: ['因航班计划调整，您的航班起飞时间由11:20调整为12:50。', '由此给您带来的不便，我们深表歉意。'],
  ChangeSmsContentQas: [
    { Question: '新的时间不合适怎么办？', Answer: ['申请改签时选择“因航班延误或取消”，可免费改签至其他航班的经济舱。'] },
    { Question: '不想出行了怎么办？', Answer: ['申请退票时选择“因航班延误或取消”，不收取退票手续费。'] },
  ],
  Remark: '最终以航空公司通知为准。',
}

const cancelled = { Tips: '您的航班已取消', Content: ['因天气原因，您的航班已取消。'] }

fixedOrders('flight changes', (fix, world) => {
  const { at, ago, by } = fixing(world)
  // Orders take travellers from the front of this list, so the order matters: the one who has
  // checked in appears only in an order for three.
  const party = [
    { name: '沈青', identityNo: '310101********1037' },
    { name: '张敏', identityNo: '310104********2046' },
    { name: '刘洋', identityNo: '320102********3051', isCheckedIn: true },
  ]
  // The line counts are replaced by the number of travellers, which fits because the trip has one
  // flight. Each person is copied, so marking a traveller as refunded leaves the party untouched,
  // and the fare in the ticket number keeps numbers of differently priced orders apart.
  function issued(count: number, fare: number, booked: BookedFlight) {
    const { lines, ...rest } = trip('oneWay', fare, booked)
    return {
      ...by('owner'),
      ...rest,
      state: 'confirmed' as const,
      createdAt: ago(2 * day),
      lines: lines.map(line => ({ ...line, count })),
      travellers: party.slice(0, count).map((person, index) => ({ ...person, identityName: '身份证', ticketNo: `781-${fare}041790${index}` })),
    }
  }
  const morning = (days: number) => flight('MU5103', shanghai, beijing, at(days, '09:00'))
  // A missed flight is simply one that left yesterday.
  const dayOf = (no: string, days: number) => world.has('flight: missed', no) ? -1 : days
  const shared = { ...flight('MU3608', shanghai, beijing, at(6, '12:50'), 210), operatedAs: 'HU7608', stopCity: '临沂' }
  const withNotice = <Draft extends { details: FlightTrip }>(draft: Draft, notice?: ChangeNotice) =>
    ({ ...draft, details: { ...draft.details, notice } })
  const wayOut = flight('MU5102', beijing, shanghai, at(-3, '18:00'))
  // Puts the flown flight first, where directionsOf takes it for the way out. The price lines stay
  // as they are, so a fare of 730 now covers two directions at 365 each.
  function withWayOut<Draft extends { details: FlightTrip }>(no: string, draft: Draft): Draft {
    if (!world.has('order: the way out is over', no)) return draft
    return { ...draft, details: { ...draft.details, way: 'roundTrip', flights: [wayOut, ...draft.details.flights] } }
  }
  // When both flags are set, the cancellation wins.
  const newsOf = (no: string) => world.has('flight: cancelled', no) ? cancelled : world.has('flight: moved', no) ? moved : undefined

  fix('F20260401', withWayOut('F20260401', withNotice(issued(3, 730, morning(dayOf('F20260401', 3))), newsOf('F20260401'))))
  fix('F20260402', withWayOut('F20260402', withNotice(issued(2, 560, shared), moved)))
  const insured = issued(1, 900, morning(dayOf('F20260403', 10)))
  // The push affects this order alone, since issued maps the lines to a new array.
  insured.lines.push({ kind: 'insurance', name: '航空意外险', price: 30, count: 1 })
  // The explicit undefined overrides any business data from by('owner'), so no enterprise reason
  // is demanded for giving up the flight.
  fix('F20260403', { ...insured, business: undefined })
  fix('F20260404', { ...by('owner'), createdAt: ago(3), ...trip('oneWay', 900, morning(14)) })
  const abroad = issued(2, 980, flight('MU501', pudong, hongKong, at(20, '19:05'), 170))
  fix('F20260405', { ...withNotice(abroad, moved), isInternational: true, earnedPoints: 20 })
})

fixedOrders('flights', (fix, world) => {
  const { at, ago, by, level } = fixing(world)
  const issued = { ...by('traveller'), state: 'confirmed' as const }
  // A function, so that each order gets its own details and lines; a refund later pushes to an
  // order's lines. The flight leaves at 22:00 and lands at 00:20 the next day.
  const lateFlight = () => trip('oneWay', 1110.5, flight('MU5129', shanghai, beijing, at(3, '22:00')))

  fix('F20260001', { ...issued, createdAt: ago(2), ...lateFlight() })
  fix('F20260002', {
    ...issued,
    createdAt: ago(day + 10),
    ...trip('roundTrip', 1960, flight('MU5331', shanghai, shenzhen, at(8, '08:30')), flight('MU5348', shenzhen, shanghai, at(9, '18:15'))),
  })
  fix('F20260003', {
    ...issued,
    createdAt: ago(day + 20),
    ...trip('connecting', 1680, flight('MU2152', shanghai, xian, at(16, '07:50')), flight('MU2393', xian, urumqi, at(16, '13:20'), 215)),
  })
  // Twelve finished trips, eight days apart: index 0 flew 12 days ago as F20260101 for 860, index
  // 11 flew 100 days ago as F20260112 for 1080. Higher numbers are therefore older, and each was
  // booked three days before departure.
  for (let index = 0; index < 12; index++) {
    const daysAgo = 12 + 8 * index
    const past = flight('MU5101', shanghai, index % 2 ? shenzhen : beijing, at(-daysAgo, '08:00'))
    const createdAt = ago((daysAgo + 3) * day)
    fix(`F${20260101 + index}`, { ...issued, state: 'done', createdAt, ...trip('oneWay', 860 + 20 * index, past) })
  }

  fix('F20260201', { ...by('classic'), state: 'confirmed', createdAt: ago(2), ...lateFlight() })
  fix('F20260202', { ...by('sales'), state: 'expired', isNewFailure: true, createdAt: ago(200), ...lateFlight() })

  const overStandard = { reason: '会议时间所限', rules: [{ type: 1, name: '未预订前后2小时内的最低价航班', travellers: ['沈青'] }] }
  fix('F20260301', {
    ...by('owner', { overStandard }),
    createdAt: ago(15),
    levels: [level('approver')],
    ...dearerThan(980, trip('oneWay', 1490, flight('MU5105', shanghai, beijing, at(4, '10:00')))),
  })

  // Called once per order, so the three orders don't share one levels array.
  const forDirector = () => ({ ...by('owner', { overStandard }), createdAt: ago(65), levels: [level('director')] })
  // "as const" keeps the pair a tuple, which lets its spread satisfy trip's demand for at least
  // one flight. The first leg lands at 00:30, leaving 6 hours 50 minutes until the second.
  const nightLegs = [flight('MU2158', shanghai, xian, at(6, '22:10')), flight('MU2391', xian, urumqi, at(7, '07:20'), 215)] as const
  const bothWays = [flight('MU5331', shanghai, shenzhen, at(8, '08:30')), flight('MU5348', shenzhen, shanghai, at(9, '18:15'))] as const
  const abroad = [flight('MU501', pudong, hongKong, at(12, '19:05')), flight('MU8983', hongKong, singapore, at(12, '23:40'), 235)] as const
  fix('F20260302', { ...forDirector(), ...dearerThan(1420, trip('connecting', 1880, ...nightLegs)) })
  fix('F20260303', { ...forDirector(), ...dearerThan(1500, trip('roundTrip', 1960, ...bothWays)) })
  fix('F20260304', { ...forDirector(), isInternational: true, ...trip('connecting', 3260, ...abroad) })
})
