import { reactive, toRefs } from 'vue'
import { silentCostCenterMixin } from '@/mixins/accountBook/costCenter'
import { type CostEditor, costEditorMixin, noCategory } from '@/mixins/accountBook/costEditor'
import { classicCosts } from '@/mixins/accountBook/modules'
import { passes } from '@/mixins/orderForm/passes'

export function BillEditCostPage() {
  const costCenter = silentCostCenterMixin()

  const editor: CostEditor = costEditorMixin({
    module: classicCosts,
    loadsCategories: true,
    beside: costCenter.load,
    take: cost => void (editor.CostSource = cost.CostSource || editor.CostSource),
    check: () => passes(editor.PayAmount, '请输入金额', '金额')
      && passes(editor.CostType, noCategory, '费用类别')
      && passes(editor.PayDate, '请选择支付日期', '支付日期')
      && editor.checkInvoices(),
    params: () => ({
      CostId: editor.costId || undefined,
      CostType: editor.CostType,
      ApplyBillType: editor.formData?.ApplyType ?? 0,
      ApplyBillSerialNo: editor.formData?.ApplySerialNo ?? '',
      CostCenter: costCenter.sent(),
    }),
    clear() {
      editor.chooseCategory({ Id: 0, Name: '' })
      Object.assign(editor, { Remark: '', InvoiceCount: 1 })
    },
  })

  return reactive(toRefs(editor))
}
