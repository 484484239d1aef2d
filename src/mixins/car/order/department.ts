import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateTo, onShow, pages, usePage } from '@/kit/page'
import { getMyDepartmentsApi } from '@/common/endpoints/orderForm/attribution'
import { Toast } from '@/common/feedback'
import { refusalText, tapToRetry } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { passes } from '@/mixins/orderForm/passes'
import { departmentPicker, noDepartment } from '@/mixins/pickers/department'
import { lateDraft } from '../lateDraft'

/** The department that books a ride: the member's own, until he picks another. */
export function carDepartmentMixin(draftName = 'department') {
  const page = usePage()
  const state = reactive({ canEditDepart: false, DepartmentName: noDepartment, DepartmentId: 0 })
  let lookUps = 0
  let hasFailed = false
  /** His own choice outlives any look-up. */
  let chosen: Partial<typeof state> | undefined
  let isPicking = false
  isPicking = draft(`${draftName}.isPicking`, () => isPicking)() ?? false
  const takeKept = lateDraft(draftName, () =>
    state.canEditDepart && state.DepartmentId ? { DepartmentName: state.DepartmentName, DepartmentId: state.DepartmentId } : undefined)

  async function getCarDepartmentName() {
    const run = ++lookUps
    hasFailed = false
    const reply = await ask(getMyDepartmentsApi, {})
    if (run !== lookUps || !pages.includes(page)) return
    hasFailed = !GetResultState(reply)
    if (hasFailed) Toast(refusalText(reply ?? null))
    // A form that was reloaded under the picker may be set up only after its page has come to the front.
    if (currentPage() === page) takePicked()
    chosen = { ...takeKept(), ...chosen }
    const { IsCanChange = state.canEditDepart, DepartmentName, DepartmentId } = { ...!hasFailed && reply?.Data, ...chosen }
    state.canEditDepart = IsCanChange
    state.DepartmentName = DepartmentName || (hasFailed ? tapToRetry : noDepartment)
    state.DepartmentId = DepartmentName && DepartmentId || 0
  }

  /** Without an answer the form could neither go on nor offer the picker. */
  function retry() {
    if (hasFailed && !state.DepartmentId) void getCarDepartmentName()
  }

  function selectDep() {
    // Whether he may choose is unknown too, even if his earlier choice stands there.
    if (!state.canEditDepart) return void (hasFailed && getCarDepartmentName())
    isPicking = true
    changeSettings({ travelTepItem: state.DepartmentId ? { selectName: state.DepartmentName, selectId: state.DepartmentId } : undefined })
    navigateTo(departmentPicker)
  }

  function checkDepartment() {
    retry()
    return passes(state.DepartmentId, noDepartment)
  }

  function takePicked() {
    const { selectId, selectName } = isPicking && GetSettings().travelTepItem || {}
    isPicking = false
    if (selectId) Object.assign(state, chosen = { DepartmentId: selectId, DepartmentName: selectName })
  }
  onShow(takePicked)

  return { ...toRefs(state), getCarDepartmentName, selectDep, checkDepartment, forgetDepartment: () => void (chosen = undefined) }
}
