import { computed, reactive, shallowRef, toRefs, watch } from 'vue'
import { gift } from '@/kit/draft'
import { usePage } from '@/kit/page'
import { flightChange, singleDateCalendar, type SingleDateModel } from '@/common/calendar/singleDateCalendar'
import { dateHelper } from '@/common/calendar/date'
import { isSameId } from '@/common/endpoint'
import {
  type ChangeOfferKey,
  GetPassengersAndReasons,
  operations,
  type PassengerId,
  type PassengersAndReasons,
  type PickedReason,
  type ReasonType,
  type TicketHolder,
  voluntary,
} from '@/common/endpoints/flight/changeAndRefund'
import type { ApprovalFlags } from '@/common/endpoints/orders/changes'
import { followChanges } from '@/common/orderNews'
import { $request } from '@/common/request'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin } from '@/mixins/common/pageRequests'
import { pickedReasonMixin } from './reason'

/** The cabin to which they are changed. */
export interface ChosenChange extends ChangeOfferKey, ApprovalFlags, WantedChange {
  MRQueryKey: string
  SalePrice: number
  /** For breaking the standard, where the reason page has asked for it. */
  ResonId?: number
  Reson?: string
}

/** Whose tickets are to be changed, and why. */
export interface WantedChange {
  OrderSerialNo: string
  PassengerList: PassengerId[]
  reasonType: ReasonType
  ChangeReason: PickedReason | string
}
/** For the list of flights to change to. */
export const wantedChange = gift<WantedChange>('wantedChange')
/** For the application. */
export const chosenChange = gift<ChosenChange>('chosenChange')

type Operation = keyof typeof operations

/** The passengers of the order that the address names, and what may be done for them. */
export function ticketHoldersMixin(operation: Operation, onLoaded?: (reply: PassengersAndReasons) => void) {
  const { OrderSerialNo = '', PassengerId = '' } = usePage().query
  const params = { OperationTypeEnum: operations[operation], OrderSerialNo, PassengerIds: PassengerId ? [PassengerId] : [] }
  const ask = () => follow(() => $request({ apiName: GetPassengersAndReasons, params, config: { notNeedAbort: true } }))
  const opening = openingMixin(async (): Promise<PassengersAndReasons> => {
    const reply = await ask()
    onLoaded?.(reply)
    return reply
  })
  // One of them may have been changed or refunded since.
  const follow = followChanges(() => ask().then(reply => (opening.content.value = reply), () => {}))
  useEntries().resumeWhen(() => opening.content.value)
  return { ...opening, OrderSerialNo, PassengerId, passengerList: computed(() => opening.content.value?.PassengerList ?? []) }
}

/** What a change of date and a refund both ask first: for whom, and why. */
export function passengersAndReasonMixin(operation: Operation, onLoaded?: (reply: PassengersAndReasons) => void) {
  const state = reactive({
    /** In the order of choosing. */
    selectPassengerList: [] as PassengerId[],
    reasonType: undefined as ReasonType | undefined,
    isReasonTypeOpen: false,
  })
  const holders = ticketHoldersMixin(operation, (reply) => {
    const all = reply.PassengerList ?? []
    state.selectPassengerList = all
      .filter(({ PassengerId, IsOperationable }) => IsOperationable && (all.length === 1 || String(PassengerId) === holders.PassengerId))
      .map(({ PassengerId }) => PassengerId)
    onLoaded?.(reply)
  })

  const entries = useEntries()
  entries.keep(state, 'reasonType')
  const choose = (ids: PassengerId[]) => void (state.selectPassengerList = ids.flatMap(id =>
    holders.passengerList.value.find(one => isSameId(one.PassengerId, id) && one.IsOperationable)?.PassengerId ?? []))
  entries.keepAs('passengers', () => state.selectPassengerList, choose)
  watch(holders.passengerList, () => choose(state.selectPassengerList))

  function selectPassenger({ PassengerId, IsOperationable }: TicketHolder) {
    if (!IsOperationable) return
    const others = state.selectPassengerList.filter(id => !isSameId(id, PassengerId))
    state.selectPassengerList = others.length < state.selectPassengerList.length ? others : [...others, PassengerId]
  }

  function takeReasonType(type: ReasonType) {
    state.reasonType = type
    state.isReasonTypeOpen = false
  }

  return {
    ...holders,
    ...toRefs(state),
    ...pickedReasonMixin('flight', operation, () => holders.content.value?.ChangeAndRefundReasons),
    needsReason: computed(() => !!holders.content.value?.IsMandatoryReason && state.reasonType?.Code === String(voluntary[operation])),
    selectPassenger,
    takeReasonType,
  }
}

/** The calendar for a booked flight's new day. It keeps that day in the settings record, apart from the dates of a search. */
export function changeCalendarMixin(open: () => unknown) {
  const calendar = singleDateCalendar()
  const oneJsonDate = shallowRef<SingleDateModel>()

  function openDateControl() {
    calendar.checkDate({ startDate: dateHelper.getCurrentTime('YYYY-MM-DD') }, '', flightChange)
    oneJsonDate.value = calendar.initDate()
    open()
  }

  return { oneJsonDate, openDateControl }
}
