import { inChannel } from '@/common/channels'
import { type LegParams, ValidateFlightOrder } from '@/common/endpoints/flight/cabins'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { CheckTrainStandard } from '@/common/endpoints/train/booking'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { inform } from '@/common/feedback'
import type { Envelope } from '@/common/request'
import { pick } from '@/common/utils/pick'
import { personKey } from '@/mixins/travellers/person'
import { passes } from '../passes'
import type { BookingValidation } from './bookingValidation'
import { isSameTraveller, passengerRecord } from './rules'

export type TicketPassenger = PassengerRecord & CheckedTraveller & { OverReason?: string }

interface Verdict extends Envelope {
  PassengerList?: CheckedTraveller[] | null
}

/** What trains and flights do alike: one record for each passenger. */
function passengerChecks(kit: BookingValidation, passengers: () => TicketPassenger[]) {
  kit.travellersOf = passengers
  const followsFirst = () => inChannel('ownStandard', kit.isPlatformDistribution) && !kit.showApplyInfo
  return {
    recordsOf: ({ PassengerList }: Verdict) => (PassengerList ?? []).map(verdict => passengerRecord(verdict, passengers())),
    flagsOf: (passenger: CheckedTraveller, { PassengerList }: Verdict) =>
      followsFirst() ? PassengerList?.[0] : PassengerList?.find(isSameTraveller(passenger)),
  }
}

function passengerOperations(kit: BookingValidation, passengers: () => TicketPassenger[], check: () => Promise<void>) {
  /** Takes him out of the form's list. */
  function deletePassenger(removed: TicketPassenger) {
    const index = passengers().findIndex(one => personKey(one) === personKey(removed))
    if (index >= 0) passengers().splice(index, 1)
    return check()
  }

  /** Puts the reasons of one leg on a copy of the passengers. False when the order cannot go on: the user has been told. */
  function setPassengerOverReason(copies: (CheckedTraveller & { OverReason?: string })[], isBack = false) {
    let isComplete = true
    for (const passenger of copies) {
      const record = kit.ResidentOverList.find(({ people }) => people.includes(personKey(passenger)))
      passenger.OverReason = (isBack ? record?.backOverReasonInfo : record?.overReasonInfo) ?? ''
      if ((isBack ? record?.IsBackOver : record?.IsOver) && !passenger.OverReason) isComplete = false
    }
    const refusal = copies.filter(({ IsCanBook }) => !(IsCanBook ?? true)).map(({ Name, BookMsg }) => `${Name}${BookMsg ?? ''}`).join(',')
    if (refusal) void inform(refusal)
    return !refusal && passes(isComplete, '请输入超标原因', '超标原因')
  }

  return { deletePassenger, setPassengerOverReason }
}

interface TrainForm {
  /** The form's own reactive list. */
  passengers(): TicketPassenger[]
  seat(): { SeatName?: string, TrainId?: string | number }
  /** `ProductId` of the fast ticket, while it is chosen. */
  topspeedTicketId?(): number | undefined
}

export function trainStandardMixin(kit: BookingValidation, form: TrainForm) {
  const checks = passengerChecks(kit, form.passengers)
  const checkTrainTravelStandard = () => kit.checkStandard({
    ...checks,
    endpoint: CheckTrainStandard,
    params: () => ({
      SeatName: form.seat().SeatName,
      TrainNo: form.seat().TrainId,
      ExternalId: kit.ProcessInstanceId,
      DepartDate: kit.DepartDate,
      CustomerIds: form.passengers().flatMap(({ CustomerId }) => CustomerId || []),
      BookPassengerList: form.passengers().map(({ Id, CustomerId = '', Name, IdentityType, IdentityNo }) =>
        ({ Id, CustomerId, Name, IdentityType, IdentityNo })),
      TopspeedTicketId: form.topspeedTicketId?.(),
    }),
  })
  return { checkTrainTravelStandard, ...passengerOperations(kit, form.passengers, checkTrainTravelStandard) }
}

interface FlightForm {
  /** The form's own reactive list. */
  passengers(): TicketPassenger[]
  /** The way out, and the way back if there is one. */
  legs(): (LegParams | undefined)[]
}

export function flightStandardMixin(kit: BookingValidation, form: FlightForm) {
  function legParams(isBack: boolean): LegParams {
    const leg = form.legs()[Number(isBack)]
    if (!leg?.FlightInfoKey) return {}
    return pick(leg, ['FlightInfoKey', 'FlightNo', 'PolicyId', 'SeatCode', 'SeatPrice', 'SeatName', 'InsuranceIds'])
  }

  const checks = passengerChecks(kit, form.passengers)
  const checkFlightTravelStandard = () => kit.checkStandard({
    ...checks,
    endpoint: ValidateFlightOrder,
    params: () => ({
      DepartParams: legParams(false),
      BackParams: legParams(true),
      IsValidateTravelStandard: true,
      IsValidateFlight: false,
      CustomerIds: form.passengers().map(({ CustomerId = '' }) => CustomerId),
      BookPassengerList: form.passengers().map(({ Id, CustomerId = '' }) => ({ Id, CustomerId })),
      ExternalId: kit.ProcessInstanceId,
      CouponIds: kit.couponId ? [kit.couponId] : [],
      DepartDate: kit.DepartDate,
    }),
  })
  return { checkFlightTravelStandard, ...passengerOperations(kit, form.passengers, checkFlightTravelStandard) }
}
