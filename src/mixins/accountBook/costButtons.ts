import { computed } from 'vue'
import { navigateBack, usePage } from '@/kit/page'
import { costButtonKeys, type CostDetail, costStates } from '@/common/endpoints/bills/costs'
import { submitMixin } from '@/mixins/common/pageRequests'
import { deleteCosts } from './accountBook'
import { classicCosts } from './modules'
import { deleteQuestion, isConfirmed } from './questions'

/** What the service allows for a cost that cannot be edited. Both modules use the classic calls. */
export function serverButtonsMixin(cost: () => CostDetail | null | undefined, stepsBack = 1) {
  const { submit } = submitMixin()
  const CostId = Number(usePage().query.costId)
  const keys: number[] = Object.values(costButtonKeys)
  const btnList = computed(() => cost()?.Buttons?.filter(({ Key }) => keys.includes(Number(Key))) ?? [])

  async function pressButton(key: number) {
    const isDone = Number(key) === costButtonKeys.restore
      ? await submit(() => classicCosts.setStatus({ CostId }, costStates.open), '恢复中...')
      : await isConfirmed(deleteQuestion) && await submit(() => deleteCosts([CostId]), '删除中...')
    if (isDone) navigateBack(stepsBack)
  }

  return { btnList, pressButton }
}
