import { perSegment, type ServiceFee } from '@/common/endpoints/flight/firstForm'
import type { FlightInsurance } from '@/common/endpoints/flight/orderFormTypes'
import { sumYuan, timesYuan } from '@/common/utils/money'
import { includedInsuranceType } from '@/components/orderForm/extras/offers'
import { type PricedLeg, wayNames } from '../../order/priceRules'

interface CountedLine {
  Name: string
  SalsePrice: number
  count: number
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
  Price?: number | string
}

/** The bill behind a form's total. */
export interface FlightPriceDetail {
  tickteprice: { type?: string, name: string, price: number, count: number }[]
  eService?: CountedLine[]
  Insurance: CountedLine[]
  ticketserver: ServiceLine[]
  CouponInfo?: DiscountLine[]
  returnDiscount?: DiscountLine
}

export interface Purchase {
  legs: (PricedLeg & { fee?: ServiceFee, stopnum: number })[]
  /** Travellers. */
  count: number
  premiumPrice?: number
  insurances: FlightInsurance[]
}

export function serviceLines(name: string, fee: ServiceFee | undefined, count: number, stopnum = 1) {
  const { ServiceModel: serverModel, ServicePrice: price } = fee ?? {}
  return serverModel && price && count ? [{ name, price, serverModel, stopnum, count: serverModel === perSegment ? count : 0 }] : []
}

/** With a premium service on any leg, only the insurance that it brings along is listed. */
export function insuranceLines(insurances: FlightInsurance[], legs: Pick<PricedLeg, 'lineType' | 'hasPremium'>[], count: number) {
  return insurances.flatMap(({ InsuranceName: Name, InsuranceType, SalsePrice, IsSelect }): CountedLine[] => {
    if (!legs.some(leg => leg.hasPremium)) return IsSelect ? [{ Name, SalsePrice: timesYuan(SalsePrice, legs.length), count }] : []
    if (InsuranceType !== includedInsuranceType) return []
    if (legs.every(leg => leg.hasPremium)) return [{ Name, SalsePrice: 0, count: count * legs.length }]
    return legs
      .filter(({ hasPremium }) => hasPremium || IsSelect)
      .map(({ lineType, hasPremium }) => ({ Name: `${wayNames[lineType]}${Name}`, SalsePrice: hasPremium ? 0 : SalsePrice, count }))
  })
}

/** What a flight at home comes to, before anything is taken off. */
export function chargesOf({ legs, count, premiumPrice = 0, insurances }: Purchase): FlightPriceDetail {
  const premiums = legs.filter(({ hasPremium }) => hasPremium).length
  return {
    tickteprice: legs.flatMap(({ lineType, fare, taxes }) => [
      { type: wayNames[lineType], name: '成人机票', price: fare, count },
      { name: '机建＋燃油', price: taxes, count },
    ]),
    eService: premiums ? [{ Name: '优享服务', SalsePrice: premiumPrice, count: count * premiums }] : [],
    Insurance: insuranceLines(insurances, legs, count),
    ticketserver: legs.flatMap(({ lineType, fee, stopnum }) =>
      serviceLines(legs.length > 1 ? `预订服务费（${wayNames[lineType]}）` : '服务费', fee, count, stopnum)),
  }
}

export const sumOfCharges = ({ tickteprice, eService = [], Insurance, ticketserver }: FlightPriceDetail) => sumYuan(
  ...tickteprice.map(({ price, count }) => timesYuan(price, count)),
  ...[...eService, ...Insurance].map(({ SalsePrice, count }) => timesYuan(SalsePrice, count)),
  ...ticketserver.map(({ price, serverModel, stopnum, count }) => timesYuan(price, serverModel === perSegment ? stopnum * count : 1)),
)
