import { SubmitOrderNew } from '../../../src/common/endpoints/car/submit'
import { answer, ok, refuse } from '../../machinery/answer'
import { cameAsForm } from '../../machinery/forms'
import { standardOf } from '../cars/booking'
import { quoteOf } from '../cars/prices'
import { insurance as policy, insuranceShowTypeTo, isPrivateOnWebPage, useTypeOf } from '../cars/webPage'
import type { PriceLine } from '../orders/record'
import { callCar, isRiding, termsOf } from './calls'

const didi = 3
const gift = 5

answer(SubmitOrderNew, (request, { world, member }) => {
  const { CarCreateList = [], UseTime = '', StartCityId = '', EndCityId = '' } = request
  if (CarCreateList.some(({ CarSupplier }) => CarSupplier === didi)) return refuse('滴滴车型请在滴滴企业版下单')
  const [first, ...others] = CarCreateList.flatMap(({ PriceMark }) => quoteOf(world, PriceMark) ?? [])
  if (!first || !request.UnitedPricekey || others.length + 1 < CarCreateList.length) return refuse('价格已失效，请重新查询')
  // In a form, empty lists vanish.
  const CostCenterListV2 = request.CostCenterListV2?.map(({ members = [], ...group }) =>
    ({ ...group, members: members.map(({ items = [], ...line }) => ({ ...line, items })) }))
  // The web page's private ride may have had no form before it: no contact, or an earlier ride's application.
  const privately = isPrivateOnWebPage(request)
    && { ContacterInfo: request.ContacterInfo ?? { Name: member.person.name, Phone: member.person.phone }, ExternalBusinessOrderIds: [] }
  const terms = termsOf(world, member, { ...request, CostCenterListV2, ...privately }, request.IsTravelBussiness === 1 && !privately)
  if ('message' in terms) return terms
  const { IsBookable, BookOverMsg = '' } = standardOf(world, member, {
    ...request,
    ...useTypeOf(request),
    UseTime,
    UseType: request.ServiceType,
    StartCityId,
    EndCityId,
    StartCityCode: StartCityId,
    EndCityCode: EndCityId,
    EndLongitude: first.to[0],
    EndLatitude: first.to[1],
    SceneType: request.SceneType ?? 0,
    ValidType: 2,
    DepartmentId: request.DepartmentId ?? 0,
    TravelChangeMsg: request.TravelChangeReason,
    ExternalBusinessOrderId: request.ExternalBusinessOrderIds,
  })
  if (!IsBookable) return refuse(BookOverMsg)
  if (!UseTime && isRiding(world, member)) return refuse('您有进行中的行程，请结束后再叫车')

  const spotOf = (side: 'Start' | 'End', [longitude, latitude]: [number, number]) => ({
    name: request[`${side}Name`],
    address: request[`${side}Address`] ?? '',
    cityId: request[`${side}CityId`] ?? '',
    cityName: request[`${side}CityName`] ?? '',
    longitude,
    latitude,
  })
  const way = { start: spotOf('Start', first.from), end: spotOf('End', first.to) }
  const isGift = cameAsForm(request) && insuranceShowTypeTo(request.EndName) === gift
  const line: PriceLine = { kind: 'insurance', name: policy.ProductName, price: isGift ? 0 : policy.Price, count: 1 }
  const extras = { insurance: isGift || request.IsBuyInsurance ? line : undefined, isPoints: first.isPoints || request.IsUseBonusPointsPay }
  const { no } = callCar(world, member, { ...terms, ...way, ...extras, cars: [first, ...others], supplyType: 2 })
  return ok({ OrderSerialNo: no })
})
