import { computed, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { pages, usePage } from '@/kit/page'
import { getMyDepartmentsApi } from '@/common/endpoints/orderForm/attribution'
import { Toast } from '@/common/feedback'
import { refusalText, tapToRetry } from '@/common/refusals'
import { $request } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { answerMixin } from '@/mixins/common/answer'
import { passes } from '@/mixins/orderForm/passes'
import { departmentPicker, noDepartment } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'

interface Department {
  DepartmentId?: number
  DepartmentName?: string
}

/** The department that books a ride: the member's own, until he picks another. `isAsked`: it is a business ride. */
export function carDepartmentMixin(isAsked: () => boolean, draftName = 'department') {
  const page = usePage()
  const enterprise = () => shownSettings.value.EnterpriseId
  const chosen = shallowRef<Department & { enterprise?: unknown }>()
  chosen.value = draft(draftName, () => chosen.value)()

  const known = answerMixin(
    () => pages.includes(page) && isAsked() ? { enterprise: enterprise() } : undefined,
    () => $request({ apiName: getMyDepartmentsApi, config: { notNeedAbort: true } }).then(({ Data }) => Data ?? {}, (reason) => {
      if (reason !== undefined && pages.includes(page)) Toast(refusalText(reason, ''))
      throw reason
    }),
  )
  const own = () => chosen.value?.enterprise === enterprise() ? chosen.value : undefined
  const department = computed((): Department => own() ?? known.value ?? {})
  const DepartmentId = computed(() => department.value.DepartmentName && department.value.DepartmentId || 0)

  function selectDep() {
    // Whether he may choose is unknown too, even if his earlier choice stands there.
    if (!known.value?.IsCanChange) return void (known.failure && known.load())
    open({ selectId: DepartmentId.value })
  }

  const open = pickerPage(departmentPicker, draftName, ({ selectId, selectName }) =>
    (chosen.value = { DepartmentId: selectId, DepartmentName: selectName, enterprise: enterprise() }))

  return {
    isFindingDepartment: computed(() => !DepartmentId.value && known.isUnderWay),
    canEditDepart: computed(() => !!known.value?.IsCanChange),
    DepartmentId,
    DepartmentName: computed(() => department.value.DepartmentName || (known.failure ? tapToRetry : noDepartment)),
    selectDep,
    demandDepartment: async () => !!DepartmentId.value || await known.demand(),
    checkDepartment: () => passes(DepartmentId.value, noDepartment),
  }
}
