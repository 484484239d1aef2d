import { reactive, ref } from 'vue'
import { onShow } from '@/kit/page'
import { Loading, Toast } from '@/common/feedback'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { type Envelope, GetResultState, messageOf } from '@/common/request'
import { endApplication } from '@/common/trip'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { loadingMixin } from '@/mixins/common/pageRequests'
import { checkContactPhone, type OrderSteps, tellOrderMayExist, underWayMixin } from '../submission'
import { tellTimeIsUp, waitingMixin } from '../waiting'
import type { FormBase } from './formBase'

/** From the tap on the submit button to the reply. */
export function placingMixin(form: FormBase) {
  const { hideLoading } = loadingMixin()
  const waitUntil = waitingMixin(200)
  const underWay = underWayMixin(form.productType)
  /** He says whether a business trip has to be proved. */
  const member = memberAnswer(getCustomerIndexInfo, () => !!form.isTravelBussiness)
  const isClickCreateOrder = ref(false)
  /** Until the user comes back to the form. */
  let hasCreated = false
  onShow(() => (hasCreated = false))

  /** The form is judged only by replies that have come. */
  async function isChecked() {
    form.retryFailedChecks()
    if (form.validataCount && !await waitUntil(() => !form.validataCount)) return void tellTimeIsUp()
    return form.isOpen() && !form.hasFailedCheck() && member.demand()
  }

  async function submitOrder<Answer extends Envelope>(steps: Omit<OrderSteps<Answer>, 'recheck' | 'onChecking'>) {
    if (isClickCreateOrder.value || hasCreated) return
    isClickCreateOrder.value = true
    let reply: Answer | undefined
    try {
      if (!await isChecked() || !form.isRestored() || !steps.check()) return
      Loading('提交中...')
      reply = await underWay(steps.send()).finally(hideLoading)
    }
    finally {
      isClickCreateOrder.value = false
    }

    hasCreated = GetResultState(reply)
    if (hasCreated) {
      form.forgetEntries()
      endApplication()
    }
    if (!reply) tellOrderMayExist(form.productType)
    else if (!form.isOpen()) Toast(hasCreated ? '订单已提交，请在行程中查看' : messageOf(reply))
    else await (hasCreated ? steps.onCreated(reply) : steps.onRefused(reply))
  }

  return reactive({ isClickCreateOrder, submitOrder, checkContactPhone })
}
