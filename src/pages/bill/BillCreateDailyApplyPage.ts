import { computed, reactive, toRefs } from 'vue'
import { type CostType, GetCostTypeList } from '@/common/endpoints/bills/costs'
import { CreateDailyApplyBill } from '@/common/endpoints/bills/create'
import { agrees } from '@/common/feedback'
import { $request } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { formatAmountInput } from '@/mixins/bills/fields/amount'
import { billFormMixin } from '@/mixins/bills/form/billForm'
import { costCenterMixin } from '@/mixins/bills/form/pickers'
import { billSources } from '@/mixins/bills/page/sources'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'

interface CostLine {
  key: number
  /** Of the cost type; 0 while none is chosen. */
  Id: number
  Name: string
  Amount: string
}

/** Applies for ordinary business costs, line by line. */
export function BillCreateDailyApplyPage() {
  let keys = 0
  const newLine = (own?: Partial<CostLine>): CostLine => ({ Id: 0, Name: '', Amount: '', ...own, key: ++keys })
  const state = reactive({ costTypes: [newLine()], showsCents: false })
  const { keep, keepAs } = useEntries({ outlivesLeaving: true })
  keep(state, 'showsCents')
  keepAs('lines', () => state.costTypes, lines => (state.costTypes = lines.map(newLine)))

  const totalAmount = computed(() => {
    const total = sumYuan(...state.costTypes.map(({ Amount }) => formatAmountInput(Amount)))
    return state.showsCents ? total.toFixed(2) : total
  })

  const offeredTypes = answerMixin(() => 0, async () => (await $request({ apiName: GetCostTypeList })).Result.List ?? [], {
    row: '消费类别',
    neededIf: () => true,
  })
  const center = costCenterMixin()
  const form = billFormMixin({
    module: 'classic',
    source: billSources.daily,
    amount: () => totalAmount.value,
    commitment: center.promisedCenter,
    prefill(bill) {
      const lines = (bill.ConsumptionDetails ?? []).map(({ ConsumptionId, ConsumptionTypeName, ConsumptionAmount }) =>
        newLine({ Id: ConsumptionId, Name: ConsumptionTypeName ?? '', Amount: String(ConsumptionAmount) }))
      if (lines.length) Object.assign(state, { costTypes: lines, showsCents: true })
      center.prefillCostCenter(bill)
    },
  })

  function bindPickerChange(line: CostLine, { CostTypeId, CostTypeName }: CostType) {
    Object.assign(line, { Id: CostTypeId, Name: CostTypeName })
  }

  function InputAmount(line: CostLine, typed: string) {
    line.Amount = typed
    state.showsCents = true
  }

  async function deleteCostType(line: CostLine) {
    if (!await agrees('确定要删除该费用明细吗?')) return
    state.costTypes = state.costTypes.filter(({ key }) => key !== line.key)
    state.showsCents = false
  }

  async function check(): Promise<boolean> {
    for (const line of state.costTypes) line.Amount = formatAmountInput(line.Amount)
    return form.has.remark('请输入申请描述')
      && state.costTypes.every(({ Id, Amount }, index) => {
        const card = `消费明细(${index + 1})`
        return passes(Id && Amount, `${card}信息填写不完整`, card, Id ? '消费金额' : '消费类别')
      })
      && await center.hasCostCenter()
      && await form.has.department()
  }

  const submitApply = () => form.submitBill({
    check,
    async send(ApprovalerInfos) {
      const params = {
        ...form.billFields(),
        CostCenter: center.sentCostCenter(),
        TotalAmount: totalAmount.value,
        DailyDetails: state.costTypes.map(({ Id, Amount }) => ({ FeeType: Id, FeeAmount: Amount })),
        ApprovalerInfos,
      }
      return (await $request({ apiName: CreateDailyApplyBill, params })).Result.BillSerialNo
    },
  })

  return reactive({
    ...toRefs(form),
    ...center,
    ...toRefs(state),
    costTypeList: computed((): CostType[] => offeredTypes.value ?? []),
    demandCostTypes: offeredTypes.demand,
    totalAmount,
    bindPickerChange,
    InputAmount,
    addCostType: () => void state.costTypes.push(newLine()),
    deleteCostType,
    submitApply,
  })
}
