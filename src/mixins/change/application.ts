import { computed, reactive, shallowRef, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { navigateBack, pages, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import type { BrokenRule, Reason } from '@/common/endpoints/orderForm/types'
import type { ApprovalFlags, ChangeTerms } from '@/common/endpoints/orders/changes'
import { inform } from '@/common/feedback'
import { isBusinessBooking } from '@/common/settings'
import { sumYuan, toFen } from '@/common/utils/money'
import { approvalFlowMixin } from '@/mixins/approvalFlow/approvalFlow'
import { ownApprovers } from '@/mixins/approvalFlow/ownApprovers'
import { promise } from '@/mixins/common/commitment'
import { useEntries } from '@/mixins/common/entries'
import { handleOverRuleByPayType, overReasonRow, payer } from '@/mixins/orderForm/overStandard'
import { passes } from '@/mixins/orderForm/passes'
import { termsAtTap } from '@/mixins/orders/afterSales'
import { type ChangeProduct, changeProducts } from './products'

/** A preview, with what each product has its own name for. */
export interface Terms extends ChangeTerms {
  totalPrice?: number
  /** For breaking the standard. */
  reasons?: Reason[]
  /** Where the service says so itself; else any broken rule means it. */
  isOver?: boolean
}

/** The last step of changing a ticket: who pays an excess, the reason for it, and the approvers. */
export function changeApplicationMixin(product: ChangeProduct, flags: ApprovalFlags = {}) {
  const { productType, priceRule, firstPayer, reasonMissing } = changeProducts[product]
  const page = usePage()
  const isBusiness = !inChannel('alwaysPrivate') && isBusinessBooking()
  const terms = shallowRef<Terms>()
  const rules = computed((): BrokenRule[] => terms.value?.BreakRuleList ?? [])
  const state = reactive({ overPayType: firstPayer, overReason: undefined as Reason | undefined })

  const totalPrice = computed(() => terms.value?.totalPrice ?? 0)
  const overAmount = computed(() => terms.value?.ExceedPrice ?? 0)
  const cashbackAccountBalance = computed(() => terms.value?.CashbackAccountBalance ?? 0)
  const canChoosePayer = computed(() => !!terms.value?.IsCanSelfPay && overAmount.value > 0)
  const isSelfPaid = computed(() => canChoosePayer.value && state.overPayType === payer.traveller)
  /** The excess may be more than the change costs. */
  const ownAmount = computed(() => isSelfPaid.value ? Math.min(overAmount.value, totalPrice.value) : 0)
  const details = computed(() => handleOverRuleByPayType(rules.value, isSelfPaid.value, priceRule))
  const isOver = computed(() => {
    const isAsJudged = details.value.length === rules.value.length
    return (isAsJudged ? terms.value?.isOver : undefined) ?? details.value.length > 0
  })
  const showApproval = computed(() =>
    !!flags.IsUseZorvelApproval && !!(isOver.value ? flags.BookOverIsNeedApprovalFlow : flags.BookNotOverIsNeedApprovalFlow))
  const showCashbackAccountBalanceTip = computed(() => {
    const own = toFen(isBusiness ? ownAmount.value : totalPrice.value)
    return own > 0 && toFen(cashbackAccountBalance.value) >= own
  })

  const approval = approvalFlowMixin(() =>
    ({ isCreated: true, approvalOrderType: '1', billType: String(productType), checkParam: { departmentId: terms.value?.DepartmentId } }))

  function checkOverReason() {
    const reasons = terms.value?.reasons?.filter(({ ReasonId }) => ReasonId) ?? []
    openReasons({ details: details.value, reasons, ...state.overReason })
  }
  const openReasons = overReasonRow(reason => (state.overReason = reason))

  const entries = useEntries()
  entries.keep(state, 'overPayType', 'overReason')
  entries.keepAs('approvers', ...ownApprovers(approval))
  entries.resumeWhen(() => terms.value)

  /** What the request says of all this; nothing, after a message, while something is missing. */
  async function collect() {
    if (!passes(terms.value, '改签信息尚未加载，请稍后再试')) return
    if (!passes(!isOver.value || state.overReason?.Reason, reasonMissing)) return
    if (showApproval.value && !(await covering(approval.demand) && pages.includes(page))) return
    const ApprovalerInfos = showApproval.value ? approval.getApprovalerList(true) : undefined
    if (ApprovalerInfos === null) return
    return { OverReason: (isOver.value && state.overReason?.Reason) || '', IsSelfPaid: isSelfPaid.value, ApprovalerInfos }
  }

  /** Called at the tap. `read` loads the preview again. */
  function isStillWanted(read: () => Promise<unknown>) {
    const isPromised = promise(() => ({
      订单金额: totalPrice.value,
      个人支付: ownAmount.value,
      ...showApproval.value ? approval.commitment() : { 审批人: '' },
    }), '改签')
    // Over the standard since, it wants a reason that he has not been asked for.
    return termsAtTap({ what: '改签费用', act: '改签', read, isKept: async () => !!await collect() && await isPromised() })
  }

  /** Leaves the page, with whatever lies on it, and `steps` − 1 pages before it. */
  function goBack(steps = 1) {
    if (pages.includes(page)) navigateBack(pages.length - 1 - pages.indexOf(page) + steps)
  }

  /** For a refusal after which the page is of no use. */
  function giveUp(message = '', steps = 1) {
    if (pages.includes(page)) void inform(message).then(() => goBack(steps))
  }

  return reactive({
    ...toRefs(state),
    approval,
    totalPrice,
    overAmount,
    ownAmount,
    cashbackAccountBalance,
    canChoosePayer,
    isSelfPaid,
    isOver,
    showApproval,
    showCashbackAccountBalanceTip,
    showsApprovalCard: computed(() => showApproval.value && !!terms.value?.DepartmentId),
    companyAmount: computed(() => sumYuan(totalPrice.value, -ownAmount.value)),
    takeTerms: (previewed: Terms) => void (terms.value = previewed),
    changePayType: (payType: number) => void (state.overPayType = payType),
    checkOverReason,
    collect,
    isStillWanted,
    goBack,
    giveUp,
  })
}
export type ChangeApplication = ReturnType<typeof changeApplicationMixin>
