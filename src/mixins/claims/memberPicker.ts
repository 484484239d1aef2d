import { reactive, toRefs } from 'vue'
import { choice } from '@/kit/draft'
import { type Employee, SearchStuffAndDepartment } from '@/common/endpoints/enterprise/costCenters'
import { pagedList } from '@/common/pagedList'
import { $request } from '@/common/request'
import { listLoader } from '@/mixins/lists/pageList'
import { chooseMixin } from '@/mixins/pickers/picker'

/** The employee for whom the claim is written. */
export const chosenClaimant = choice<Employee>('claimant')

/** Finds the employee by name. */
export function BillReimbursementMemberPage() {
  const state = reactive({ Key: '', isloaded: false })
  const list = pagedList<Employee>('Id', async () => {
    if (!state.Key) return { rows: [], isLast: true }
    const { Result } = await $request({ apiName: SearchStuffAndDepartment, params: { Key: state.Key, RequestType: 2 } })
    return { rows: Result?.StuffList ?? [], isLast: true }
  })

  const load = listLoader()
  async function search(Key: string) {
    Object.assign(state, { Key, isloaded: true })
    list.clear()
    await load(list, list.reload)
  }

  const { choose } = chooseMixin<Employee>(chosenClaimant.give)
  return reactive({
    ...toRefs(state),
    list,
    search,
    choose,
    foundNobody: () => state.isloaded && list.status !== 'loading' && !list.rows.length,
  })
}
