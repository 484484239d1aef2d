import { GetTravelArea, validateTripFormIsEqualDateAndStart } from '../../../src/common/endpoints/applications/applications'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { cityNamed } from '../cities/cities'
import { placeFor } from '../cities/productCity'
import { applications } from './applications'

answer(GetTravelArea, ({ ProductType, OrderNo }, { world }) => {
  const application = applications[OrderNo]
  if (!application) return refuse('出差申请单不存在')
  const place = (name: string) => {
    const city = placeFor(ProductType, cityNamed(name))
    return { ...city, MatchCityId: city.CityId, IsInternational: false }
  }
  const day = (days: number) => world.clock.now().add(days, 'day').format('YYYY-MM-DD')
  return okFields({
    Result: {
      departResponse: place(application.from),
      arriveResponse: place(application.to),
      departTime: day(application.startsIn),
      arriveTime: day(application.endsIn),
    },
  })
})

answer(validateTripFormIsEqualDateAndStart, ({ ExternalIdList, TravelDate = '', BackDate = TravelDate, DstCity }, { world }) => {
  const application = applications[ExternalIdList[0] ?? '']
  const day = (days: number) => world.clock.now().add(days, 'day').format('YYYY-MM-DD')
  const MatchErrorTips = !application
    ? '请选择出差单'
    : application.to !== DstCity
      ? `出差单的目的城市是${application.to}，与本次预订不符`
      : TravelDate < day(application.startsIn) || BackDate > day(application.endsIn) ? '预订日期不在出差单的日期内' : ''
  return ok({ IsCanBooking: !MatchErrorTips, MatchErrorTips })
})
