/*
 * Fills a world with ready-made hotel orders in two groups: those around one traveller, and those
 * waiting for approval. `fixedStay` makes the stay and its price lines, and each call spreads them
 * together with the booker, the times and the state. Where two spreads share a field the later one
 * wins, so their order matters. Times are reckoned from the world's clock, which keeps deadlines
 * and stays equally far off whenever the world is set up.
 */
import type { World } from '../../machinery/world'
import { hotelWithId } from '../hotels/hotels'
import { people, type PersonName } from '../members/people'
import { fixing } from '../orders/fixing'
import { fixedOrders } from '../orders/orders'
import type { PriceLine } from '../orders/record'
import { timeText } from '../orders/views'
import type { Stay } from './product'

const tokyo = 3124001
const singapore = 3126002
/**
 * In minutes, the unit that `ago` takes.
 */
const day = 24 * 60

/**
 * Several stays hold this same array; `fixedStay` doesn't copy it.
 */
const benefits: Stay['benefits'] = [
  { name: '企业协议价', text: '贵公司与酒店约定的专属价格。' },
  { name: '延迟退房', text: '可延迟至14:00退房。', isPrivilege: true, warning: '视酒店当日房态而定' },
  { name: '欢迎水果', text: '入住当日赠送一份。', isPrivilege: true },
]

/**
 * Any field of the stay given here replaces the default. `price` and `lines` aren't part of the
 * stay and go into the bill.
 */
interface Extras extends Partial<Stay> {
  price?: number
  lines?: PriceLine[]
}

/** A stay that begins in so many days, with its price. */
export function fixedStay(world: World, hotelId: number, startsIn: number, nights: number, { price, lines = [], ...own }: Extras = {}) {
  const { at } = fixing(world)
  // The id must be a known hotel, since its town and base price are read below.
  const hotel = hotelWithId(hotelId)!
  // `own` comes last, so even an explicit undefined counts: it takes away the free cancellation.
  // By default that ends at 18:00 on the day before arrival; a stay that starts in 3 days for 2
  // nights is free until day 2 and ends on day 5.
  const details: Stay = {
    hotel,
    roomName: '高级大床房',
    bed: '大床',
    breakfast: '含双早',
    checkIn: at(startsIn, '14:00').format('YYYY-MM-DD'),
    checkOut: at(startsIn + nights, '12:00').format('YYYY-MM-DD'),
    rooms: [{}],
    freeCancelUntil: at(startsIn - 1, '18:00'),
    ...own,
  }
  // Priced per room and night, and counted from `details` so that rooms given in `own` are
  // included. 688 for one room and 2 nights makes 1376.
  const room: PriceLine = { kind: 'room', name: details.roomName, price: price ?? hotel.basePrice, count: details.rooms.length, nights }
  const insurance: PriceLine[] = own.insurance ? [{ kind: 'insurance', name: '酒店取消险', price: own.insurance.premium, count: 1 }] : []
  // A town that has a `country` field makes the order international.
  return { product: 'hotel' as const, details, lines: [room, ...insurance, ...lines], isInternational: 'country' in hotel.town }
}

const overStandard = (name: PersonName) =>
  ({ overStandard: { reason: '协议酒店已满房', rules: [{ type: 2, name: '超出每晚600元的差旅标准', travellers: [people[name].name] }] } })

fixedOrders('hotels', (fix, world) => {
  const { now, at, ago, by, level } = fixing(world)
  const stay = fixedStay.bind(null, world)
  const his = by('traveller')
  const hisOverStandard = by('traveller', overStandard('traveller'))
  const confirmed = { ...his, state: 'confirmed' as const }

  fix('H20260001', { ...confirmed, createdAt: ago(1), ...stay(321001, 3, 2, { price: 688 }) })
  // Starts today, so its free cancellation ran out yesterday at 18:00.
  fix('H20260002', { ...confirmed, createdAt: ago(3 * day), ...stay(321002, 0, 2) })
  // Its deadline is only 90 seconds away, so it can be watched running out.
  fix('H20260003', { ...his, createdAt: ago(28), deadline: now.add(90, 'second'), ...stay(321003, 6, 1) })
  fix('H20260004', { ...hisOverStandard, createdAt: ago(40), levels: [level('approver')], ...stay(321004, 7, 2) })
  // The second `by` replaces the fields it shares with `confirmed`. Two rooms for 3 nights at 628
  // make 3768; with the premium of 18, the pack of 29 and the coupon of 30 the bill comes to 3785.
  // Approval came 20 minutes after the order.
  fix('H20260005', {
    ...confirmed,
    ...by('traveller', { ...overStandard('traveller'), applicationIds: ['SQ20260001'] }),
    createdAt: ago(day),
    travellers: [{ name: people.traveller.name, room: 1 }, { name: '韩雪', room: 2 }],
    levels: [level('approver', true, ago(day - 20))],
    earnedPoints: 120,
    cashBack: 24,
    ...stay(321001, 1, 3, {
      price: 628,
      rooms: [{}, {}],
      freeCancelUntil: undefined,
      benefits,
      insurance: { status: 20, premium: 18 },
      lines: [{ kind: 'pack', name: '安心出行礼包', price: 29, count: 1 }, { kind: 'coupon', name: '酒店立减券', price: -30, count: 1 }],
    }),
  })
  fix('H20260006', { ...his, createdAt: ago(2 * day), state: 'cancelled', payment: { type: 97, at: ago(day) }, ...stay(321005, 4, 1) })
  // Undefined after `confirmed` turns it into a private order, the kind that may be paid partly
  // with points.
  fix('H20260007', {
    ...confirmed,
    business: undefined,
    createdAt: ago(2 * day + 5),
    ...stay(321007, 12, 1, { lines: [{ kind: 'points', name: '积分抵扣', price: -20, count: 1, points: 200 }] }),
  })
  // Only the booker is replaced; the other fields still come from the traveller.
  fix('H20260008', { ...confirmed, booker: by('approver').booker, createdAt: ago(day + 5), ...stay(321009, 9, 1) })
  // Paid 10 minutes ago, so neither the 30 minutes of the reminder nor the 60 of the help button
  // have passed. The hotel must be asked first.
  fix('H20260009', {
    ...his,
    state: 'paid',
    createdAt: ago(12),
    since: ago(10),
    earnedPoints: 90,
    travellers: [{ name: 'YIMING/CHEN', room: 1 }],
    contact: { name: people.traveller.name, phone: people.traveller.phone, email: 'chenyiming@jiangpan.example' },
    ...stay(tokyo, 14, 2, {
      isOnRequest: true,
      benefits,
      bedWish: '1张特大床',
      ticket: { TicketNo: '781-2400135790', DepCity: '上海', ArrCity: '东京', DepDate: timeText(at(14, '09:05')), FlightNo: 'MU523' },
    }),
  })
  fix('H20260010', { ...confirmed, createdAt: ago(4 * day), travellers: [{ name: 'YIMING/CHEN', room: 1 }], ...stay(singapore, 20, 3) })

  const claims = [{ status: 30 }, { status: 60 }, { status: 70, reply: '请补充未入住证明&付款凭证' }, { status: 80, reply: '不在保险责任范围内' }]
  // One finished stay for each stage of a claim, H20260011 to H20260014, at four hotels in a row.
  // Arrival was 5 to 8 days ago for a single night, so each stay is over.
  claims.forEach((claim, index) => fix(`H2026001${index + 1}`, {
    ...his,
    state: 'done',
    createdAt: ago((8 + index) * day),
    ...stay(321001 + index, -5 - index, 1, { insurance: { ...claim, premium: 18 } }),
  }))

  // For the cashier.
  fix('H20260015', { ...his, createdAt: ago(25), earnedPoints: 12, ...stay(321011, 5, 1, { price: 120 }) })
  // 688 is 88 above the 600 named in the broken rule, for one night.
  fix('H20260016', { ...hisOverStandard, createdAt: ago(6), selfPaid: 88, ...stay(321012, 8, 1, { price: 688 }) })
  // This deadline and the next fall on either side of an hour.
  fix('H20260017', { ...his, createdAt: ago(35), deadline: now.add(25, 'minute'), ...stay(321010, 10, 1) })
  fix('H20260018', { ...his, createdAt: ago(7), deadline: now.add(75, 'minute'), ...stay(321006, 11, 1) })

  // Seventeen past stays, H20260101 to H20260117. They begin 6 days apart and last 3 nights at
  // most, so they don't overlap. The last, at index 16, began 111 days ago at hotel 321003 for 2
  // nights.
  for (let index = 0; index < 17; index++) {
    const daysAgo = 15 + 6 * index
    const past = stay(321001 + index % 7, -daysAgo, index % 3 + 1)
    fix(`H${20260101 + index}`, { ...his, state: 'done', createdAt: ago((daysAgo + 2) * day), ...past })
  }

  fix('H20260201', { ...by('classic'), state: 'confirmed', createdAt: ago(1), ...stay(321001, 3, 2, { price: 688 }) })
})

fixedOrders('hotels to approve', (fix, world) => {
  const { ago, auditor, by, level } = fixing(world)
  const stay = fixedStay.bind(null, world)
  // One level, still undecided, that waits for the approver.
  const waiting = (minutes: number) => ({ createdAt: ago(minutes), levels: [level('approver')] })
  // 88 above the standard for each of the 2 nights of the first order below.
  const partlyHisOwn = { ...by('owner', overStandard('owner')), selfPaid: 176 }
  const ownProject = { isCustomerPaid: true, subject: '项目差旅', project: '东京展会' }

  fix('H20260301', { ...partlyHisOwn, ...waiting(10), ...stay(321001, 4, 2, { price: 688, benefits }) })
  // `fix` returns the order, and the refusal is set on its approval afterwards. That needs the
  // levels from `waiting`, without which there may be no approval to set it on.
  fix('H20260302', { ...by('privileged'), ...waiting(60), ...stay(321002, 5, 1) }).approval!.refusal = '该订单的预算已用完，暂时无法审批'
  fix('H20260303', { ...by('owner', { ownProject }), ...waiting(70), ...stay(tokyo, 15, 3) })
  fix('H20260304', { ...by('privileged'), createdAt: ago(80), levels: [level('approver'), level('director')], ...stay(321005, 6, 1) })
  // Bookers alternate, beginning with `privileged` at index 0. The orders are 30 minutes apart in
  // age, from 100 to 580 minutes.
  for (let index = 0; index < 17; index++) {
    const colleague = by(index % 2 ? 'owner' : 'privileged')
    fix(`H${20260311 + index}`, { ...colleague, ...waiting(100 + 30 * index), ...stay(321001 + index % 7, 5 + index, 1) })
  }

  // The decision lies with the director; the approver only receives a copy.
  const copied = (minutes: number) => ({ createdAt: ago(minutes), levels: [{ ...level('director'), copiedTo: [auditor('approver')] }] })
  fix('H20260331', { ...by('owner'), ...copied(50), ...stay(321003, 8, 1) })
  fix('H20260332', { ...by('privileged'), ...copied(55), ...stay(321004, 9, 2) })
  fix('H20260333', { ...by('pointsSaver'), createdAt: ago(45), levels: [level('director')], ...stay(321002, 7, 1) })
  // Turned down 30 minutes after the order was made.
  const levels = [level('approver', false, ago(day - 30))]
  fix('H20260334', { ...by('owner'), state: 'rejected', createdAt: ago(day), levels, ...stay(321012, 3, 1) })
})
