import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo, onShow, scrollPageTo, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type CostRow, costStates, DeleteCustomerCost } from '@/common/endpoints/bills/costs'
import { $request } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { submitMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import { allowanceEditor, isAllowance } from './allowanceHandOver'
import { anchorOf, costListMixin, fetchCostPage, fits } from './costList'
import type { CostModule } from './modules'
import { deleteQuestion, isConfirmed } from './questions'
import { listedCost, tellCostChanged } from './draftCost'

const tabNames = ['未报销', '报销中', '已报销', '已移除']

export const deleteCosts = (CostIds: number[]) => $request({ apiName: DeleteCustomerCost, params: { CostIds } })

interface Swipe {
  text: string
  question: string
  send(id: number): Promise<unknown>
}

/** What swiping a cost offers, by tab. */
function swipesOf({ isNew, removeQuestion, keyOf, setStatus }: CostModule): Partial<Record<number, Swipe>> {
  if (isNew) return { [costStates.open]: { text: '删除', question: '确定删除该费用吗？', send: id => setStatus(keyOf(id), costStates.deleted) } }
  return {
    [costStates.open]: { text: '移除', question: `${removeQuestion}。`, send: id => setStatus(keyOf(id), costStates.removed) },
    [costStates.removed]: { text: '删除', question: deleteQuestion, send: id => deleteCosts([id]) },
  }
}

/** The account book of either module. */
export function AccountBookPage(module: CostModule) {
  const asked = Number(usePage().query.type)
  const state = reactive({
    ...toRefs(asLeft({ type: module.states.includes(asked) ? asked : costStates.open as number })),
    /** Selection mode. */
    isSelect: false,
    ticked: new Set<number>(),
    popupType: 'phone' as 'phone' | 'input',
    isPopupOpen: false,
  })
  const paging = costListMixin(module, () => ({ Type: state.type }))
  const { submit } = submitMixin()

  const swipe = computed(() => swipesOf(module)[state.type])
  const selectedBillList = computed(() => paging.list.rows.filter(({ CostId }) => state.ticked.has(CostId)))
  const selectedBillCost = computed(() => sumYuan(...selectedBillList.value.map(({ PayAmount }) => PayAmount)).toFixed(2))
  const anchor = computed(() => anchorOf(selectedBillList.value))
  const canTick = (cost: CostRow) => !cost.NeedPerfect && (state.ticked.has(cost.CostId) || fits(cost, anchor.value))

  onShow(() => {
    cancelSelect()
    return paging.refresh()
  })

  function checkPopu(type: number) {
    state.type = type
    paging.list.clear()
    scrollPageTo(0)
    return paging.reload()
  }

  function selectBill(cost: CostRow) {
    // One of another application is told of when the claim is made.
    if (!cost.NeedPerfect && !state.ticked.delete(cost.CostId)) state.ticked.add(cost.CostId)
  }

  function cancelSelect() {
    state.isSelect = false
    state.ticked.clear()
  }

  const openPopup = (popupType: typeof state.popupType) => void Object.assign(state, { popupType, isPopupOpen: true })

  function creatReimburseBill() {
    const costs = selectedBillList.value
    if (!passes(costs.length, '请选择费用') || !passes(costs.every(cost => fits(cost, anchor.value)), '选中费用属于多张出差单，请重新选择')) return
    openPopup('input')
  }

  function editCost(cost: CostRow) {
    const { CostId: costId, SourceType } = cost
    const isOpen = state.type === costStates.open
    listedCost.give(cost, () => {
      if (isAllowance({ SourceType })) navigateTo(allowanceEditor, { costId, from: 'bill', billType: 0 })
      else if (module.isNew) navigateTo(module.pages.editor, { costId, source: 1, from: 'costBook', islookdetail: Number(!isOpen) })
      else if (SourceType) return
      else if (isOpen) navigateTo(module.pages.editor, { costId, source: 1, from: 'costBook' })
      else navigateTo('/pages/bill/showCost/showCost', { costId, from: 'costBook' })
    })
  }

  async function bindClick({ CostId }: CostRow) {
    const { text, question, send } = swipe.value!
    async function remove() {
      await send(CostId)
      tellCostChanged(CostId)
    }
    if (await isConfirmed(question) && await submit(remove, `${text}中...`)) await paging.reloadWithout(row => isSameId(row.CostId, CostId))
  }

  /** Also those on pages that are not loaded. */
  async function deleteRemoved() {
    const ids: number[] = []
    for (let index = 1, isLast = false; !isLast; index++) {
      const page = await fetchCostPage(module, { Type: costStates.removed }, index)
      ids.push(...page.rows.map(({ CostId }) => CostId))
      isLast = page.isLast
    }
    await deleteCosts(ids)
  }

  async function clearAll() {
    if (!paging.list.rows.length || !await isConfirmed('确定要一键清空所有【已移除】的费用吗？被清空的费用将无法找回。')) return
    if (await submit(deleteRemoved)) await paging.reloadWithout(() => true)
  }

  return reactive({
    ...toRefs(state),
    ...paging,
    tabs: module.states.map(type => ({ type, name: tabNames[type]! })),
    swipe,
    selectedBillList,
    selectedBillCost,
    canTick,
    checkPopu,
    selectBill,
    cancelSelect,
    openPopup,
    creatReimburseBill,
    editCost,
    bindClick,
    clearAll,
  })
}
