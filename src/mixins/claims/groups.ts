import { reactive, toRefs } from 'vue'
import { currentPage, navigateTo, onHide, usePage } from '@/kit/page'
import type { QueryValues } from '@/kit/query'
import { type ClaimedGroup, claimTypes } from '@/common/endpoints/bills/reimbursements'
import { agrees, Toast } from '@/common/feedback'
import { whenKnown } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { followChanges } from '@/common/orderNews'
import {
  type AccountBookCost,
  applicationOfCost,
  chosenApplication,
  chosenCosts,
  type DraftCost,
  type DraftGroup,
  firstCosts,
  type GroupAtHand,
  groupAtHand,
  linkApplication,
  newGroup,
  putCost,
  putCosts,
  renewCost,
} from '@/common/travel/reimbursementDraft'
import { allowanceEditor, isAllowance } from '@/mixins/accountBook/allowanceHandOver'
import { listedCost, onCostChanged, onMadeCosts, openClaims } from '@/mixins/accountBook/draftCost'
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
/** Of a stored bill. It tells neither what is left of an advance nor whether the application has brought the cost centre. */
function storedGroup(billType: number, stored: ClaimedGroup): DraftGroup {
  const { ApplySerialNo, CostDetailList, CostCenter = '', CostCenterId = 0, CostCenterType = 0 } = stored
  const { ProjectAttributionId: Id = 0, ProjectAttributionCode: Code = '', ProjectAttributionName: Name = '' } = stored
  return {
    ...newGroup(billType, CostDetailList ?? []),
    BillSerialNo: ApplySerialNo || '',
    CostCenter: { Name: CostCenter, Id: CostCenterId, Type: CostCenterType },
    projectBelong: { Id, Code, Name },
    NotWriteOffAmount: undefined,
  }
}

/** A group with the costs that the member has chosen in the account book, and their application. */
function groupOf(billType: number, costs?: AccountBookCost[]) {
  const group = newGroup(billType, costs)
  const linked = billType === claimTypes.corporate ? undefined : costs?.find(({ ApplySerialNo }) => ApplySerialNo)
  if (linked) linkApplication(group, applicationOfCost(linked, linked.ApplyCostCenter?.Id ? linked.ApplyCostCenter : undefined))
  return group
}

/** The groups of a claim and their costs, as every claim form has them. There is always one. */
export function claimGroupsMixin(billType: number, afterChange?: () => unknown) {
  const isCorporate = billType === claimTypes.corporate
  const applyBillType = isCorporate ? billType : 0
  const state = reactive({
    isAddingCost: false,
    applyList: [groupOf(billType, firstCosts.take())],
    /** The group for which another page was opened; -1 when that is gone, and "forward" leads there again. */
    at: 0,
  })
  const page = usePage()
  const entries = useEntries()
  entries.keep(state, 'applyList', 'at')
  /** Nothing comes of what is chosen for one that is gone. */
  const group = () => state.applyList[state.at] ?? newGroup(billType)
  /** A corporate claim has no row from which an application could be taken away. */
  const applicationOf = ({ BillSerialNo }: DraftGroup) => isCorporate ? '' : BillSerialNo

  openClaims.set(page, group)
  onMadeCosts(costs => costs.forEach(cost => putCost(group(), cost)))
  chosenApplication.onGiven(application => linkApplication(group(), application))
  chosenCosts.onGiven((costs) => {
    const application = applicationOf(group())
    const linked = costs.find(({ ApplySerialNo }) => ApplySerialNo && (!application || ApplySerialNo === application))
    if (linked) linkApplication(group(), applicationOfCost(linked))
    putCosts(group(), costs)
  })

  let renewals = 0
  onCostChanged(({ id, cost }) => {
    renewals++
    renewCost(state.applyList, id, cost)
  })
  // The app was ended or left: another tab or phone may have changed them meanwhile.
  let isOld = entries.isResumed
  onHide(() => void (isOld ||= currentPage() === page))
  entries.onReturn(() => isOld ? renewCosts() : undefined)
  const follow = followChanges(renewCosts, true)

  /** The service refuses a claim with their former sums. */
  async function renewCosts() {
    isOld = false
    const run = ++renewals
    const isWanted = () => run === renewals && currentPage() === page
    const changed = await follow(async () => {
      const { changedCosts } = await import('./costsNow')
      const found = await changedCosts(state.applyList.flatMap(({ CostList }) => CostList), isWanted)
      // Half of the answer is none: the next return asks again.
      return isWanted() ? found : Promise.reject()
    }).catch(() => [])
    if (!changed.length) return
    for (const { id, row } of changed) renewCost(state.applyList, id, row)
    Toast(changed.every(({ row }) => row) ? '费用已按账本更新' : '已被删除的费用不再报销，请核对金额')
    await afterChange?.()
  }

  /** For a claim that was not taken: the reason may be such a change. */
  function onRefused(refusal: unknown): never {
    void renewCosts()
    throw refusal
  }

  function prefillGroups(stored?: ClaimedGroup[]) {
    if (stored?.length) state.applyList = stored.map(one => storedGroup(billType, one))
    void renewCosts()
  }

  const addApplyDetail = () => void state.applyList.push(newGroup(billType))

  async function deleteApplyDetailItem(index: number) {
    const confirm = await agrees(isCorporate ? '确认删除该对公报销明细吗？' : '确认删除该报销明细吗？')
    if (!confirm) return
    state.applyList.splice(index, 1)
    if (index === state.at) state.at = -1
    else if (index < state.at) state.at--
    if (!state.applyList.length) addApplyDetail()
    await afterChange?.()
  }

  /** Opens a page on which something is chosen for the group. It follows the member's module, whichever form is open. */
  function openHelper(name: keyof typeof newHelpers, index: number, query: QueryValues, cost?: DraftCost) {
    state.at = index
    const hand: GroupAtHand = {
      costs: group().CostList,
      usedCosts: state.applyList.flatMap(({ CostList }, other) => other === index ? [] : CostList.map(({ CostId }) => CostId)),
      applications: state.applyList.map(({ BillSerialNo }) => BillSerialNo),
    }
    return whenKnown(getCustomerIndexInfo, ({ IsUserNewExpense }) =>
      listedCost.give(cost, () => groupAtHand.give(hand, () => navigateTo((IsUserNewExpense ? newHelpers : classicHelpers)[name], query))))
  }

  function addCost(index: number) {
    state.at = index
    state.isAddingCost = true
  }

  const importCosts = (index: number) =>
    openHelper('costImport', index, { billType: applyBillType, billNo: isCorporate ? undefined : applicationOf(state.applyList[index]!) })

  function editCost(cost: DraftCost, index: number) {
    const query = { costId: cost.CostId, from: 'bill' }
    if (!isAllowance(cost)) return openHelper('costEditor', index, { ...query, billType: applyBillType }, cost)
    state.at = index
    listedCost.give(cost, () => navigateTo(allowanceEditor, { ...query, billType: 0 }))
  }

  const deleteCost = ({ CostId }: DraftCost, index: number) => renewCost([state.applyList[index]!], CostId)

  const editing = { addApplyDetail, deleteApplyDetailItem, addCost, importCosts, editCost, deleteCost }
  return reactive({ ...toRefs(state), group, applyBillType, openHelper, prefillGroups, onRefused, ...editing })
}

export type ClaimGroups = ReturnType<typeof claimGroupsMixin>
