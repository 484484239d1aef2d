import type { FirstLegOrder } from '@/common/endpoints/flight/firstForm'
import { CreateFlightOrder, CreateReturnFlightOrder } from '@/common/endpoints/flight/orderForm'
import { ask } from '@/common/request'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { inChannel } from '@/common/channels'
import type { TicketPassenger } from '@/mixins/orderForm/v1/tickets'
import { passes } from '@/mixins/orderForm/passes'
import { type Leg, seatKeyOf } from '@/mixins/flight/order/legs'
import type { Booking } from './booking'
import type { Standard } from './passengers'
import { placingMixin } from './placing'

/** The checks before an order at home, and its request. */
export function flightSubmission1Mixin(kit: BookingValidation, booking: Booking, standard: Standard) {
  const [out, back] = booking.legs
  /** For each leg the passengers with that leg's reasons, as the last check has left them. */
  let passengersOf = new Map<Leg, TicketPassenger[]>()

  function checkReasons() {
    passengersOf = new Map(booking.legs.map(leg => [leg, booking.planeSelPassengerList.map(passenger => ({ ...passenger }))]))
    return [...passengersOf].every(([leg, copies]) => standard.setPassengerOverReason(copies, leg === back))
  }

  const checkApplications = () => !kit.showApplyInfo || kit.checkApplyForm(booking.planeSelPassengerList)
  const lastTripChecks = back ? [kit.validateSubject, kit.checkCertificates] : [kit.checkCertificates, kit.validateSubject]
  const checkTrip = () => [checkApplications, kit.checkChangeReason, kit.checkDepartment, ...lastTripChecks].every(step => step())

  const check = () => passes(booking.planeSelPassengerList.length, '请添加乘机人', '乘机人')
    && kit.checkContactPhone(booking.contactPhone)
    && checkReasons()
    && (!kit.isTravelBussiness || checkTrip())
    && passes(kit.isFinance || !booking.submitInfoData?.TicketNotices?.length || kit.agreeTheAgreements, '请阅读并同意购票须知及其他政策', '购票须知')
    && kit.checkCostCenters()
    && kit.checkBeLongCanSubmit()

  /** The finance system takes the order's one cost centre; on the first leg with empty texts for what is not chosen. */
  function costFields(leg: Leg): Pick<FirstLegOrder, 'CostCenter' | 'CostCenterList'> {
    if (!kit.isTravelBussiness || inChannel('withoutCostCenters', kit.isPlatformDistribution)) return { CostCenter: null }
    if (!kit.isFinance) return kit.costCenterFields()
    const { selectId, selectType, selectName = '' } = kit.costCenter
    const none = leg === back ? 0 : ''
    return { CostCenter: { CostCenterId: selectId || none, CostCenterType: selectType || none, CostCenterName: selectName } }
  }

  const orderOf = (leg: Leg): FirstLegOrder => ({
    ...seatKeyOf(leg),
    IsTravelBussiness: back ? kit.isTravelBussiness : 1,
    ContactName: '',
    ContactPhone: booking.contactPhone,
    OtherContactPhone: '',
    BookPassengerList: passengersOf.get(leg) ?? [],
    ResonId: leg.seat.Resonid ?? 0,
    Reson: leg.seat.Reson ?? '',
    OtherCostDepartments: '',
    BookingReason: '',
    OtherReson: booking.OtherReson,
    InsuranceIds: booking.insuranceIdsOf(leg),
    TravelBusinessCertifyList: kit.certificates,
    DepartmentId: kit.bookDepartmentId,
    ExternalBusinessOrderIds: kit.applyNoList(),
    TravelChangeReason: kit.changeReason,
    ...costFields(leg),
    ...kit.subjectFields(),
    ...kit.financeFields(),
    ...leg === back ? { ConsumeReasonsId: undefined } : { CouponIds: kit.couponId ? [kit.couponId] : undefined },
  })

  return placingMixin(kit, {
    seats: booking.legs.map(({ seat }) => seat),
    isLoaded: () => !!booking.submitInfoData,
    commitment: () => ({ 总价: booking.totalPrice, 手机号: booking.contactPhone }),
    check,
    send: () => back
      ? ask(CreateReturnFlightOrder, { DepartParams: orderOf(out), BackParams: orderOf(back) })
      : ask(CreateFlightOrder, orderOf(out)),
    isPayable: ({ IsBoss, AuditStatus, CanPay }) => CanPay && (IsBoss || AuditStatus !== 0),
    payQuery: back && { CreateOrder: true },
  })
}
