import type { FlightInsurance } from '@/common/endpoints/flight/orderFormTypes'
import { sumYuan, timesYuan } from '@/common/utils/money'
import { type Leg, pricedLegOf } from '@/mixins/flight/order/legs'
import { flightPriceLines, isIncluded, personalMark, type PriceLine, totalOf, ways, withWay } from '@/mixins/flight/order/priceRules'
import type { FeeDetail } from '@/mixins/orders/feeDetail'

export interface Purchase2 {
  legs: Leg[]
  travellers: number
  insurances: FlightInsurance[]
  roundTripDiscount?: number
  /** The first leg then carries the price of the whole journey. */
  isInternational: boolean
}

/** What costs the same on both legs is one line. */
function merged(lines: PriceLine[]) {
  const [out, back] = lines
  return out && out.price === back?.price ? [{ ...out, count: out.count + back.count }] : lines
}

/** The order's lines before coupon and points, under the names that this form gives them. */
export function orderLinesOf({ legs, travellers, insurances, roundTripDiscount, isInternational }: Purchase2): PriceLine[] {
  const priced = legs.map(pricedLegOf)
  const linesOf = (kind: PriceLine['kind'], offered: FlightInsurance[] = []) =>
    flightPriceLines({ legs: priced, travellers, insurances: offered, roundTripDiscount }).filter(line => line.kind === kind)

  const tickets = isInternational
    ? linesOf('ticket').slice(0, 2).map((line, index) => ({ ...line, name: `${index ? '税费' : line.name}${legs[1] ? '（往返)' : ''}` }))
    : linesOf('ticket').map(line => ({ ...line, name: withWay(line) }))

  const packs = linesOf('premium').map(line => ({ ...line, name: '优享服务' }))

  function insuranceLines(insurance: FlightInsurance) {
    const lines = linesOf('insurance', [insurance])
    const [out, back = out] = priced.map(leg => isIncluded(insurance, leg))
    if (out === back) return merged(lines)
    return lines.map(line => ({ ...line, name: line.lineType === ways.back && !back ? `返程${line.name}` : withWay(line) }))
  }

  return [...tickets, ...merged(packs), ...insurances.flatMap(insuranceLines), ...linesOf('discount')]
}

interface Bill {
  lines: PriceLine[]
  coupon?: { name: string, price: number }
  total: number
  isBusiness: boolean
}

export function priceDetailOf({ lines, coupon, total, isBusiness }: Bill): FeeDetail {
  if (!lines.length) return {}
  const of = (wanted: PriceLine['kind']) => lines.filter(({ kind }) => kind === wanted)
  const rows = (kind: PriceLine['kind']) => of(kind).map(line =>
    ({ name: `${line.name}${personalMark(line, isBusiness)}`, count: line.count, price: line.price }))
  // The popup shows no count here, and the sum as a negative one.
  const discounts = of('discount').map(({ name, count, price }) => ({ name, price: -timesYuan(price, count) }))
  return {
    total,
    priceTypeName: '机票费用',
    priceValue: totalOf(of('ticket')),
    prices: rows('ticket').map(row => ({ ...row, count: `${row.count}人` })),
    pack: { typeName: '礼包费用', items: rows('premium') },
    insurance: { typeName: '保险费用', items: rows('insurance') },
    coupon: {
      typeName: '优惠',
      total: sumYuan(totalOf(of('discount')), -(coupon?.price ?? 0)),
      items: [...discounts, ...coupon ? [{ name: coupon.name, price: -coupon.price }] : []],
    },
  }
}
