import { computed, reactive, ref } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import type { BillDetail } from '@/common/endpoints/bills/details'
import { failureText } from '@/common/refusals'
import { changeSettings } from '@/common/settings'
import { formatStr } from '@/common/utils/text'
import { borrowApprover } from '@/mixins/approval/handOver'
import type { ApprovalProps } from '@/mixins/approvalFlow/approvalFlow'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin } from '@/mixins/common/pageRequests'
import { billApproval } from './billApproval'
import { billRevoke } from './billRevoke'
import { billChangeMixin } from './changes'
import type { BillPageKind } from './kinds'
import { fetchBill } from './sources'

/** What the two bars need of their page. */
export interface BarHost<Detail extends BillDetail> {
  kind: BillPageKind<Detail>
  serialNo: string
  enterpriseId: string
  /** The bill, unless it has changed since it was read. */
  current: () => Detail | undefined
  /** Sends a change once, and reads the bill again. */
  act: (send: () => Promise<unknown>, loadingText?: string, doneText?: string) => Promise<void>
}

const rejected = 1
const revoked = 10

/** One bill, for its owner or for an approver. */
export function billPageMixin<Detail extends BillDetail>(kind: BillPageKind<Detail>) {
  const page = usePage()
  const { query, title } = page
  const serialNo = query.orderId || query.BillSerialNo || query.billserialno || ''
  const isApproval = query.isApproval || query.isapproval || ''
  const { enterpriseId = '' } = query
  /** The payee is none of an approver's business. */
  const isOwnersView = !Number(isApproval)

  onLoad(() => {
    changeSettings({ selTogetherPassengerList: [] })
    // The approver of an earlier link may have used the other module.
    if (borrowApprover(page)) changeSettings({ IsUserNewExpense: kind.linkTurnsOnNewExpense })
  })

  const isOutdated = ref(false)
  /** A decision at one of several levels changes the flow, but not the status. */
  const updateCount = ref(0)

  async function read() {
    if (!serialNo) return
    const bill = await fetchBill(kind.source, serialNo, { enterpriseId: kind.readsAsSignedIn ? 0 : enterpriseId })
    isOutdated.value = false
    updateCount.value++
    return bill
  }
  const { content: bill, failure, load: getBill } = openingMixin(read)
  useEntries().resumeWhen(() => bill.value)

  const act = billChangeMixin(() => {
    isOutdated.value = true
    // The change has been made even if this fails; the page then offers to read the bill again.
    return read().then(fresh => (bill.value = fresh), error => (failure.value = failureText(error)))
  })
  const host: BarHost<Detail> = { kind, serialNo, enterpriseId, act, current: () => isOutdated.value ? undefined : bill.value }

  function reasonOf({ Status, RejectReason = '' }: BillDetail): [label: string, text: string] | undefined {
    if (Number(Status.Key) === rejected) return ['驳回原因', RejectReason || (kind.showsPlainReasons ? '' : '审批人未填写')]
    if (Number(Status.Key) === revoked && kind.showsPlainReasons) return ['撤销原因', RejectReason]
  }

  const flowOf = ({ CreateUser, CreateTime, UpdateTime, Status }: BillDetail): ApprovalProps => ({
    billType: kind.source.type,
    billNo: serialNo,
    StartUser: CreateUser,
    StartTime: CreateTime,
    UpdateTime,
    Status: Status.Key,
    approvalOrderType: kind.flowWithoutOrderType ? undefined : 2,
    enterpriseId,
    updateCount: updateCount.value,
  })

  return reactive({
    title,
    labels: kind.labels,
    serialNo,
    isOwnersView,
    bill,
    failure,
    getBill,
    remark: computed(() => formatStr(bill.value?.Remark)),
    reason: computed(() => bill.value && reasonOf(bill.value)),
    flow: computed(() => bill.value && (!kind.showsFlow || kind.showsFlow(bill.value)) ? flowOf(bill.value) : undefined),
    approval: billApproval(host, Number(isApproval) === 1),
    owner: billRevoke(host, kind.zeroIsOwner ? isOwnersView : !isApproval),
  })
}
export type BillPageLogic = ReturnType<typeof billPageMixin<BillDetail>>
