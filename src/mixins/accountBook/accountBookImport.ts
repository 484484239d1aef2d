import { computed, reactive, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import { type CostRow, costStates } from '@/common/endpoints/bills/costs'
import { type AccountBookCost, chosenCosts, groupAtHand } from '@/common/travel/reimbursementDraft'
import { chooseMixin } from '@/mixins/pickers/picker'
import { anchorOf, costListMixin, fits } from './costList'
import type { CostModule } from './modules'
import { tell } from './questions'

const idsOf = (costs: { CostId: number }[]) => new Set(costs.map(({ CostId }) => CostId))

/** Chooses the costs of the claim's current group. */
export function AccountBookImportPage(module: CostModule) {
  const { billNo = '' } = usePage().query
  const paging = costListMixin(module, () => ({ Type: costStates.open, BillType: 0, ...!module.isNew && { ApplyBillSerialNo: billNo } }))
  onLoad(paging.reload)

  const { costs = [], usedCosts } = groupAtHand.take() ?? {}
  const alreadyChecked = new Set(usedCosts)
  const selectedList = shallowRef<AccountBookCost[]>(costs)
  selectedList.value = draft('ticks', () => selectedList.value)() ?? selectedList.value
  const ticked = computed(() => idsOf(selectedList.value))
  /** Those that are loaded as the account book has them, which tells their application. */
  function selected() {
    const { rows } = paging.list
    const loaded = idsOf(rows)
    return [...rows.filter(({ CostId }) => ticked.value.has(CostId)), ...selectedList.value.filter(({ CostId }) => !loaded.has(CostId))]
  }

  const anchor = computed(() => billNo || anchorOf(selected()))
  const isCanSelect = (cost: CostRow) => ticked.value.has(cost.CostId) || fits(cost, anchor.value)

  async function selectBill(cost: CostRow) {
    if (!isCanSelect(cost)) return void await tell('只能选择同一张出差单对应的费用')
    if (alreadyChecked.has(cost.CostId)) return void await tell('该费用已在本报销单中使用')
    const others = selectedList.value.filter(({ CostId }) => CostId !== cost.CostId)
    selectedList.value = ticked.value.has(cost.CostId) ? others : [...others, cost]
  }

  const { choose } = chooseMixin<AccountBookCost[]>(chosenCosts.give)

  return reactive({
    ...paging,
    ticked,
    canTick: (cost: CostRow) => isCanSelect(cost) && !alreadyChecked.has(cost.CostId),
    selectBill,
    confirm: () => choose(selected()),
  })
}
