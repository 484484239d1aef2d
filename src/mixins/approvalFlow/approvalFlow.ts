import { computed, reactive, toRefs, watch } from 'vue'
import { onShow } from '@/kit/page'
import {
  type ApprovalerInfos,
  GetApprovalAuditorList,
  GetMyApprovaler,
  noApproverFound,
  selfSelected,
} from '@/common/endpoints/approval/flow'
import { stamp } from '@/common/clock'
import { setMemberId } from '@/common/members/login'
import { refusalText, succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { passes } from '@/mixins/orderForm/passes'
import { asApprover, chooseApprover, type ChosenEmployee, takeApprover } from './handOver'
import { addApprovalEnd, type ApprovalNode, initNodes } from './nodes'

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

/** Who approves an order or a bill. A form makes it, draws it with one of the two views, and collects the approvers from it. */
export function approvalFlowMixin(props: () => ApprovalProps, lookName: keyof typeof looks = 'approvalProcess') {
  const look = looks[lookName]
  const state = reactive({
    /** Idle while there is nothing to ask for. */
    status: 'idle' as 'idle' | 'loading' | 'failed' | 'loaded',
    /** The service's reason, if it gave one. */
    failure: '' as string | undefined,
    /** Of the last reply, for as long as they show. */
    nodes: undefined as ApprovalNode[] | undefined,
    allApprovalList: {} as ApprovalerInfos,
    ApprovalType: 0,
  })

  let latest = 0
  let running: Promise<void> | undefined

  /** `request` gives what to do with its reply, and rejects when it is refused. */
  async function follow(request: () => Promise<() => void>) {
    const run = ++latest
    state.status = 'loading'
    const [outcome] = await Promise.allSettled([request()])
    if (run !== latest) return
    state.nodes = undefined
    if (outcome.status === 'fulfilled') outcome.value()
    else state.failure = refusalText(outcome.reason)
    state.status = outcome.status === 'fulfilled' ? 'loaded' : 'failed'
  }

  async function getApprovalProcess() {
    const { approvalOrderType, billNo, enterpriseId } = props()
    const params = { ApprovalOrderType: approvalOrderType, OrderSerialNo: billNo!, ShowAll: true }
    const { Data } = succeeded(await ask(GetApprovalAuditorList, enterpriseId ? setMemberId(params, enterpriseId) : params))
    return () => {
      const { Status, StartUser, UpdateTime } = props()
      const nodes = initNodes(Data?.AuditorNotifierList ?? [])
      state.nodes = Number(Status) === revoked ? addApprovalEnd(nodes, StartUser, UpdateTime) : nodes
    }
  }

  async function getApprovals() {
    const { approvalOrderType, billType, checkParam, isInternational } = props()
    if (!look.keepsNodesWhileLoading) state.nodes = undefined
    const { Data } = succeeded(await ask(GetMyApprovaler, {
      ApprovalOrderType: approvalOrderType,
      ProductType: billType,
      DepartmentId: checkParam!.departmentId!,
      TotalAmount: checkParam!.totalAmount,
      PostId: stamp(),
      ...(look.tellsInternational && { IsInternational: isInternational }),
    }))
    return () => {
      state.allApprovalList = Data ?? {}
      state.nodes = initNodes(state.allApprovalList.TravelApprovalerNotifiers ?? [])
      state.ApprovalType = state.allApprovalList.AuditType || Number(state.nodes.length > 0)
    }
  }

  function load() {
    const { isCreated, checkParam, billNo } = props()
    if (isCreated ? checkParam?.departmentId : billNo) return running = follow(isCreated ? getApprovals : getApprovalProcess)
    latest++
    running = undefined
    Object.assign(state, { status: 'idle', nodes: undefined, allApprovalList: {}, ApprovalType: 0 })
  }

  // At once: a form that changes its department and submits must not get the former one's approvers.
  watch(() => {
    const { isCreated, checkParam, billNo, Status, updateCount } = props()
    return (isCreated ? [checkParam?.departmentId || 0, checkParam?.totalAmount || 0] : [billNo, Status, updateCount || 0]).join()
  }, () => void load(), { immediate: true, flush: 'sync' })

  /** When no request is under way any more. */
  async function settled() {
    while (state.status === 'loading') await running
  }

  let selectApprovalerItem: ApprovalNode | undefined

  function selectApprovaler(node: ApprovalNode) {
    selectApprovalerItem = node
    chooseApprover((node.ApprovalerSelfSelectConfig?.SelectExtents ?? []).map(({ CustomerId }) => CustomerId))
  }

  const ownLevels = () => (state.allApprovalList.TravelApprovalerNotifiers ?? []).filter(level => level.ApprovalTypeConfig === selfSelected)

  const chosenApprovers = () => ownLevels().filter(({ AuditorId }) => AuditorId)
    .map(({ AuditLevel, AuditorId, AuditorName, AuditorMobile }): ChosenApprover => ({ AuditLevel, AuditorId, AuditorName, AuditorMobile }))

  function setApprovers(approvers: ChosenApprover[]) {
    for (const level of ownLevels()) Object.assign(level, ...approvers.filter(({ AuditLevel }) => AuditLevel === level.AuditLevel))
  }

  const choosingLevel = () => selectApprovalerItem?.AuditLevel
  const setSelectApprovaler = (chosen: ChosenEmployee) => setApprovers([{ AuditLevel: choosingLevel(), ...asApprover(chosen) }])

  onShow(() => {
    const chosen = selectApprovalerItem && takeApprover()
    if (chosen) setSelectApprovaler(chosen)
    selectApprovalerItem = undefined
  })

  /** What goes out as `ApprovalerInfos`; null while the approvers are not known, or the user has still to choose one. */
  function getApprovalerList(showToast = false): ApprovalerInfos | null {
    const refuse = (message: string, isTold = showToast) => {
      if (isTold) passes(false, message, '审批流程')
      return null
    }
    if (state.status === 'loading') return refuse('审批流程加载中，请稍后再试')
    if (state.status === 'failed') {
      if (showToast) void load()
      return refuse('审批流程加载失败，请重试')
    }
    if (state.ApprovalType <= 0) return state.allApprovalList

    const levels = state.allApprovalList.TravelApprovalerNotifiers ?? []
    if (!levels.length) return refuse('未找到审批人，请联系管理员配置')
    const open = levels.find(({ ApprovalTypeConfig, AuditorId }) => ApprovalTypeConfig === selfSelected && !AuditorId)
    if (open) return refuse(`请选择第（${open.AuditLevel}）级审批人`)
    if (look.checksApproverName && levels[0]!.AuditorName === noApproverFound) return refuse(noApproverFound, true)
    return state.allApprovalList
  }

  /** Stands in the place of the nodes. */
  const notice = computed(() => {
    if (state.status === 'failed') return ['审批流程加载失败', state.failure].filter(Boolean).join('：')
    if (!state.nodes) return props().isCreated ? '填写必要信息后，流程将自动显示' : ''
    if (state.ApprovalType < 0) return '未找到审批人，请联系管理员配置'
    if (state.nodes.length) return ''
    return state.ApprovalType > 0 ? '未找到审批人，请联系管理员配置' : '无需审批'
  })

  return reactive({
    ...toRefs(state),
    isCreated: computed(() => !!props().isCreated),
    inited: computed(() => state.status === 'loaded'),
    notice,
    load,
    settled,
    selectApprovaler,
    setSelectApprovaler,
    chosenApprovers,
    setApprovers,
    choosingLevel,
    getApprovalerList,
  })
}

export type ApprovalFlow = ReturnType<typeof approvalFlowMixin>
