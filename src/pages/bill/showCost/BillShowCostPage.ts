import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { setMemberId } from '@/common/members/login'
import { serverButtonsMixin } from '@/mixins/accountBook/costButtons'
import { classicCosts } from '@/mixins/accountBook/modules'
import { openingMixin } from '@/mixins/common/pageRequests'

export function BillShowCostPage() {
  const { costId, isfromEdit, enterpriseId = '' } = usePage().query
  const { content: formData, ...opening } = openingMixin(async () =>
    (costId && await classicCosts.fetchCost(setMemberId({ CostId: Number(costId) }, enterpriseId))) || null)
  return reactive({ formData, ...opening, ...serverButtonsMixin(() => formData.value, isfromEdit === '1' ? 2 : 1) })
}
