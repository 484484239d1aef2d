import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import { type CostRow, costStates } from '@/common/endpoints/bills/costs'
import {
  type AccountBookCost,
  addReimbursementApplyBillCost,
  eidtReimbursementApplyBill,
  getCurrentReimbursementApplyBill,
  getReimbursementApplyBill,
  getReimbursementApplyBillIndex,
} from '@/common/travel/reimbursementDraft'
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

  const group = getCurrentReimbursementApplyBill()
  const alreadyChecked = idsOf(getReimbursementApplyBill().flatMap(other => other === group ? [] : other.CostList))
  const selectedList = shallowRef<AccountBookCost[]>(group?.CostList ?? [])
  selectedList.value = draft('ticks', () => selectedList.value)() ?? selectedList.value
  const ticked = computed(() => idsOf(selectedList.value))

  /** Until a tap, and again after each page, only the subsidies of other applications are barred. */
  const hasTapped = ref(false)
  watch(() => paging.list.rows, () => (hasTapped.value = false), { flush: 'sync' })
  const anchor = computed(() => anchorOf(selectedList.value) || billNo)
  const isCanSelect = (cost: CostRow) => hasTapped.value ? fits(cost, anchor.value) : !cost.SourceType || fits(cost, billNo)

  async function selectBill(cost: CostRow) {
    if (!isCanSelect(cost)) return void await tell('只能选择同一张出差单对应的费用')
    if (alreadyChecked.has(cost.CostId)) return void await tell('该费用已在本报销单中使用')
    const { rows } = paging.list
    const loaded = idsOf(rows)
    selectedList.value = [
      ...rows.filter(({ CostId }) => ticked.value.has(CostId) !== (CostId === cost.CostId)),
      ...selectedList.value.filter(({ CostId }) => !loaded.has(CostId)),
    ]
    hasTapped.value = true
  }

  const { choose } = chooseMixin<AccountBookCost[]>((costs) => {
    const index = getReimbursementApplyBillIndex()
    const cost = costs.find(({ ApplySerialNo }) => ApplySerialNo)
    if (cost?.ApplySerialNo) {
      eidtReimbursementApplyBill(index, {
        BillSerialNo: cost.ApplySerialNo,
        BillType: cost.ApplyBillType ?? 0,
        NotWriteOffAmount: cost.NotWriteOffAmount,
        ApplyCostCenter: cost.CostCenter,
        ApplyCostCenterId: cost.CostCenterId,
        ApplyCostCenterType: cost.CostCenterType,
      })
    }
    addReimbursementApplyBillCost(index, costs)
  })

  return reactive({
    ...paging,
    ticked,
    canTick: (cost: CostRow) => isCanSelect(cost) && !alreadyChecked.has(cost.CostId),
    selectBill,
    confirm: () => choose(selectedList.value),
  })
}
