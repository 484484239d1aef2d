import { computed, reactive } from 'vue'
import {
  type ApprovalerInfos,
  GetApprovalAuditorList,
  GetMyApprovaler,
  noApproverFound,
  selfSelected,
} from '@/common/endpoints/approval/flow'
import { stamp } from '@/common/clock'
import { setMemberId } from '@/common/members/login'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { answerMixin } from '@/mixins/common/answer'
import type { Commitment } from '@/mixins/common/commitment'
import { passes } from '@/mixins/orderForm/passes'
import { chooseApprover } from './handOver'
import { addApprovalEnd, type ApprovalNode, initNodes, isCopy } from './nodes'

export interface ApprovalProps {
  /** The approvers that something new will get, instead of the record of what exists. */
  isCreated?: boolean
  /** 1 orders, 2 bills */
  approvalOrderType?: number | string
  /** Product or kind of bill. */
  billType?: number | string
  checkParam?: { departmentId?: number | string | null, totalAmount?: number | string }
  isInternational?: boolean
  billNo?: string
  /** Of the bill, when that may be another of the member's enterprises. */
  enterpriseId?: number | string
  Status?: number | string
  StartUser?: string
  StartTime?: string
  UpdateTime?: string
  /** Raised to have the record loaded again. */
  updateCount?: number
}

export type ChosenApprover = Pick<ApprovalNode, 'AuditLevel' | 'AuditorId' | 'AuditorName' | 'AuditorMobile'>

const looks = {
  ApprovalProcess: { tellsInternational: true, keepsNodesWhileLoading: false, checksApproverName: false },
  approvalProcess: { tellsInternational: false, keepsNodesWhileLoading: true, checksApproverName: true },
}

const revoked = 10

/** The nodes as they are drawn, and what goes out with the request. */
interface Flow {
  nodes: ApprovalNode[]
  approvers: ApprovalerInfos
  /** Below 0 nobody is set up, above 0 somebody has to approve. */
  type: number
}

/** Who approves an order or a bill. A form makes it, draws it with one of the two views, and collects the approvers from it. */
export function approvalFlowMixin(props: () => ApprovalProps, lookName: keyof typeof looks = 'approvalProcess') {
  const look = looks[lookName]

  async function getApprovalProcess(): Promise<Flow> {
    const { approvalOrderType, billNo, enterpriseId } = props()
    const params = { ApprovalOrderType: approvalOrderType, OrderSerialNo: billNo!, ShowAll: true }
    const { Data } = succeeded(await ask(GetApprovalAuditorList, enterpriseId ? setMemberId(params, enterpriseId) : params))
    const { Status, StartUser, UpdateTime } = props()
    const nodes = initNodes(Data?.AuditorNotifierList ?? [])
    return { nodes: Number(Status) === revoked ? addApprovalEnd(nodes, StartUser, UpdateTime) : nodes, approvers: {}, type: 0 }
  }

  async function getApprovals(): Promise<Flow> {
    const { approvalOrderType, billType, checkParam, isInternational } = props()
    const { Data } = succeeded(await ask(GetMyApprovaler, {
      ApprovalOrderType: approvalOrderType,
      ProductType: billType,
      DepartmentId: checkParam!.departmentId!,
      TotalAmount: checkParam!.totalAmount,
      PostId: stamp(),
      ...(look.tellsInternational && { IsInternational: isInternational }),
    }))
    // The user's choices are written into the levels.
    const approvers = reactive(Data ?? {})
    const nodes = initNodes(approvers.TravelApprovalerNotifiers ?? [])
    return { nodes, approvers, type: approvers.AuditType || Number(nodes.length > 0) }
  }

  function question() {
    const { isCreated, checkParam, billNo, Status, updateCount } = props()
    if (isCreated) return checkParam?.departmentId ? [checkParam.departmentId, checkParam.totalAmount || 0] : undefined
    return billNo ? [billNo, Status, updateCount || 0] : undefined
  }
  const answer = answerMixin(question, () => props().isCreated ? getApprovals() : getApprovalProcess(), { row: '审批流程' })

  /** Idle while there is nothing to ask for. */
  const status = computed(() => {
    if (!question()) return 'idle'
    if (answer.isUnderWay) return 'loading'
    return answer.value ? 'loaded' : answer.failure ? 'failed' : 'loading'
  })
  const nodes = computed<ApprovalNode[] | undefined>(former =>
    answer.value?.nodes ?? (status.value === 'loading' && (look.keepsNodesWhileLoading || !props().isCreated) ? former : undefined))
  const namesOf = (isWanted: (node: ApprovalNode) => boolean) =>
    nodes.value?.filter(isWanted).map(({ AuditorName }) => AuditorName).join('、')
  /** Who approves it and who gets a copy, as the user reads it. */
  const commitment = (): Commitment => ({ 审批人: namesOf(node => !isCopy(node)), 抄送人: namesOf(isCopy) })

  const levels = () => answer.value?.approvers.TravelApprovalerNotifiers ?? []

  const selectApprovaler = ({ AuditLevel, ApprovalerSelfSelectConfig }: ApprovalNode) =>
    chooseApprover({ AuditLevel, designatedPersons: (ApprovalerSelfSelectConfig?.SelectExtents ?? []).map(({ CustomerId }) => CustomerId) })

  const ownLevels = () => levels().filter(({ ApprovalTypeConfig }) => ApprovalTypeConfig === selfSelected)

  const chosenApprovers = () => ownLevels().filter(({ AuditorId }) => AuditorId)
    .map(({ AuditLevel, AuditorId, AuditorName, AuditorMobile }): ChosenApprover => ({ AuditLevel, AuditorId, AuditorName, AuditorMobile }))

  function setApprovers(approvers: ChosenApprover[]) {
    for (const level of ownLevels()) Object.assign(level, ...approvers.filter(({ AuditLevel }) => AuditLevel === level.AuditLevel))
  }

  /** What goes out as `ApprovalerInfos`; null while the approvers are not known, or the user has still to choose one. */
  function getApprovalerList(showToast = false): ApprovalerInfos | null {
    const refuse = (message: string, isTold = showToast) => {
      if (isTold) passes(false, message, '审批流程')
      return null
    }
    if (status.value === 'loading') return refuse('审批流程加载中，请稍后再试')
    if (status.value === 'failed' && !answer.isRefused) {
      if (showToast) void answer.load()
      return refuse('审批流程加载失败，请重试')
    }
    const { approvers = {}, type = 0 } = answer.value ?? {}
    if (type <= 0) return approvers

    const [first] = levels()
    if (!first) return refuse('未找到审批人，请联系管理员配置')
    const open = ownLevels().find(({ AuditorId }) => !AuditorId)
    if (open) return refuse(`请选择第（${open.AuditLevel}）级审批人`)
    if (look.checksApproverName && first.AuditorName === noApproverFound) return refuse(noApproverFound, true)
    return approvers
  }

  /** Stands in the place of the nodes. */
  const notice = computed(() => {
    if (status.value === 'failed') return `审批流程加载失败：${answer.failure}`
    if (!nodes.value) return props().isCreated ? '填写必要信息后，流程将自动显示' : ''
    const type = answer.value?.type ?? 0
    if (type < 0) return '未找到审批人，请联系管理员配置'
    if (nodes.value.length) return ''
    return type > 0 ? '未找到审批人，请联系管理员配置' : '无需审批'
  })

  return reactive({
    status,
    nodes,
    notice,
    commitment,
    isCreated: computed(() => !!props().isCreated),
    inited: computed(() => status.value === 'loaded'),
    load: answer.load,
    settled: answer.settled,
    demand: answer.demand,
    selectApprovaler,
    chosenApprovers,
    setApprovers,
    getApprovalerList,
  })
}

export type ApprovalFlow = ReturnType<typeof approvalFlowMixin>
