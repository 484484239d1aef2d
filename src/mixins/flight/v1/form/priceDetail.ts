import { perSegment, type ServiceFee } from '@/common/endpoints/flight/firstForm'
import { addOnPayTypes, type FlightInsurance } from '@/common/endpoints/flight/orderFormTypes'
import { sumYuan, timesYuan, toFen } from '@/common/utils/money'
import { isIncluded, type PricedLeg, wayNames } from '../../order/priceRules'

interface CountedLine {
  Name: string
  SalsePrice: number
  count: number
  /** On a business trip the traveller pays it himself. */
  isPersonal?: boolean
}

interface ServiceLine {
  name: string
  price: number
  serverModel: number
  stopnum: number
  count: number
}

interface DiscountLine {
  Name?: string
  Price?: number
  /** Travellers, when each is given it. */
  count?: number
}

/** The bill behind a form's total. */
export interface FlightPriceDetail {
  tickteprice: { type?: string, name: string, price: number, count: number }[]
  eService?: CountedLine[]
  Insurance: CountedLine[]
  ticketserver: ServiceLine[]
  CouponInfo?: DiscountLine[]
  returnDiscount?: DiscountLine[]
}

export interface Purchase {
  legs: (PricedLeg & { fee?: ServiceFee, stopnum: number })[]
  /** Travellers. */
  count: number
  insurances: FlightInsurance[]
  isBusiness?: boolean
}

export function serviceLines(name: string, fee: ServiceFee | undefined, count: number, stopnum = 1) {
  const { ServiceModel: serverModel, ServicePrice: price } = fee ?? {}
  if (!serverModel || !price || !toFen(price) || !count) return []
  return [{ name, price, serverModel, stopnum, count: serverModel === perSegment ? count : 0 }]
}

type InsuredLeg = Pick<PricedLeg, 'lineType' | 'premium'>

export const isGift = ({ Worth = 0 }: FlightInsurance) => Worth > 0

/** The form offers a choice only for legs without a premium service: a tick from elsewhere counts for no other. */
export const insurancesOf = (leg: InsuredLeg, insurances: FlightInsurance[]) => insurances.filter(insurance =>
  isIncluded(insurance, leg) || (insurance.IsSelect && (!leg.premium || insurance.IsMustBuy || isGift(insurance))))

export function insuranceLines({ insurances, legs, count, isBusiness }: Omit<Purchase, 'legs'> & { legs: InsuredLeg[] }) {
  return insurances.flatMap((insurance): CountedLine[] => {
    const { InsuranceName: Name, SalsePrice, PayType } = insurance
    const isPersonal = isBusiness && PayType === addOnPayTypes.personal
    const insured = legs.filter(leg => insurancesOf(leg, insurances).includes(insurance))
    const free = insured.filter(leg => isIncluded(insurance, leg)).length
    if (free && free === legs.length) return [{ Name, SalsePrice: 0, count: count * free }]
    if (!free && insured.length === legs.length) return [{ Name, SalsePrice: timesYuan(SalsePrice, legs.length), count, isPersonal }]
    return insured.map(leg =>
      ({ Name: `${wayNames[leg.lineType]}${Name}`, SalsePrice: isIncluded(insurance, leg) ? 0 : SalsePrice, count, isPersonal }))
  })
}

function premiumLines({ legs, count, isBusiness }: Purchase): CountedLine[] {
  const sold = legs.flatMap(({ lineType, premium }) => premium
    ? [{ lineType, SalsePrice: premium.SalePrice, isPersonal: isBusiness && premium.PayType === addOnPayTypes.personal }]
    : [])
  const [out, back] = sold
  if (out && back && out.SalsePrice !== back.SalsePrice) {
    return sold.map(({ lineType, ...line }) => ({ Name: `${wayNames[lineType]}优享服务`, ...line, count }))
  }
  return out ? [{ Name: '优享服务', SalsePrice: out.SalsePrice, count: count * sold.length, isPersonal: out.isPersonal }] : []
}

/** What a flight at home comes to, before anything is taken off. */
export function chargesOf(purchase: Purchase): FlightPriceDetail {
  const { legs, count } = purchase
  return {
    tickteprice: legs.flatMap(({ lineType, fare, taxes }) => [
      { type: wayNames[lineType], name: '成人机票', price: fare, count },
      { name: '机建＋燃油', price: taxes, count },
    ]),
    eService: premiumLines(purchase),
    Insurance: insuranceLines(purchase),
    ticketserver: legs.flatMap(({ lineType, fee, stopnum }) =>
      serviceLines(legs.length > 1 ? `预订服务费（${wayNames[lineType]}）` : '服务费', fee, count, stopnum)),
  }
}

const sumOfCounted = (lines: CountedLine[]) => sumYuan(...lines.map(({ SalsePrice, count }) => timesYuan(SalsePrice, count)))

/** What the traveller pays himself. */
export const personalShareOf = ({ eService = [], Insurance }: FlightPriceDetail) =>
  sumOfCounted([...eService, ...Insurance].filter(({ isPersonal }) => isPersonal))

export const sumOfCharges = ({ tickteprice, eService = [], Insurance, ticketserver }: FlightPriceDetail) => sumYuan(
  ...tickteprice.map(({ price, count }) => timesYuan(price, count)),
  sumOfCounted([...eService, ...Insurance]),
  ...ticketserver.map(({ price, serverModel, stopnum, count }) => timesYuan(price, serverModel === perSegment ? stopnum * count : 1)),
)
