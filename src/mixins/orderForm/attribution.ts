import { computed, reactive, ref, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { getMyDepartmentsApi } from '@/common/endpoints/orderForm/attribution'
import type { DiySubject } from '@/common/endpoints/orderForm/types'
import { tapToRetry, tellRefusal } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { departmentPicker, type PickedItem, projectPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import type { Booking } from './booking'
import type { Checks } from './checks'
import { notYet } from './entries'
import { passes } from './passes'

export type DiyChange =
  | { type: 'diyPayType', val: number }
  | { type: 'diyCostCenter', val: PickedItem, subjectType: DiySubject }
  | { type: 'travelReason', val: string }

/** How a subject gets its project. */
export const projectBy = { picking: 1, typing: 2 }

/** To whom an order is charged, and why: the booking department, and where the enterprise has them, subject and project. */
export function attributionMixin(booking: Booking, checks: Checks) {
  const state = reactive({
    departmentName: '' as string | null,
    /** 0 until the service has answered; `null`: the member has none. */
    bookDepartmentId: 0 as number | null,
    canEditDepart: false,
    travelReason: '',
    /** The enterprise books on subjects and projects of its own. */
    isDiyProject: false,
    diySubjectList: [] as DiySubject[],
    checkSubject: { SubjectName: '', Type: 0 } as DiySubject,
    diySubjectCostCenter: {} as PickedItem,
    /** Who bears the cost: 1 the customer, 2 the company. */
    diyPayType: 0,
  })
  const hasLostDepartment = ref(false)

  async function getCarDepartment() {
    hasLostDepartment.value = false
    const reply = await ask(getMyDepartmentsApi, {}).then(checks.takeTurn)
    if (!booking.isOpen()) return
    hasLostDepartment.value = !GetResultState(reply)
    if (hasLostDepartment.value) {
      checks.noteMissed('department', retryDepartment)
      return tellRefusal(reply ?? null)
    }
    const { DepartmentName, DepartmentId, IsCanChange } = reply?.Data ?? {}
    state.canEditDepart = !!IsCanChange
    // Chosen on the picker, over which the form has been loaded anew.
    if (state.bookDepartmentId) return
    state.departmentName = DepartmentName || null
    state.bookDepartmentId = DepartmentName ? DepartmentId ?? null : null
    booking.restoreLate('department')
  }

  /** Without it the form could neither go on nor offer the picker. */
  function retryDepartment() {
    if (hasLostDepartment.value) void getCarDepartment()
  }

  function changeTravelDepartment() {
    retryDepartment()
    if (!state.canEditDepart) return
    openDepartments({ selectId: state.bookDepartmentId ?? undefined })
  }

  onLoad(getCarDepartment)

  const openDepartments = pickerPage(departmentPicker, 'department', ({ selectId = null, selectName = '' }) =>
    Object.assign(state, { departmentName: selectName, bookDepartmentId: selectId }))
  const openProjects = pickerPage(projectPicker, 'project', project => (state.diySubjectCostCenter = project))

  booking.keepFields(state, ['travelReason'])
  booking.keepFields(state, ['checkSubject', 'diySubjectCostCenter'])
  booking.keepFields(state, ['diyPayType'])
  const chosenDepartment = () => state.bookDepartmentId ? { selectId: state.bookDepartmentId, selectName: state.departmentName } : undefined
  booking.keep('department', chosenDepartment, ({ selectId, selectName }) => {
    if (hasLostDepartment.value) return notYet
    if (!state.canEditDepart || !selectName) return
    Object.assign(state, { bookDepartmentId: selectId, departmentName: selectName })
  })

  function changeDiyValue(change: DiyChange) {
    if (change.type === 'diyPayType') state.diyPayType = change.val
    else if (change.type === 'travelReason') state.travelReason = change.val
    else Object.assign(state, { diySubjectCostCenter: change.val, checkSubject: change.subjectType })
  }

  /** Also the same subject again starts without a project. */
  function changeCheckSubject(subject: DiySubject) {
    changeDiyValue({ type: 'diyCostCenter', val: { selectName: '', selectId: 0, selectType: 3 }, subjectType: { ...subject } })
  }

  function validateSubject() {
    const { isDiyProject, checkSubject: { SubjectName, Type }, diySubjectCostCenter: { selectName }, diyPayType } = state
    return !isDiyProject || (
      passes(SubjectName, '请选择所属科目', '所属科目')
      && passes(Type !== projectBy.picking || selectName, '请选择项目', '项目名称')
      && passes(Type !== projectBy.typing || selectName, '请输入项目名称', '项目名称')
      && passes(diyPayType, '请选择费用承担方', '费用承担')
    )
  }

  return reactive({
    ...toRefs(state),
    /** It did not load, and none has been chosen since. */
    lacksDepartment: () => hasLostDepartment.value && !state.bookDepartmentId,
    awaitsDepartment: () => state.bookDepartmentId === 0 && !hasLostDepartment.value,
    departmentHint: computed(() => hasLostDepartment.value ? tapToRetry : '请选择预订部门'),
    retryDepartment,
    changeTravelDepartment,
    changeDiyValue,
    changeCheckSubject,
    checkDiyProject: () => openProjects(),
    validateSubject,
  })
}
export type Attribution = ReturnType<typeof attributionMixin>
