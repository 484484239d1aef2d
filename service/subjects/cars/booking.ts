import { HideRecommendAddress } from '../../../src/common/endpoints/car/places'
import {
  type CarBookingInfo,
  type CarStandard,
  type CarStandardParams,
  type CarUseType,
  type DidiRegulation,
  GetBookingInfosFast,
  type ProcessOrder,
  ValidTravelStandard,
} from '../../../src/common/endpoints/car/prices'
import { answer, ok } from '../../machinery/answer'
import { cameAsForm } from '../../machinery/forms'
import { type World, worldPart } from '../../machinery/world'
import { applicationWithId } from '../applications/applications'
import { cities, distance } from '../cities/cities'
import type { Member } from '../members/members'
import { attributionInfoOf } from '../orderForm/firstGeneration'
import { ordersOf } from '../orders/orders'
import type { Order } from '../orders/record'
import { ChangeReasonList, useTypeOf } from './webPage'

export const regulations: DidiRegulation[] = [
  { RegulationId: 'R1', RegulationName: '差旅用车', SceneType: 96, IsUsable: true, NeedTravelForm: 1 },
  { RegulationId: 'R2', RegulationName: '加班用车', SceneType: 2, IsUsable: true, NeedTravelForm: 0 },
  { RegulationId: 'R3', RegulationName: '临时用车', IsUsable: true, IsReasonRequired: true, IsTemporaryForBusinessTrip: true },
]

/** What his policy has left him of a use type, and of DiDi's rule for it. */
const isLeft = (world: World, member: Member, UseType: number) => !world.has('ride: use type used up', member.MemberId, UseType)
export const regulationsOf = (world: World, member: Member) =>
  regulations.map((rule, index) => ({ ...rule, IsUsable: isLeft(world, member, index + 1) }))

export function useTypesOf(world: World, member: Member): CarUseType[] {
  const { PermittedBook: may } = member.customer
  const useType = (UseType: number, UseTypeName: string, isUsable?: boolean, NeedTravelForm = 0) => ({
    UseType,
    UseTypeName,
    IsUsable: !!isUsable && isLeft(world, member, UseType),
    NeedTravelForm,
    ExternalRegulationList: { IsFetchSuccess: true, RegulationList: [regulationsOf(world, member)[UseType - 1]!] },
  })
  const CarSceneList = [{ SceneName: '出差用车', SceneType: 1 }, { SceneName: '工作地用车', SceneType: 2 }]
  return [
    { ...useType(1, '差旅用车', may.Car, may.NeedTravelForm), CarSceneList },
    useType(2, '加班', may.CarWork),
    useType(3, '临时', may.CarTemp),
  ]
}

export const suppliersOf = ({ enterprise }: Member) => (enterprise.configs[19] || '2').split(',').map(Number)

const canChangeTravel = (member: Member) => !!member.customer.PermittedBook.NeedTravelForm

const ridesOf = (world: World, member: Member) =>
  ordersOf(world).filter((order): order is Order<'car'> => order.product === 'car' && order.booker === member)

function asUnfinished(world: World, { no, state, details }: Order<'car'>): ProcessOrder[] {
  if (!['holding', 'paid', 'confirmed', 'toPay'].includes(state)) return []
  const isReserved = details.departs.diff(world.clock.now(), 'minute') > 20
  const ProcessType = state === 'toPay' ? 3 : isReserved ? 1 : 2
  const Code = state === 'toPay' ? '待支付' : isReserved ? '已预约' : '进行中'
  return [{
    OrderSerialNo: no,
    StartName: details.from,
    EndName: details.to,
    ProcessType,
    SupplyType: details.supplyType,
    Type: Number(state !== 'toPay'),
    ProcessCodeAndDesc: { Code, Description: `您有一个${Code}的行程：去${details.to}` },
  }]
}

/** The rides whose destination is not to be offered again. */
const hiddenOf = worldPart(() => new Set<string | undefined>())

answer(HideRecommendAddress, (_, { world, member }) => {
  hiddenOf(world).add(ridesOf(world, member)[0]?.no)
  return ok()
})

/** What ends with the first ride of the month, as `UnusableCarReasonType` and `WarningMsg` tell it. */
const ends: [trait: string, reason: number, warning: string][] = [
  ['last one of the month', 0, '您本月的用车次数已用完'],
  ['last one that the account pays', 1, '企业账户余额不足，请联系管理员充值'],
]

/** Whether he may ride on business at all. */
export function usabilityOf(world: World, member: Member): Pick<CarBookingInfo, 'IsUsable' | 'UnusableCarReasonType' | 'WarningMsg'> {
  const hasRidden = ridesOf(world, member).some(({ business, state, createdAt }) =>
    business && state !== 'cancelled' && createdAt.isSame(world.clock.now(), 'month'))
  const end = hasRidden && ends.find(([trait]) => world.has(`ride: ${trait}`, member.MemberId))
  return end ? { IsUsable: false, UnusableCarReasonType: end[1], WarningMsg: end[2] } : { IsUsable: true }
}

export function bookingInfoOf(world: World, member: Member): CarBookingInfo {
  const rides = ridesOf(world, member)
  const end = hiddenOf(world).has(rides[0]?.no) ? undefined : rides[0]?.details.end
  return {
    ...usabilityOf(world, member),
    FinanceCheckInfo: attributionInfoOf(member).FinanceCheckInfo,
    IsCanChangeTravel: canChangeTravel(member),
    CustomerInfo: { Name: member.person.name },
    LastContacterPhone: member.person.phone,
    UseTypeList: useTypesOf(world, member),
    ProcessOrderList: rides.flatMap(ride => asUnfinished(world, ride)),
    SupplierTypeInfos: suppliersOf(member).map(SupplierType => ({ SupplierType, SupplierName: SupplierType === 2 ? '极速打车' : '滴滴企业版' })),
    LastStartAddress: end && {
      AddressName: end.name,
      AddressDetail: end.address,
      CityName: end.cityName,
      CityId: `${end.cityId}`,
      Lon: end.longitude,
      Lat: end.latitude,
    },
  }
}

answer(GetBookingInfosFast, (_, { world, member }) => ok(bookingInfoOf(world, member)))

/** Whether the enterprise's rules allow a ride. */
export function standardOf(world: World, member: Member, ride: CarStandardParams): CarStandard {
  const UseTypeInfo = useTypesOf(world, member).find(({ UseType }) => UseType === ride.TravelStandardType)
  const refused = (BookOverMsg: string) => ({ IsBookable: false, BookOverMsg, UseTypeInfo })
  if (ride.TravelStandardType === 100) return { IsBookable: true }
  if (!UseTypeInfo?.IsUsable) return refused('您不能使用该用车类型')
  const { WarningMsg } = usabilityOf(world, member)
  if (WarningMsg) return refused(WarningMsg)

  const time = ride.UseTime || world.clock.now().format('YYYY-MM-DD HH:mm')
  const [day = '', clock = ''] = time.split(' ')
  const isWorkday = new Date(day).getUTCDay() % 6 > 0
  if (UseTypeInfo.UseType === 2 && isWorkday && clock >= '06:00' && clock < '21:00') {
    return refused('当前时间不可使用加班用车，可用时间：\r\n工作日 21:00-次日06:00\r\n节假日 全天')
  }
  const has = (trait: string) => world.has(`ride: ${trait}`, member.MemberId, UseTypeInfo.UseType)
  if (UseTypeInfo.UseType !== 2 && isWorkday && clock >= '11:00' && has('only until eleven')) {
    return refused(`当前时间不可使用${UseTypeInfo.UseTypeName}，可用时间：\r\n工作日 06:00-11:00\r\n节假日 全天`)
  }
  const end = { longitude: Number(ride.EndLongitude), latitude: Number(ride.EndLatitude) }
  const endCity = cities.find(({ id }) => `${id}` === `${ride.EndCityCode}`)
  if (endCity && distance(endCity, end) > 8 && has('only within the centre')) return refused('根据贵司的差旅标准，下车地点须在市中心8公里内')
  if (UseTypeInfo.UseType !== 1 && ride.StartCityCode !== ride.EndCityCode) return refused('根据贵司的差旅标准，该用车类型不可跨城')

  const city = cities.find(({ id }) => `${id}` === ride.StartCityCode)?.name
  const trips = ride.ExternalBusinessOrderId?.flatMap(id => applicationWithId(world, id)?.trips ?? []) ?? []
  const IsChangeTravel = trips.length > 0
    && !trips.some(({ from, to, start, end }) => (city === from || city === to) && start <= day && day <= end)
  const IsBookable = !IsChangeTravel || (canChangeTravel(member) && !!ride.TravelChangeMsg)
  return { IsBookable, BookOverMsg: IsBookable ? '' : '本次用车与出差申请单的行程不符', IsChangeTravel, ChangeReasonList, UseTypeInfo }
}

/** The web page names the cities once, and asks for the reason of a change only with the order. */
answer(ValidTravelStandard, (ride, { world, member }) => ok(standardOf(world, member, cameAsForm(ride)
  ? { ...ride, ...useTypeOf(ride), StartCityCode: ride.StartCityId, EndCityCode: ride.EndCityId, TravelChangeMsg: '下单时填写' }
  : ride)))
