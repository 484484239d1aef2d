import type { ApprovalSyncParams } from '@/common/endpoints/car/didi'
import type { CarStandardParams } from '@/common/endpoints/car/prices'
import type { CarOrderParams, DidiOrderParams, OrderLine } from '@/common/endpoints/car/submit'
import { need } from '@/mixins/orderForm/applicationRules'
import { platforms, privateUse, type RidePlace, type UseTypeItem } from '../ride'
import { useTypeKeys } from '../useTypes'
import type { TravelInfo } from './travelInformation'

/** DiDi's scene whose rides need no approval. */
const sceneWithoutApproval = 4

/** All that is known of a ride at the tap on the call button. */
export interface Call extends TravelInfo {
  useType: UseTypeItem
  start: RidePlace
  end: RidePlace
  /** Empty for now. */
  UseTime: string
  riderName: string
  lines: OrderLine[]
  UnitedPricekey: string
}

const isPrivate = ({ useType }: Call) => useType.UseType === privateUse
const whenOf = ({ UseTime }: Call) => ({ UseTime, UserType: Number(!!UseTime) })
const contactOf = ({ riderName, contactPhone }: Call) => ({ Name: riderName, Phone: contactPhone })

const addressOf = ({ start, end }: Call) => ({
  StartCityCode: start.CityCode,
  StartCityId: start.CityCode,
  StartAddress: start.Name,
  StartLongitude: start.Longitude,
  StartLatitude: start.Latitude,
  StartAOIType: start.BelongToAOIType,
  EndCityCode: end.CityCode,
  EndCityId: end.CityCode,
  EndAddress: end.Name,
  EndLongitude: end.Longitude,
  EndLatitude: end.Latitude,
  EndAOIType: end.BelongToAOIType,
})

export const needDidiApproval = ({ applyId, activeDidiRule: rule }: Call) =>
  applyId.length > 0 && rule?.SceneType !== sceneWithoutApproval
  && [need.optional, need.required].includes(rule?.NeedTravelForm ?? need.none)

export function standardParams(call: Call, privilegeStaffShowTravelForm: boolean): CarStandardParams {
  const { useType, start, end, UseTime } = call
  return {
    TravelStandardType: useType.UseType,
    UseType: Number(!!UseTime),
    UseTime,
    StartCityId: start.CityCode || 0,
    StartCityCode: start.CityCode || 0,
    EndCityId: end.CityCode || 0,
    EndCityCode: end.CityCode || 0,
    SceneType: useType.SceneType ?? 0,
    IsTravelBussiness: Number(!isPrivate(call)),
    PayerType: 1,
    ValidType: 2,
    DepartmentId: call.DepartmentId,
    TravelChangeMsg: call.travelChangeReason,
    StartLongitude: start.Longitude || 0,
    StartLatitude: start.Latitude || 0,
    EndLongitude: end.Longitude || 0,
    EndLatitude: end.Latitude || 0,
    ...(privilegeStaffShowTravelForm || call.NeedTravelForm > 0) && { ExternalBusinessOrderId: call.applyId },
  }
}

export function orderParams(call: Call): CarOrderParams {
  const { useType, start, end, UseTime } = call
  return {
    TravelStandardType: useType.UseType,
    ...whenOf(call),
    ServiceType: Number(!!UseTime),
    CarCreateList: call.lines.filter(({ CarSupplier }) => CarSupplier !== platforms.didi),
    PayerType: 1,
    BookType: 0,
    SupplierType: 0,
    ContacterInfo: contactOf(call),
    DepartmentId: call.DepartmentId,
    ExternalBusinessOrderIds: call.applyId,
    StartCityId: start.CityCode,
    StartCityName: start.CityName,
    EndCityId: end.CityCode,
    EndCityName: end.CityName,
    StartName: start.Name,
    EndName: end.Name,
    StartAddress: start.Address ?? '',
    EndAddress: end.Address ?? '',
    TravelChangeReason: call.travelChangeReason,
    SceneType: useType.SceneType ?? 0,
    UnitedPricekey: call.UnitedPricekey,
    CostCenterListV2: call.costs,
    Reason: call.useReason,
    IsTravelBussiness: Number(!isPrivate(call)),
  }
}

export const approvalParams = (call: Call, OrderSerialNoFromDoVa: string): ApprovalSyncParams => ({
  ...whenOf(call),
  OrderSerialNoFromDoVa,
  ExternalBusinessOrderIds: call.applyId,
  RegulationId: call.activeDidiRule?.RegulationId ?? '',
  AddressInfo: addressOf(call),
})

export function didiParams(call: Call): DidiOrderParams {
  const { useType, activeDidiRule: rule } = call
  const common = { ContacterInfo: contactOf(call), ...call.finance, ...whenOf(call), AddressInfo: addressOf(call) }
  if (isPrivate(call)) return { ...common, SupplierType: platforms.didi, PayerType: 1, IsTravelBussiness: 0 }
  const hasDidi = call.lines.some(({ CarSupplier }) => CarSupplier === platforms.didi)
  return {
    ...common,
    SupplierType: platforms.didi,
    PayerType: 0,
    IsTravelBussiness: 1,
    DepartmentId: call.DepartmentId,
    Reason: call.useReason,
    CarUseType: useType.UseType,
    BookType: 0,
    ExternalBusinessOrderIds: needDidiApproval(call) ? call.applyId : [],
    CostCenterListV2: call.costs,
    TravelChangeReason: call.travelChangeReason,
    ValidType: 2,
    ...useType.UseType === useTypeKeys.business && { SceneType: useType.SceneType },
    ...hasDidi && { RegulationId: rule?.RegulationId ?? '', SceneId: rule?.SceneType ?? 0 },
  }
}
