import { computed, reactive, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type CostRow, costStates } from '@/common/endpoints/bills/costs'
import { type AccountBookCost, chosenCosts, groupAtHand } from '@/common/travel/reimbursementDraft'
import { chooseMixin } from '@/mixins/pickers/picker'
import { anchorOf, costListMixin, fits } from './costList'
import type { CostModule } from './modules'
import { tell } from './questions'

const isAmong = (costs: { CostId: number }[]) => ({ CostId }: { CostId: number }) => costs.some(one => isSameId(one.CostId, CostId))

/** Chooses the costs of the claim's current group. */
export function AccountBookImportPage(module: CostModule) {
  const { billNo = '' } = usePage().query
  const paging = costListMixin(module, () => ({ Type: costStates.open, BillType: 0, ...!module.isNew && { ApplyBillSerialNo: billNo } }))
  onLoad(paging.reload)

  const { costs = [], usedCosts = [] } = groupAtHand.take() ?? {}
  const isUsed = ({ CostId }: CostRow) => usedCosts.some(id => isSameId(id, CostId))
  const selectedList = shallowRef<AccountBookCost[]>(costs)
  selectedList.value = draft('ticks', () => selectedList.value)() ?? selectedList.value
  const isTicked = (cost: CostRow) => isAmong(selectedList.value)(cost)
  /** Those that are loaded as the account book has them, which tells their application. */
  function selected() {
    const { rows } = paging.list
    const isLoaded = isAmong(rows)
    return [...rows.filter(isTicked), ...selectedList.value.filter(cost => !isLoaded(cost))]
  }

  const anchor = computed(() => billNo || anchorOf(selected()))
  const isCanSelect = (cost: CostRow) => isTicked(cost) || fits(cost, anchor.value)

  async function selectBill(cost: CostRow) {
    if (!isCanSelect(cost)) return void await tell('只能选择同一张出差单对应的费用')
    if (isUsed(cost)) return void await tell('该费用已在本报销单中使用')
    const others = selectedList.value.filter(({ CostId }) => !isSameId(CostId, cost.CostId))
    selectedList.value = isTicked(cost) ? others : [...others, cost]
  }

  const { choose } = chooseMixin<AccountBookCost[]>(chosenCosts.give)

  return reactive({
    ...paging,
    isTicked,
    canTick: (cost: CostRow) => isCanSelect(cost) && !isUsed(cost),
    selectBill,
    confirm: () => choose(selected()),
  })
}
