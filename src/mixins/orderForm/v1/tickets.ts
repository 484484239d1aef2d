import { inChannel } from '@/common/channels'
import { type LegParams, ValidateFlightOrder } from '@/common/endpoints/flight/cabins'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { CheckTrainStandard } from '@/common/endpoints/train/booking'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { Confirm } from '@/common/feedback'
import type { Envelope } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { passes } from '../passes'
import type { BookingValidation } from './bookingValidation'
import { isSameTraveller, type OverRecord, passengerRecord } from './rules'

export type TicketPassenger = PassengerRecord & CheckedTraveller & { OverReason?: string }

interface Verdict extends Envelope {
  PassengerList?: CheckedTraveller[] | null
}
type Matching = (one: CheckedTraveller) => (other: CheckedTraveller) => boolean

/** What trains and flights do alike: one record for each passenger, matched by the product's rule. */
function passengerChecks(kit: BookingValidation, passengers: () => TicketPassenger[], isSame: Matching) {
  const followsFirst = () => inChannel('ownStandard', kit.isPlatformDistribution) && !kit.showApplyInfo
  return {
    passengers,
    recordsOf: ({ PassengerList }: Verdict) => (PassengerList ?? []).map(passengerRecord),
    earlierOf: (record: OverRecord, _: number, earlier: OverRecord[]) => earlier.find(isSame(record)),
    flagsOf: (passenger: CheckedTraveller, { PassengerList }: Verdict) =>
      followsFirst() ? PassengerList?.[0] : PassengerList?.find(isSame(passenger)),
    onChecked: () => void changeSettings({ selectedPassengerList: passengers() }),
  }
}

function passengerOperations(kit: BookingValidation, passengers: () => TicketPassenger[], check: () => Promise<void>) {
  /** Takes the passenger with this `Id` or `CustomerId` out of the form's list, with his record. */
  function deletePassenger(id: number | string) {
    const index = passengers().findIndex(({ Id, CustomerId }) => Id === id || CustomerId === id)
    const [removed] = index < 0 ? [] : passengers().splice(index, 1)
    if (removed) kit.setRecords(kit.ResidentOverList.filter(record => !isSameTraveller(removed)(record)))
    if (inChannel('ownStandard', kit.isPlatformDistribution)) return check()
  }

  function delTravelCostById(id: number | string) {
    kit.travelCostCenters = kit.travelCostCenters.filter(({ Id, CustomerId }) => Id !== id && CustomerId !== id)
    return check()
  }

  /** Puts the reasons of one leg on a copy of the passengers. False when the order cannot go on: the user has been told. */
  function setPassengerOverReason(copies: (CheckedTraveller & { OverReason?: string })[], isBack = false) {
    let isComplete = true
    for (const passenger of copies) {
      const record = kit.ResidentOverList.find(isSameTraveller(passenger))
      passenger.OverReason = (isBack ? record?.backOverReasonInfo : record?.overReasonInfo) ?? ''
      if ((isBack ? record?.IsBackOver : record?.IsOver) && !passenger.OverReason) isComplete = false
    }
    const refusal = copies.filter(({ IsCanBook }) => !(IsCanBook ?? true)).map(({ Name, BookMsg }) => `${Name}${BookMsg ?? ''}`).join(',')
    if (refusal) void Confirm('提示', refusal, '知道了')
    return !refusal && passes(isComplete, '请输入超标原因', '超标原因')
  }

  return { deletePassenger, delTravelCostById, setPassengerOverReason }
}

interface TrainForm {
  /** The form's own reactive list. */
  passengers(): TicketPassenger[]
  seat(): { SeatName?: string, TrainId?: string | number }
  /** `ProductId` of the fast ticket, while it is chosen. */
  topspeedTicketId?(): number | undefined
}

/** A rail account may know a passenger under another name than the enterprise does. */
const isSameOnTrain: Matching = one => other =>
  (!!one.Id && one.Id === other.Id) || (isSameTraveller(one)(other) && one.Name === other.Name)

export function trainStandardMixin(kit: BookingValidation, form: TrainForm) {
  const checkTrainTravelStandard = () => kit.checkStandard({
    ...passengerChecks(kit, form.passengers, isSameOnTrain),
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
  IsInternational?(): boolean
}

export function flightStandardMixin(kit: BookingValidation, form: FlightForm) {
  function legParams(isBack: boolean): LegParams {
    const leg = form.legs()[Number(isBack)]
    if (!leg?.FlightInfoKey) return {}
    return pick(leg, ['FlightInfoKey', 'FlightNo', 'PolicyId', 'SeatCode', 'SeatPrice', 'SeatName', 'InsuranceIds'])
  }

  const checkFlightTravelStandard = () => kit.checkStandard({
    ...passengerChecks(kit, form.passengers, isSameTraveller),
    endpoint: ValidateFlightOrder,
    params: () => ({
      DepartParams: legParams(false),
      BackParams: legParams(true),
      IsValidateTravelStandard: true,
      IsInternational: !!form.IsInternational?.(),
      IsValidateFlight: false,
      CustomerIds: form.passengers().map(({ CustomerId }) => CustomerId),
      BookPassengerList: form.passengers().map(({ Id, CustomerId = '' }) => ({ Id, CustomerId })),
      ExternalId: kit.ProcessInstanceId,
      CouponIds: kit.couponId ? [kit.couponId] : [],
      DepartDate: kit.DepartDate,
    }),
  })
  return { checkFlightTravelStandard, ...passengerOperations(kit, form.passengers, checkFlightTravelStandard) }
}
