import { computed, reactive, toRefs } from 'vue'
import type { BrokenRule, CheckedTraveller, Reason } from '@/common/endpoints/orderForm/types'
import { productTypeConfig } from '@/common/products'
import type { Endpoint, Envelope } from '@/common/request'
import { pickerPage } from '@/mixins/pickers/picker'
import { type Booking } from './booking'
import type { Checks } from './checks'
import { turn } from './entries'
import type { OrderFormHost } from './host'

/** What the reason page shows, and once the user has confirmed there, his reason. */
export interface OverRuleData extends Partial<Reason> {
  details?: BrokenRule[]
  reasons?: Reason[]
}

export const overReasonRow = (take: (reason: Reason) => unknown) =>
  pickerPage<Reason, OverRuleData>('/pages/product3.0/overReason', 'overReason', take)

/** A successful check of the travel standard, whatever the product calls these fields. */
export interface Verdict {
  overAmount?: number
  rules?: BrokenRule[] | null
  reasons?: Reason[] | null
  passengers?: CheckedTraveller[] | null
  /** Who may be booked; unless those say it. */
  bookable?: CheckedTraveller[]
  IsUseZorvelApproval?: boolean
}

/** `overPayType`: who pays what lies above the standard. */
export const payer = { company: 0, traveller: 1 }

interface ProductRules {
  /** `BreakRuleType` of a price above the standard. */
  priceRule: number
  firstPayer: number
  /** Each verdict with an excess returns to the first payer. */
  resetsPayer: boolean
  /** The service lists a placeholder, with the id 0, among the reasons. */
  hasEmptyReason: boolean
}

const hotelRules: ProductRules = { priceRule: 2, firstPayer: payer.traveller, resetsPayer: false, hasEmptyReason: false }
const productRules: Record<number, ProductRules> = {
  [productTypeConfig.flight]: { priceRule: 1, firstPayer: payer.company, resetsPayer: true, hasEmptyReason: true },
  [productTypeConfig.train]: { priceRule: 3, firstPayer: payer.traveller, resetsPayer: true, hasEmptyReason: true },
}

/** The rules that need a reason: a price needs none from him who pays the excess himself. */
export const handleOverRuleByPayType = (rules: BrokenRule[], isSelfPaid: boolean, priceRule: number) =>
  isSelfPaid ? rules.filter(({ BreakRuleType }) => Number(BreakRuleType) !== priceRule) : rules

const standard = 'standard'

/** The verdict on the travel standard, who pays the excess, and the user's reason. */
export function overStandardMixin(host: OrderFormHost, booking: Booking, checks: Checks) {
  const { priceRule, firstPayer, resetsPayer, hasEmptyReason } = productRules[host.productType] ?? hotelRules
  const state = reactive({
    isCanSelfPaid: false,
    overAmount: 0,
    overPayType: firstPayer,
    validatePassengerList: [] as CheckedTraveller[],
    IsUseZorvelApproval: true,
    /** Typed, on forms without the reason page. */
    overRuleReason: '',
  })
  const held = reactive({ rules: [] as BrokenRule[], reasons: [] as Reason[], chosen: undefined as Partial<Reason> | undefined })

  const canChoosePayer = computed(() => state.isCanSelfPaid && state.overAmount > 0 && (host.mayPaySelf?.() ?? true))
  const isSelfPaid = computed(() => canChoosePayer.value && state.overPayType === payer.traveller)
  const overRuleReasonList = computed(() => handleOverRuleByPayType(held.rules, isSelfPaid.value, priceRule))
  const isOver = computed(() => overRuleReasonList.value.length > 0)
  const overRuleData = computed((): OverRuleData => ({ details: overRuleReasonList.value, reasons: held.reasons, ...held.chosen }))

  /** What the payer and the reason have been chosen for. */
  const broken = () => JSON.stringify([state.overAmount, held.rules])

  /** `onRefused` gives true when it has dealt with a refusal; else the user checks again or leaves. */
  function checkStandard<Params extends object, Answer extends Envelope>(
    endpoint: Endpoint<Params, Answer>,
    params: Params,
    onSuccess: (reply: Answer) => void,
    onRefused?: (reply: Answer) => boolean,
  ) {
    return checks.verify(standard, { endpoint, params, onSuccess, onRefused, retry: () => host.validataStandard() })
  }

  /** The payer and the reason that he has chosen stand until it is about something else. */
  function takeVerdict({ overAmount = 0, rules, reasons, passengers, bookable, IsUseZorvelApproval }: Verdict) {
    const isOther = JSON.stringify([overAmount, rules ?? []]) !== broken()
    state.overAmount = overAmount
    if (isOther && resetsPayer && overAmount > 0) state.overPayType = firstPayer
    state.validatePassengerList = passengers ?? []
    booking.judge(standard, bookable ?? passengers ?? [], ({ BookMsg: Message, IsCanBook = false, NeedTravelForm }) =>
      ({ IsCanBook, NeedTravelForm, Message }))
    state.IsUseZorvelApproval = !!IsUseZorvelApproval
    held.rules = rules ?? []
    held.reasons = (reasons ?? []).filter(({ ReasonId }) => ReasonId || !hasEmptyReason)
    if (isOther) held.chosen = undefined
  }

  /** Nobody is left to be judged, not by a reply that is still to come either. */
  function clearVerdict() {
    checks.dropCheck(standard)
    booking.simplePassengerList = []
    takeVerdict({})
  }

  const changePayType = (payType: number) => void (state.overPayType = payType)

  const openReasons = overReasonRow(reason => (held.chosen = reason))

  booking.keepFields(state, ['overRuleReason'])
  /** Another room or train breaks other rules, or costs more. */
  function keepForSame<Choice>(name: string, read: () => Choice, restore: (choice: Choice) => void) {
    const keep = () => ({ broken: broken(), choice: read() })
    booking.keep(name, keep, kept => void (kept.broken === broken() && restore(kept.choice)), turn.checked)
  }
  keepForSame('reason', () => held.chosen, chosen => (held.chosen = chosen))
  keepForSame('payer', () => state.overPayType, changePayType)

  return reactive({
    ...toRefs(state),
    canChoosePayer,
    isSelfPaid,
    isOver,
    overRuleReasonList,
    overRuleData,
    checkStandard,
    takeVerdict,
    clearVerdict,
    changePayType,
    checkOverReason: () => openReasons(overRuleData.value),
    changeOverRuleReason: (text: string) => void (state.overRuleReason = text),
  })
}
export type OverStandard = ReturnType<typeof overStandardMixin>
