import { SubmitOrderNew } from '../../../src/common/endpoints/car/submit'
import { answer, ok, refuse } from '../../machinery/answer'
import { standardOf } from '../cars/booking'
import { quoteOf } from '../cars/prices'
import { callCar, isRiding, termsOf } from './calls'

const didi = 3

answer(SubmitOrderNew, (request, { world, member }) => {
  const { CarCreateList, UseTime = '', StartCityId = '', EndCityId = '' } = request
  if (CarCreateList.some(({ CarSupplier }) => CarSupplier === didi)) return refuse('滴滴车型请在滴滴企业版下单')
  const [first, ...others] = CarCreateList.flatMap(({ PriceMark }) => quoteOf(world, PriceMark) ?? [])
  if (!first || !request.UnitedPricekey || others.length + 1 < CarCreateList.length) return refuse('价格已失效，请重新查询')
  const terms = termsOf(world, member, request, request.IsTravelBussiness === 1)
  if ('message' in terms) return terms
  const { IsBookable, BookOverMsg = '' } = standardOf(world, member, {
    ...request,
    UseTime,
    UseType: request.ServiceType,
    StartCityId,
    EndCityId,
    StartCityCode: StartCityId,
    EndCityCode: EndCityId,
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
    address: request[`${side}Address`],
    cityId: request[`${side}CityId`] ?? '',
    cityName: request[`${side}CityName`] ?? '',
    longitude,
    latitude,
  })
  const way = { start: spotOf('Start', first.from), end: spotOf('End', first.to) }
  const { no } = callCar(world, member, { ...terms, ...way, cars: [first, ...others], supplyType: 2, isPoints: first.isPoints })
  return ok({ OrderSerialNo: no })
})
