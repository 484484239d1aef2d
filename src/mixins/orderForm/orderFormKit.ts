import { reactive, toRefs } from 'vue'
import type { TravelFields } from '@/common/endpoints/orderForm/types'
import { Toast } from '@/common/feedback'
import { demandAll } from '@/mixins/common/answer'
import { applicationNames } from '@/mixins/applications/trips'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { applicationsMixin } from './applications'
import { attributionMixin } from './attribution'
import { bookingMixin } from './booking'
import { checksMixin } from './checks'
import { turn } from './entries'
import { financeCostBelongMixin } from './finance'
import { firstShowMixin } from './firstShow'
import type { Generation } from './generation'
import type { OrderFormHost } from './host'
import { overStandardMixin } from './overStandard'
import { priceMixin } from './price'
import { submissionMixin } from './submission'
import { travelInfoMixin } from './travelInfo'
import { travellersMixin } from './travellers'

export type { OrderFormHost }

/**
 * All that the order forms of every product share. A form makes it first, so that the kit's hooks run before its own. Besides:
 * - `travellers`, `judge(check, …)`: the order's people, with what every check has said last of them. No check touches their records or
 *   another's word. `followEditor` books them as they are now, wherever they were corrected.
 * - `needed`: the answers without which the form sends nothing.
 * - `keepFields(owner, ['field'])`, or `keep` where a check depends on it: without one of them, a new row doesn't outlive the app's end,
 *   nor the replies that come after it was touched. `isOwn(part)` tells whether the user has changed it.
 * - `bookAnother()`, before the way to another train, flight or room: the next form begins with the entries. `rebookedTrain` and
 *   `rebookedFlight` tell the pages below which day was booked there.
 * - `onceLoaded(open)`: a tap on the form's head, which stands before the form has loaded, is not lost.
 * - `isShown`, `showAfter(answer)`, `formPart`: the form shows itself once it knows what would push its controls, or after a moment.
 *   `<TripHold>` lies around the part that a word on the travellers may push later.
 */
export function orderFormKit(host: OrderFormHost, generation?: Generation) {
  const booking = bookingMixin(host, generation)
  const checks = checksMixin(booking)
  const applications = applicationsMixin(host, booking, checks)
  const travellers = travellersMixin(host, booking, checks, applications)
  const overStandard = overStandardMixin(host, booking, checks)
  const attribution = attributionMixin(booking, checks)
  const finance = financeCostBelongMixin({
    productType: host.productType,
    bookDepartmentId: () => attribution.bookDepartmentId,
    lacksDepartmentRow: true,
  })
  const price = priceMixin(host, booking, checks)
  const travelInfo = travelInfoMixin({ booking, applications, attribution, overStandard, finance })
  const { costs } = travelInfo
  /** They say which rows a business order has, and what it must fill in. */
  const switches = memberAnswer(getPublicConfigSetting, () => !!booking.isTravelBussiness)

  const answers = () => [finance.costBelonging, price.pointsLeft, ...checks.needed]

  const submission = submissionMixin(booking, {
    // Until the coupons have come, the form shows no total.
    sums: () => ({ 总价: price.awaitsCoupons ? undefined : price.totalPrice, 个人支付: price.amountOfPersonal }),
    isTripShown: () => firstShow.isTripShown,
    commitment: () => booking.isTravelBussiness
      ? {
          出差单: applicationNames(applications.instanceList),
          预订部门: travelInfo.showsDepartment ? attribution.departmentName ?? '' : '',
          ...costs.commitment(),
          ...travelInfo.showApproval ? travelInfo.approvalProcess.commitment() : { 审批人: '' },
        }
      : {},
    retry() {
      checks.retryFailedChecks()
      attribution.retryDepartment()
      costs.retry()
      if (switches.failure) void switches.load().then(isKnown => isKnown || Toast(switches.failure))
    },
    renew() {
      price.renewBalance()
      void price.pointsLeft.load()
    },
    haveEnded: () => checks.validataCount <= 0 && travelInfo.approvalerInited && costs.isLoaded && !switches.isUnderWay
      && !answers().some(({ isUnderWay }) => isUnderWay)
      && !(booking.isTravelBussiness && attribution.awaitsDepartment()),
    demand: () => demandAll(answers()),
    hasFailed: () => checks.hasFailedCheck() || costs.hasFailed || (!!switches.failure && !switches.isUnderWay)
      || (!!booking.isTravelBussiness && attribution.lacksDepartment()),
  })

  const firstShow = firstShowMixin({
    isLoaded: () => booking.isLoaded,
    // One that has failed is asked again when the user wants it, and the entries come back after that.
    areChecksOver: () => !checks.validataCount && (checks.hasFailedCheck() || !booking.isRestoring()),
    isTripKnown: () => !booking.isTravelBussiness
      || (travelInfo.approvalerInited && !costs.loading && !attribution.awaitsDepartment() && !switches.isUnderWay),
  })

  booking.keep('finance', finance.financeChoices, finance.restoreFinance)
  const costChoices = () => Object.fromEntries(costs.changeData.map(one => [`${one.modelCode} ${one.memberId || one.memberName}`, one]))
  booking.keep('costs', costChoices, choices => costs.restore(Object.values(choices)), turn.loaded, true)
  booking.restoreWhen(
    () => !!applications.externalParam.ProductType,
    () => !checks.validataCount && !checks.hasFailedCheck() && !attribution.awaitsDepartment(),
  )

  const orderFields = (options?: { withoutCostCenter?: boolean }): TravelFields =>
    ({ ...travelInfo.travelFields(options), IsUseBonusPointsPay: price.paysWithPoints(), UsedCoupons: price.usedCoupons })

  return reactive({
    ...toRefs(booking),
    ...toRefs(checks),
    ...toRefs(applications),
    ...toRefs(travellers),
    ...toRefs(overStandard),
    ...toRefs(attribution),
    ...toRefs(finance),
    ...toRefs(price),
    ...toRefs(travelInfo),
    ...toRefs(submission),
    ...toRefs(firstShow),
    switches,
    orderFields,
  })
}
export type OrderFormKit = ReturnType<typeof orderFormKit>
