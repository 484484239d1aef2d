import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { serverButtonsMixin } from '@/mixins/accountBook/costButtons'
import { classicCosts } from '@/mixins/accountBook/modules'
import { openingMixin } from '@/mixins/common/pageRequests'

export function BillShowCostPage() {
  const { costId, isfromEdit } = usePage().query
  const { content: formData, ...opening } = openingMixin(async () =>
    (costId && await classicCosts.fetchCost({ CostId: Number(costId) })) || null)
  return reactive({ formData, ...opening, ...serverButtonsMixin(() => formData.value, isfromEdit === '1' ? 2 : 1) })
}
