import { type CarOffer, QueryPrice } from '../../../src/common/endpoints/car/prices'
import { answer, ok, refuse } from '../../machinery/answer'
import { cameAsForm } from '../../machinery/forms'
import { route, svgReply } from '../../machinery/routes'
import { type World, worldPart } from '../../machinery/world'
import { hasJoinedDidi } from '../carOrders/didi'
import { distance } from '../cities/cities'
import { suppliersOf } from './booking'
import { isPrivateOnWebPage, pricesForWebPage } from './webPage'

const didi = 3
const services = [
  { id: 11, name: '青禾出行', colour: '#00b894', rate: 0.94, isFixed: true, discount: 3 },
  { id: 12, name: '远山专车', colour: '#057bff', rate: 1 },
  { id: 13, name: '橙光出行', colour: '#fa8c16', rate: 0.98, tip: '企业折扣' },
  { id: 14, name: '海风约车', colour: '#19a7ce', rate: 1.06 },
  { id: 15, name: '星程专车', colour: '#7b61ff', rate: 1.12, isFixed: true },
  { id: 16, name: '和畅礼宾车', colour: '#bb8352', rate: 1.2 },
  { id: 17, name: '晚风快车', colour: '#4e7ea8', rate: 1.09, isOnlyOnWebPage: true },
  { id: didi, name: '滴滴出行', colour: '#4e545e', rate: 0 },
]
const carTypes = [
  { id: 1, name: '经济型', base: 12, perKilometre: 2.4, services: [11, 12, 13, 14, 17, didi] },
  { id: 2, name: '舒适型', base: 16, perKilometre: 3.3, services: [12, 13, 15, didi] },
  { id: 3, name: '商务型', base: 26, perKilometre: 4.9, services: [15, 16] },
]

const iconOf = (id: number) => `/images/car-services/${id}`
route('GET', '/images/car-services/:id', ({ req }) => {
  const service = services.find(({ id }) => `${id}` === req.param('id'))
  return svgReply(service && `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><circle cx="20" cy="20" r="20" \
fill="${service.colour}"/><text x="20" y="27" font-size="19" font-family="sans-serif" text-anchor="middle" fill="#fff">\
${service.name[0]}</text></svg>`, { cached: true })
})

/** What an order needs to know of the offer that it names. */
export interface Quote {
  supplier: string
  icon: string
  carType: string
  price: number
  isFixed: boolean
  /** Yuan that the enterprise pays at most; 0 without a limit. */
  enterprisePays: number
  from: [longitude: number, latitude: number]
  to: [longitude: number, latitude: number]
  isPoints: boolean
}

const quotesOf = worldPart(() => new Map<string, Quote>())
export const quoteOf = (world: World, PriceMark: string) => quotesOf(world).get(PriceMark)

const farthest = 300

answer(QueryPrice, (ride, { world, member }) => {
  const from: Quote['from'] = [ride.StartLongitude ?? 0, ride.StartLatitude ?? 0]
  const to: Quote['to'] = [ride.EndLongitude ?? 0, ride.EndLatitude ?? 0]
  const kilometres = 1.3 * distance({ longitude: from[0], latitude: from[1] }, { longitude: to[0], latitude: to[1] })
  if (kilometres > farthest) return refuse('行程距离过远，暂无服务商接单')

  const isPrivate = ride.TravelStandardType === 100 || isPrivateOnWebPage(ride)
  // Overtime has a limit of its own.
  const has = (trait: string) => !isPrivate && ride.TravelStandardType !== 2 && world.has(`ride: ${trait}`, member.MemberId)
  const isFixedLimit = has('limit to which he may not add')
  const usualLimit = !isPrivate && ride.TravelStandardType === 3 ? 20 : 0
  const enterprisePays = isFixedLimit ? 25 : has('limit nearly used up') ? 0.5 : usualLimit
  const didiRefusal = isPrivate
    ? { PriceUnableChoiceMsg: '滴滴企业版不支持因私用车' }
    : hasJoinedDidi(member) ? undefined : { PriceUnableChoiceMsg: '您还未加入滴滴企业版，请按短信指引加入', PriceUnableChoiceErrorCode: '3001' }
  const offered = services.filter(({ id }) => isPrivate || suppliersOf(member).includes(id === didi ? didi : 2))
    .filter(({ id }) => id !== didi || suppliersOf(member).includes(didi))
    .filter(({ id, isOnlyOnWebPage }) => cameAsForm(ride) ? id !== didi : !isOnlyOnWebPage)

  const PriceList = carTypes.map((type) => {
    const overRule = !isPrivate && type.id === 3 ? '根据贵司的差旅标准，您不能使用商务型' : undefined
    const CarPriceList = offered.filter(({ id }) => type.services.includes(id)).map((service, index): CarOffer => {
      const { id, name, rate, isFixed = false, discount = 0, tip } = service
      const full = Math.round((type.base + type.perKilometre * kilometres) * rate * 10) / 10
      const price = +(full - discount).toFixed(1)
      const PriceMark = `Q${quotesOf(world).size + 1}`
      const icon = iconOf(id)
      quotesOf(world)
        .set(PriceMark, { supplier: name, icon, carType: type.name, price, isFixed, enterprisePays, from, to, isPoints: !!ride.IsUsePoint })
      const isTooDear = isFixedLimit && price > enterprisePays
      const objection = overRule ?? (isTooDear ? `预估价超出企业可付的${enterprisePays}元` : undefined)
      const refusal = objection ? { PriceUnableChoiceMsg: objection } : id === didi ? didiRefusal : undefined
      return {
        CarSupplier: id,
        Code: `${id}-${type.id}`,
        PriceMark,
        ShortName: name,
        Icon: icon,
        CarPrice: price,
        CarCrossedPrice: full,
        ChargeType: isFixed ? 0 : 1,
        CarSupplierCouponAmount: discount,
        CouponTips: tip,
        IsCanSelected: !refusal,
        IsSelected: !refusal && type.id === 1 && index < 3,
        ...refusal,
      }
    })
    return { CarType: type.name, CarTypeId: type.id, IsCanSelected: !overRule, CarTypeUnableChoiceMsg: overRule, CarPriceList }
  })
  const IsCanSelfPay = enterprisePays > 0 && !isFixedLimit
  const prices = { PriceList, ExpendPrice: enterprisePays, IsCanSelfPay, UnitedPricekey: `U${quotesOf(world).size}` }
  return ok(cameAsForm(ride) ? pricesForWebPage(prices, ride) : prices)
})
