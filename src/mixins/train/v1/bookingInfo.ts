import { GetTrainOrderSubmit } from '@/common/endpoints/train/booking'
import type { DirectRequest, TrainBookingInfo } from '@/common/endpoints/train/bookingTypes'
import { inform } from '@/common/feedback'
import { GetSettings } from '@/common/settings'
import { need } from '@/mixins/orderForm/applicationRules'
import { outdatedTickets } from '../handOver'
import type { FirstForm } from './form'

/** What both the booking information and the order are asked for. */
export function ticketOf({ order, isGrab }: FirstForm): DirectRequest {
  const { DepCode, ArrCode, DepDate, TrainId, SeatCode, TicketModel } = order.legs[0]
  const mode = isGrab ? { IsGrabOrder: true } : { TicketModel, Is12306Account: order.is12306Account }
  return { DepCode, ArrCode, DepDate, TrainId, SeatCode, IsTravelBussiness: 1, ...mode }
}

/** Loads what the service says of the chosen ticket, and fills the form with it. */
export async function getTrainOrderInfo(form: FirstForm): Promise<void> {
  const { kit, order, isGrab } = form
  const { TrainId, SeatName } = order.legs[0]
  if (!TrainId) return
  if (!isGrab) kit.DepartDate = GetSettings().DepartDateTrainJson?.fulldate ?? ''
  const params = { ...ticketOf(form), SeatName, ExternalId: isGrab ? undefined : kit.ProcessInstanceId }
  const info = await kit.verify('bookingInfo', GetTrainOrderSubmit, params, {
    retry: () => getTrainOrderInfo(form),
    onRefused: ({ Msg = '' }) => inform(Msg).then(() => toDetail(form)),
  })
  if (!info) return

  order.submitInfoData = info
  // Who comes back to his own passengers must not send these in their place.
  order.passengerList = kit.isRestoring() ? [] : info.LastPassengerList?.slice(0, info.TrainInfo?.MaxBookCount) ?? []
  order.contactName = info.ContactName ?? ''
  order.contactPhone ||= info.ContactPhone ?? ''
  kit.NeedTravelForm = info.NeedTravelForm ?? need.none
  kit.IsCanChangeTravel = !!info.IsCanChangeTravel
  if (isGrab) takeGrabTerms(form, info)
  else takeTerms(form, info)
  await Promise.all([loadApplications(form, info), form.standard.checkTrainTravelStandard()])
}

function toDetail({ kit, variant, reason }: FirstForm) {
  if (variant !== 'plain') return kit.leave(reason.ResonId ? 1 : 0)
  outdatedTickets.give(true)
  kit.leave()
}

function takeTerms({ kit, order }: FirstForm, info: TrainBookingInfo) {
  order.topspeedTicketInfo = info.TopspeedTicketInfo ?? undefined
  kit.takeAttribution(info)
  kit.financeInit(info)
}

function takeGrabTerms(form: FirstForm, { DepartmentInfoList, HasProject, Department, GrabTicketInfo }: TrainBookingInfo) {
  const { kit } = form
  kit.takeAttribution({ DepartmentInfoList, HasProject })
  if (kit.isSingleDep && Department) kit.DepartmentName = Department
  form.grabTicketSelect = GrabTicketInfo?.GrabSpeedLevelInfo?.findLast(({ IsSelected }) => IsSelected)
}

/** A grab looks its passengers' applications up; the other forms attach the one under which the search was begun. */
function loadApplications({ kit, order, isGrab }: FirstForm, { TrainInfo, LastPassengerList, IsCanChangeTravel }: TrainBookingInfo) {
  const { tapDepat, tapArrive } = GetSettings()
  const train = isGrab ? undefined : TrainInfo
  const trip = {
    personList: LastPassengerList ?? [],
    departDate: order.legs[0].DepDate,
    OrgCity: train?.DepCity || tapDepat?.cityName || '',
    DstCity: train?.ArrCity || tapArrive?.cityName || '',
    IsAll: false,
    ProductType: kit.productType,
    IsCanChangeTravel,
  }
  return isGrab ? kit.findApplications(trip, Number(order.is12306Account)) : kit.GetExternalOrder(trip)
}
