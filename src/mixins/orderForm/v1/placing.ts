import { reactive, ref } from 'vue'
import { covering } from '@/kit/cover'
import { draft } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import { Toast } from '@/common/feedback'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { productTypeConfig } from '@/common/products'
import { type Envelope, GetResultState, messageOf } from '@/common/request'
import { endApplication } from '@/common/trip'
import { demandAll } from '@/mixins/common/answer'
import { type Commitment, personalRows, promise } from '@/mixins/common/commitment'
import { applicationNames } from '@/mixins/applications/trips'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { personKey } from '@/mixins/travellers/person'
import { checkContactPhone, type OrderSteps, tellOrdered, tellOrderMayExist, underWayMixin } from '../submission'
import { tellTimeIsUp, waitingMixin } from '../waiting'
import type { Finance } from '../finance'
import type { Applications } from './applications'
import type { Attribution } from './attribution'
import type { CostCenters } from './costCenters'
import type { FormCoupon } from './coupon'
import type { FormBase } from './formBase'

interface Steps<Reply extends Envelope> extends Pick<OrderSteps<Reply>, 'commitment' | 'check' | 'send' | 'onRefused'> {
  /** Leads on, and gives the order's number. */
  onCreated(reply: Reply): string
}

const orderPages = {
  [productTypeConfig.hotel]: '/pages/order/hotelOrderDetail/hotelOrderDetail',
  [productTypeConfig.flight]: '/pages/order/flightOrderDetail/flightOrderDetail',
  [productTypeConfig.train]: '/pages/order/trainOrderDetail/trainOrderDetail',
} as const

interface Parts {
  applications: Applications
  attribution: Attribution
  costs: CostCenters
  finance: Finance
  coupon: FormCoupon
}

/** From the tap on the submit button to the reply. */
export function placingMixin(form: FormBase, { applications, attribution, costs, finance, coupon }: Parts) {
  // He says whether a business trip has to be proved.
  form.needed.push(costs.costProposal, finance.costBelonging, memberAnswer(getCustomerIndexInfo, () => !!form.isTravelBussiness))
  const waitUntil = waitingMixin(200)
  const underWay = underWayMixin(form.productType)
  const isClickCreateOrder = ref(false)
  /** The form's orders, by whom they are for: another tap for the same people makes no second one. */
  const made: Record<string, string> = draft('made', () => made)() ?? {}
  const travellers = () => form.travellersOf().map(personKey).sort().join()

  /** To the cashier, or else to the order's own page. */
  function openOrder(orderNo: string, isPayable?: unknown, payQuery = {}) {
    if (isPayable) navigateTo('/pages/payment/pay/pay', { ...payQuery, serialNo: orderNo, productType: form.productType })
    else navigateTo(orderPages[form.productType]!, { orderNo })
    return orderNo
  }

  async function isWaitOver(isOver: () => boolean) {
    const isInTime = isOver() || await waitUntil(isOver)
    if (!isInTime) tellTimeIsUp()
    return isInTime
  }

  const isAnyUnderWay = () => form.needed.some(({ isUnderWay }) => isUnderWay)

  /** For whoever sends something: asks again for those that are missing or lost. False once the user was told why. */
  async function demandAnswers() {
    return await isWaitOver(() => !isAnyUnderWay()) && demandAll(form.needed)
  }

  /** The form is judged only by replies that have come. */
  async function isChecked() {
    form.retryFailedChecks()
    return await isWaitOver(() => !form.validataCount) && !form.hasFailedCheck() && await demandAnswers() && form.isOpen()
  }

  /** What a tap commits him to, by the rows of a business trip. */
  const tripCommitment = (): Commitment => form.isTravelBussiness
    ? {
        出差申请: applicationNames(applications.instanceList),
        所属部门: attribution.bookDepartmentId ? attribution.DepartmentName : '',
        ...personalRows(costs.travelCostCenters.map(({ CustomerName, isSelect, CostCenterName }) =>
          [`${CustomerName}的成本中心`, isSelect ? CostCenterName : ''])),
        ...finance.financeCommitment(),
      }
    : {}

  async function submitOrder<Reply extends Envelope>({ check, send, commitment, onCreated, onRefused }: Steps<Reply>) {
    if (isClickCreateOrder.value) return
    const isKept = promise(() => ({
      ...commitment(),
      出行人: form.travellersOf().map(({ Name }) => Name).join('、'),
      ...tripCommitment(),
    }), '预订')
    form.retryFailedChecks()
    if (!form.isRestored()) return
    const earlier = made[travellers()]
    if (earlier) return tellOrdered(() => openOrder(earlier))
    coupon.renewBalance()
    isClickCreateOrder.value = true
    let reply: Reply | undefined
    try {
      // An answer, or what he does while he reads what has changed, may begin another check.
      const hasEnded = () => !form.validataCount && !isAnyUnderWay()
      do {
        if (!await covering(isChecked) || (hasEnded() && !(check() && await isKept()))) return
      } while (!hasEnded())
      reply = await covering(() => underWay(send()), '提交中...')
    }
    finally {
      isClickCreateOrder.value = false
    }

    const isCreated = GetResultState(reply)
    if (isCreated) {
      endApplication()
      coupon.spendCoupon()
    }
    if (!reply) tellOrderMayExist(form.productType)
    else if (!form.isOpen()) Toast(isCreated ? '订单已提交，请在行程中查看' : messageOf(reply))
    else if (isCreated) made[travellers()] = onCreated(reply)
    else await onRefused(reply)
  }

  return reactive({ isClickCreateOrder, tripCommitment, submitOrder, openOrder, demandAnswers, checkContactPhone })
}
