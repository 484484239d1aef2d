import type { DirectRequest } from '@/common/endpoints/train/bookingTypes'
import type { FirstChosenSeat, FirstOrderTerms } from '@/common/endpoints/train/firstForm'
import { inChannel } from '@/common/channels'
import { ticketOf } from './bookingInfo'
import { bookingReasonOf, bookTypeOf } from './checks'
import type { FirstForm } from './form'

/** The finance form and the grab send an empty text for what is not set. */
function singleCostCenter({ kit: { costCenter: { selectId, selectType, selectName } } }: FirstForm): FirstOrderTerms['CostCenter'] {
  return { CostCenterId: selectId || '', CostCenterType: selectType || '', CostCenterName: selectName ?? '' }
}

const seatListResult = ({ seats, info }: FirstForm) => seats.inTapOrder(0).map(({ line, key }): FirstChosenSeat =>
  ({ line, type: key, id: `${key}${line}`, index: info.SeatInfoList?.findIndex(cell => cell.key === key) ?? 0 }))

function grabTerms(form: FirstForm) {
  const { kit, items } = form
  const hasBookingReason = !!bookingReasonOf(form)
  return {
    BookingReason: hasBookingReason ? items : '',
    ExternalBusinessOrderIds: hasBookingReason ? [] : kit.applicationIds,
    GrabSpeedLevel: form.grabTicketSelect?.GrabSpeedLevel,
    CostCenter: singleCostCenter(form),
  }
}

function ticketTerms(form: FirstForm) {
  const { kit, order } = form
  const isCharged = kit.isTravelBussiness && !inChannel('withoutCostCenters', kit.isPlatformDistribution)
  const own = kit.isFinance
    ? { CostCenter: isCharged ? singleCostCenter(form) : null, ...kit.financeFields() }
    : { CostCenter: null, ...kit.costCenterFields(), IsChangeRebuy: order.IsChangeRebuy }
  return {
    BookingReason: '',
    ExternalBusinessOrderIds: kit.applyNoList(),
    IsAcceptNoSeat: Number(form.isAcceptNoseat),
    ChooseSeats: seatListResult(form),
    TopspeedTicketId: order.TopspeedTicketId ?? '' as const,
    ...kit.subjectFields(),
    ...own,
  }
}

export function orderRequest(form: FirstForm): DirectRequest & FirstOrderTerms {
  const { kit, order } = form
  return {
    ...ticketOf(form),
    ...form.reason,
    ContactName: order.contactName,
    ContactPhone: order.contactPhone,
    BookPassengerList: order.passengerList,
    OtherReson: form.items,
    InsuranceIds: null,
    BookType: bookTypeOf(form),
    DepartmentId: kit.bookDepartmentId,
    TravelBusinessCertifyList: kit.certificates,
    TravelChangeReason: kit.changeReason,
    ...form.isGrab ? grabTerms(form) : ticketTerms(form),
  }
}
