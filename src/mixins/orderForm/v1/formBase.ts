import { computed, reactive, ref, toRef, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { navigateBack, onLoad, pages, usePage } from '@/kit/page'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { isPlatformDistribution } from '@/common/members/login'
import { failureText, tellRefusal } from '@/common/refusals'
import { type Endpoint, type Envelope, GetResultState } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { checksMixin } from '../checks'
import { entriesMixin } from '../entries'

export interface FormTerms {
  productType: number
  /** The form of an enterprise that books through its finance system: finance rows in place of cost centres and subjects. */
  isFinance?: boolean
  /** Its cost is borne by one centre, or by fields of the form's own, and not by one centre for each traveller. */
  isChargedAsOne?: boolean
  /** Flights: 2 there and back. */
  lineType?: number
}

/** What every concern of a first-generation form knows of the booking, and how it asks the service. */
export function formBaseMixin({ productType, isFinance = false, isChargedAsOne = isFinance, lineType = 0 }: FormTerms) {
  const page = usePage()
  const state = reactive({
    /** The booking information has come. */
    isLoaded: false,
    /** Who travels, with what the checks have said of them: each product keeps its own list. */
    travellersOf: (): CheckedTraveller[] => [],
    /** A train may be booked with the member's own rail account. */
    isRailAccount: (): boolean => false,
    /** The application under which the search was begun, until it has served. */
    ProcessInstanceId: toRef(useTrip(), 'ProcessInstanceId'),
    refId: '',
    isPlatformDistribution: 0,
    isTravelBussiness: toRef(useTrip(), 'bookingMethod'),
    DepartDate: '',
    agreeTheAgreements: false,
  })

  onLoad(() => {
    const { RefId } = GetSettings()
    state.refId = String(RefId ?? '')
    state.isPlatformDistribution = Number(isPlatformDistribution())
  })

  const isOpen = () => pages.includes(page)

  /** Leaves the form and `skipped` pages below it; only once, however many failures ask for it. */
  function leave(skipped = 0) {
    if (isOpen()) navigateBack(pages.length - pages.indexOf(page) + skipped)
  }

  const checks = checksMixin(reactive({ isOpen, backDetail: leave, isTravelBussiness: toRef(state, 'isTravelBussiness') }))
  /** Why the last check failed. */
  const failure = ref('')

  /** Any reply; `null` when none came; `undefined` when a newer one of its kind has taken over or the form is left. */
  const check = <Params extends object, Answer extends Envelope>(kind: string, endpoint: Endpoint<Params, Answer>, params: Params) =>
    covering(() => checks.check(kind, endpoint, params), undefined, page)

  /** Gives a successful reply only. A failure is told by `onRefused` or a toast, and no order goes out before `retry` has mended it. */
  async function verify<Params extends object, Answer extends Envelope>(
    kind: string,
    endpoint: Endpoint<Params, Answer>,
    params: Params,
    { retry, onRefused }: { retry(): unknown, onRefused?(reply: Answer): unknown },
  ) {
    const reply = await check(kind, endpoint, params)
    if (reply === undefined || (reply && GetResultState(reply))) return reply
    checks.noteFailed(kind, retry)
    failure.value = failureText(reply)
    if (reply && onRefused) onRefused(reply)
    else tellRefusal(reply)
  }

  return reactive({
    ...toRefs(state),
    ...toRefs(checks),
    isZorvelTravelStandard: computed(() => !!shownSettings.value.IsZorvelTravelStandard),
    ...entriesMixin(),
    productType,
    isFinance,
    isChargedAsOne,
    lineType,
    failure,
    isOpen,
    leave,
    check,
    verify,
    handleAgreement: (isAgreed: boolean) => void (state.agreeTheAgreements = isAgreed),
  })
}
export type FormBase = ReturnType<typeof formBaseMixin>
