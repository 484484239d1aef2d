import { computed, reactive, toRefs, watch } from 'vue'
import { usePage } from '@/kit/page'
import type { CostDetail, KindFields } from '@/common/endpoints/bills/costs'
import type { ExpenseCostType } from '@/common/endpoints/expenseControl/costs'
import { type CostEditor, costEditorMixin } from '@/mixins/accountBook/costEditor'
import { newCosts } from '@/mixins/accountBook/modules'
import { amountNow } from '@/mixins/bills/fields/amount'
import { noDate } from '@/mixins/bills/form/noDate'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { pickerPage } from '@/mixins/pickers/picker'
import { blankRecords, type DateField, dateOnly, isFilled, kinds, sentRecord, stayDate, stayFigures } from './kinds'

export function ExpenseEditCostPage() {
  const isShowDetail = usePage().query.islookdetail === '1'
  const state = reactive({ ExplicitypeName: '', OtherImages: [] as string[], records: blankRecords() })
  /** None for a kind that the app does not know. */
  const kind = computed(() => state.ExplicitypeName ? kinds[state.ExplicitypeName] : dateOnly)
  const record = computed((): KindFields => kind.value ? state.records[kind.value.record] : {})
  const lines = computed(() => kind.value?.lines ?? [])
  const proof = computed(() => kind.value?.proof)

  function initParams(cost: CostDetail) {
    state.ExplicitypeName = cost.ExplicitypeName ?? ''
    state.OtherImages = cost.OtherImages ?? []
    for (const field of Object.keys(record.value) as (keyof KindFields)[]) {
      if (cost[field] && cost[field] !== noDate) Object.assign(record.value, { [field]: cost[field] })
    }
    for (const line of lines.value) if (line.is === 'seat') record.value.SeatsIndex = line.titles.indexOf(cost.SeatsClass ?? '')
  }

  const editor: CostEditor = costEditorMixin({
    module: newCosts,
    ...isShowDetail && { actions: [] },
    take: initParams,
    check: () => passes(editor.PayAmount, '请输入金额！', '金额')
      && passes(editor.PayDate, '请选择支付日期！', '支付日期')
      && passes(state.ExplicitypeName, '请选择费用类型！', '费用类别')
      && lines.value.every(line => passes(isFilled(line, record.value), line.missing, line.label))
      && passes(!proof.value || state.OtherImages.length, `请上传${proof.value}！`, proof.value!)
      && editor.checkInvoices(),
    params: () => ({
      ...sentRecord(record.value),
      ...proof.value && { OtherImages: state.OtherImages },
      CostTypeId: editor.CostType,
      ExplicitypeName: state.ExplicitypeName,
    }),
  })

  function initDate() {
    const stay = state.records.hotelCostData
    Object.assign(stay, stayFigures(stay, amountNow(editor.PayAmount, editor.formData?.PayAmount)))
  }
  watch(() => editor.PayAmount, initDate, { flush: 'sync' })

  function chooseDate(field: DateField, day: string) {
    record.value[field] = stayDate(record.value, field, day)
    initDate()
  }

  const entries = useEntries()
  entries.keep(state, 'ExplicitypeName', 'OtherImages', 'records')
  const openCategories = pickerPage<ExpenseCostType, number>('/pages/expenseControl/costTypeList', 'category', (category) => {
    editor.chooseCategory(category)
    state.ExplicitypeName = category.ExplicitypeName ?? ''
  })

  return reactive({
    ...toRefs(editor),
    ...toRefs(state),
    isShowDetail,
    record,
    lines,
    proof,
    typeClick: () => openCategories(editor.CostType, { costId: editor.costId }),
    chooseDate,
    chooseSeat: (titles: string[], SeatsIndex: number) => void Object.assign(record.value, { SeatsIndex, SeatsClass: titles[SeatsIndex] }),
  })
}
