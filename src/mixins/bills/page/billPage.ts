import { computed, reactive, ref } from 'vue'
import { covering } from '@/kit/cover'
import { onLoad, onShow, usePage } from '@/kit/page'
import type { BillDetail } from '@/common/endpoints/bills/details'
import { changeSettings } from '@/common/settings'
import { formatStr } from '@/common/utils/text'
import { borrowApprover } from '@/mixins/approval/handOver'
import type { ApprovalProps } from '@/mixins/approvalFlow/approvalFlow'
import { useEntries } from '@/mixins/common/entries'
import { type CurrentRecord, currentRecordMixin } from '@/mixins/common/currentRecord'
import { viewerMixin } from '@/mixins/common/viewer'
import { billApproval } from './billApproval'
import { billRevoke } from './billRevoke'
import type { BillPageKind } from './kinds'
import { fetchBill } from './sources'

/** What the two bars need of their page. */
export interface BarHost<Detail extends BillDetail> {
  kind: BillPageKind<Detail>
  serialNo: string
  enterpriseId: string
  /** The bill, unless it has changed since it was read. */
  current: () => Detail | undefined
  act: CurrentRecord<Detail>['act']
  confirm: CurrentRecord<Detail>['confirm']
}

const rejected = 1
const revoked = 10

/** One bill, for its owner or for an approver. */
export function billPageMixin<Detail extends BillDetail>(kind: BillPageKind<Detail>) {
  const page = usePage()
  const { query, title } = page
  const { isApproval, enterpriseId, openPage } = viewerMixin()
  const serialNo = query.orderId || query.BillSerialNo || query.billserialno || ''
  /** The payee is none of an approver's business. */
  const isOwnersView = !Number(isApproval)

  onLoad(() => {
    // The approver of an earlier link may have used the other module.
    if (borrowApprover(page)) changeSettings({ IsUserNewExpense: kind.linkTurnsOnNewExpense })
  })

  /** A decision at one of several levels changes the flow, but not the status. */
  const updateCount = ref(0)

  const record = currentRecordMixin(serialNo, async (serialNo) => {
    const bill = await fetchBill(kind.source, serialNo, { enterpriseId })
    updateCount.value++
    return bill as Detail
  })
  const current = () => record.value

  const getBill = () => covering(record.refresh)
  onLoad(getBill)
  onShow(() => record.isWanted() && getBill())
  useEntries().resumeWhen(() => record.value)

  const host: BarHost<Detail> = { kind, serialNo, enterpriseId, current, act: record.act, confirm: record.confirm }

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
    /** To be drawn. */
    bill: computed(() => record.last),
    status: computed(() => record.value?.Status),
    failure: computed(() => record.failure),
    notice: computed(() => record.notice),
    getBill,
    openPage,
    remark: computed(() => formatStr(record.last?.Remark)),
    reason: computed(() => record.value && reasonOf(record.value)),
    flow: computed(() => record.value && (!kind.showsFlow || kind.showsFlow(record.value)) ? flowOf(record.value) : undefined),
    approval: billApproval(host, Number(isApproval) === 1),
    owner: billRevoke(host, kind.zeroIsOwner ? isOwnersView : !isApproval),
  })
}
export type BillPageLogic = ReturnType<typeof billPageMixin<BillDetail>>
