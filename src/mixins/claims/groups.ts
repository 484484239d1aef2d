import { reactive, shallowRef, toRefs } from 'vue'
import { currentPage, navigateTo, onShow, usePage } from '@/kit/page'
import type { QueryValues } from '@/kit/query'
import { type ClaimedGroup, claimTypes } from '@/common/endpoints/bills/reimbursements'
import { agrees, Toast } from '@/common/feedback'
import { whenKnown } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import {
  addReimbursementApplyBill,
  addReimbursementApplyBillCost,
  deleteReimbursementApplyBill,
  deleteReimbursementApplyBillCost,
  type DraftCost,
  type DraftGroup,
  getReimbursementApplyBill,
  renewCost,
  resetReimbursementApplyBill,
  setHandleApplyBillIndex,
} from '@/common/travel/reimbursementDraft'
import { allowanceEditor, isAllowance } from '@/mixins/accountBook/allowanceHandOver'
import { onCostChanged } from '@/mixins/accountBook/draftCost'
import { useEntries } from '@/mixins/common/entries'

const classicHelpers = {
  applications: '/pages/bill/tripApply/tripApply',
  costImport: '/pages/bill/accountBook/accountBookImport/accountBookImport',
  costEditor: '/pages/bill/accountBook/editCost/editCost',
} as const
const newHelpers = {
  applications: '/pages/expenseControl/travelApplyBill',
  costImport: '/pages/expenseControl/accountBookImport',
  costEditor: '/pages/expenseControl/editCost',
} as const
/** Opens a page that fills the draft's current group. It follows the member's module, whichever form is open. */
export const openHelper = (page: keyof typeof newHelpers, query: QueryValues) =>
  whenKnown(getCustomerIndexInfo, ({ IsUserNewExpense }) => navigateTo((IsUserNewExpense ? newHelpers : classicHelpers)[page], query))

/** Makes the groups of a stored bill the draft. */
export function draftFrom(billType: number, stored?: ClaimedGroup[] | null) {
  resetReimbursementApplyBill()
  for (const [index, group] of (stored ?? []).entries()) {
    const { ApplySerialNo, CostCenter = '', CostCenterId = 0, CostCenterType = 0 } = group
    const { ProjectAttributionId: Id = 0, ProjectAttributionCode: Code = '', ProjectAttributionName: Name = '' } = group
    addReimbursementApplyBill(billType)
    addReimbursementApplyBillCost(index, group.CostDetailList ?? [])
    Object.assign(getReimbursementApplyBill()[index]!, {
      BillSerialNo: ApplySerialNo || '',
      CostCenter: { Name: CostCenter, Id: CostCenterId, Type: CostCenterType },
      projectBelong: { Id, Code, Name },
      // The bill doesn't tell it, nor whether the application has brought the cost centre.
      NotWriteOffAmount: undefined,
    })
  }
}

/** The groups of the draft and their costs, as every claim form has them. Call it after whatever changes the draft on show. */
export function claimGroupsMixin(billType: number, afterChange?: () => unknown) {
  const isCorporate = billType === claimTypes.corporate
  const applyBillType = isCorporate ? billType : 0
  const state = reactive({ isAddingCost: false })
  /** A copy: other pages change the draft behind Vue's back. */
  const applyList = shallowRef<DraftGroup[]>([])
  /** This form's, also while a page over it has another draft. */
  let groups: DraftGroup[] = []
  const draw = () => void (applyList.value = groups.map(group => ({ ...group, CostList: [...group.CostList] })))

  function readDraft() {
    // When the form is opened by its address, or the bill to resubmit has not come, there is none to write into.
    if (!getReimbursementApplyBill().length) addReimbursementApplyBill(billType)
    groups = getReimbursementApplyBill()
    draw()
  }
  onShow(readDraft)
  const entries = useEntries()
  if (entries.isResumed) entries.onReturn(readDraft)
  const page = usePage()
  let renewals = 0
  onCostChanged(({ id, cost }) => {
    renewals++
    if (groups !== getReimbursementApplyBill()) renewCost(groups, id, cost)
    draw()
  })

  /** Another tab or phone may have changed them, and the service refuses a claim with their former sums. */
  async function renewCosts() {
    const run = ++renewals
    const held = groups.flatMap(({ CostList }) => CostList)
    const isWanted = () => run === renewals && currentPage() === page
    const changed = await import('./costsNow').then(({ changedCosts }) => changedCosts(held, isWanted)).catch(() => [])
    if (!changed.length || !isWanted()) return
    for (const { id, row } of changed) renewCost(groups, id, row)
    draw()
    Toast(changed.every(({ row }) => row) ? '费用已按账本更新' : '已被删除的费用不再报销，请核对金额')
    await afterChange?.()
  }
  entries.onReturn(renewCosts)

  /** For a claim that was not taken: the reason may be such a change. */
  function onRefused(refusal: unknown): never {
    void renewCosts()
    throw refusal
  }

  function prefillGroups(stored?: ClaimedGroup[]) {
    draftFrom(billType, stored)
    readDraft()
    void renewCosts()
  }

  function addApplyDetail() {
    addReimbursementApplyBill(billType)
    readDraft()
  }

  async function deleteApplyDetailItem(index: number) {
    const confirm = await agrees(isCorporate ? '确认删除该对公报销明细吗？' : '确认删除该报销明细吗？')
    if (!confirm) return
    deleteReimbursementApplyBill(index)
    readDraft()
    await afterChange?.()
  }

  function addCost(index: number) {
    setHandleApplyBillIndex(index)
    state.isAddingCost = true
  }

  function importCosts(index: number) {
    setHandleApplyBillIndex(index)
    // A corporate claim has no row from which an application could be taken away.
    return openHelper('costImport', { billType: applyBillType, billNo: isCorporate ? undefined : applyList.value[index]!.BillSerialNo })
  }

  function editCost(cost: DraftCost, index: number) {
    setHandleApplyBillIndex(index)
    const query = { costId: cost.CostId, from: 'bill' }
    if (isAllowance(cost)) return navigateTo(allowanceEditor, { ...query, billType: 0 })
    return openHelper('costEditor', { ...query, billType: applyBillType })
  }

  function deleteCost({ CostId }: DraftCost, index: number) {
    deleteReimbursementApplyBillCost(index, CostId)
    readDraft()
  }

  const editing = { addApplyDetail, deleteApplyDetailItem, addCost, importCosts, editCost, deleteCost }
  return reactive({ ...toRefs(state), applyList, applyBillType, readDraft, prefillGroups, onRefused, ...editing })
}

export type ClaimGroups = ReturnType<typeof claimGroupsMixin>
