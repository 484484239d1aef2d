import { CreateInternationalFlightOrder, type FirstOrderAbroad } from '@/common/endpoints/flight/firstForm'
import { inform } from '@/common/feedback'
import { ask } from '@/common/request'
import type { Standard } from '@/mixins/flight/v1/form/passengers'
import { placingMixin } from '@/mixins/flight/v1/form/placing'
import { namesAll, need } from '@/mixins/orderForm/applicationRules'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { inChannel } from '@/common/channels'
import { noCostCenter } from '@/mixins/orderForm/v1/rules'
import { passes } from '@/mixins/orderForm/passes'
import { personKey } from '@/mixins/travellers/person'
import type { Ticket } from './ticket'

/** The checks before an order abroad, and its request. */
export function flightAbroadSubmissionMixin(
  kit: BookingValidation,
  ticket: Ticket,
  standard: Standard,
  form: () => { choosesCostCenter: boolean, totalPrice: number },
) {
  const hasCostCenter = () => !inChannel('withoutCostCenters', kit.isPlatformDistribution)

  const withReasons = () => ticket.planeSelPassengerList.map(passenger =>
    ({ ...passenger, OverReason: kit.ResidentOverList.find(({ people }) => people.includes(personKey(passenger)))?.overReasonInfo }))

  function checkApplications() {
    if (!kit.showApplyInfo || kit.NeedTravelForm !== need.required) return true
    if (!passes(kit.instanceList.length, '请选择出差申请单', '出差申请')) return false
    const isCovered = namesAll(kit.instanceList, ticket.planeSelPassengerList)
    if (!isCovered) void inform('出差申请单和出行人不匹配，请重新选择。', '确定')
    return isCovered
  }

  const check = () => passes(ticket.planeSelPassengerList.length, '请添加乘机人', '乘机人')
    && kit.checkContactPhone(ticket.contactPhone)
    && checkApplications()
    && kit.checkChangeReason()
    && kit.checkDepartment()
    && (hasCostCenter()
      ? passes(!form().choosesCostCenter || kit.costCenter.selectId, noCostCenter, '成本中心')
      : standard.setPassengerOverReason(withReasons()))

  function request(): FirstOrderAbroad {
    const { FlightCode, PolicyId, Resonid, Reson } = ticket.cabin
    const { selectId: CostCenterId, selectType: CostCenterType, selectName: CostCenterName } = kit.costCenter
    return {
      FlightCode,
      PolicyId,
      ContactPhone: ticket.contactPhone,
      BookPassengerList: withReasons(),
      InsuranceIds: ticket.submitInfoData?.InsuranceInfoList?.flatMap(({ IsSelect, InsuranceId }) => IsSelect ? InsuranceId : []) ?? [],
      IsTravelBussiness: 1,
      ResonId: Resonid,
      Reson,
      OtherCostDepartments: '',
      OtherReson: ticket.OtherReson,
      BookingReason: '',
      CostCenter: hasCostCenter() ? { CostCenterId, CostCenterType, CostCenterName } : {},
      TravelBusinessCertifyList: [],
      ExternalBusinessOrderIds: kit.applicationIds,
      TravelChangeReason: kit.changeReason,
    }
  }

  return placingMixin(kit, {
    seats: [ticket.cabin],
    isLoaded: () => !!ticket.submitInfoData,
    commitment: () => ({ 总价: form().totalPrice, 手机号: ticket.contactPhone }),
    check,
    send: () => ask(CreateInternationalFlightOrder, request()),
    isPayable: () => true,
  })
}
