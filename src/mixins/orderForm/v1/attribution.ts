import { reactive, toRefs } from 'vue'
import type { ChargedCenter } from '@/common/endpoints/bills/create'
import type { DiySubject } from '@/common/endpoints/orderForm/types'
import { productTypeConfig } from '@/common/products'
import { departmentPicker, noDepartment, ownCostCenterPicker, type PickedItem, projectPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { passes } from '../passes'
import type { FormBase } from './formBase'

export const noSubject = '请选择科目'
/** `Type` of a subject: how it gets its project. */
export const projectBy = { picking: 1, typing: 2 }

/** What the booking information of every product says of these. */
export interface AttributionInfo {
  DepartmentInfoList?: { DepartmentId: number, DepartmentName: string }[] | null
  HasProject?: boolean
  CostCenterInfo?: ChargedCenter | null
  IsDiyProject?: boolean
  SubjectList?: DiySubject[] | null
}

/** The department that books, and where the enterprise has them, subject and project. */
export function attributionMixin(form: FormBase) {
  const state = reactive({
    DepartmentName: noDepartment,
    bookDepartmentId: 0,
    isSingleDep: true,
    /** The order's one cost centre, or its subject's project. */
    costCenter: { selectName: '', selectId: 0, selectType: 0 } as PickedItem,
    IsDiyProject: false,
    SubjectList: [] as DiySubject[],
    checkSubjectIndex: 0,
    checkSubject: { Type: 0 } as Partial<DiySubject>,
    /** Who bears the cost: 1 the customer, 2 the company. */
    DiyProjectPayType: 0,
  })

  const openDepartments = pickerPage(departmentPicker, 'department', ({ selectId, selectName }) =>
    Object.assign(state, { DepartmentName: selectName, bookDepartmentId: selectId }))
  const takeCostCenter = (chosen: PickedItem) => void (state.costCenter = chosen)
  const openProjects = pickerPage(projectPicker, 'project', takeCostCenter)
  const openCostCenters = pickerPage(ownCostCenterPicker, 'costCenter', takeCostCenter)

  form.keepFields(state, ['DepartmentName', 'bookDepartmentId'])
  form.keepFields(state, ['costCenter', 'checkSubjectIndex', 'checkSubject'])
  form.keepFields(state, ['DiyProjectPayType'])
  form.restoreWhen(() => form.isLoaded, () => !form.validataCount && !form.hasFailedCheck())

  /** Every form calls it with its booking information. */
  function takeAttribution(info: AttributionInfo) {
    form.isLoaded = true
    const { DepartmentInfoList: departments, HasProject, CostCenterInfo: usual, IsDiyProject, SubjectList } = info
    const only = departments?.length === 1 ? departments[0] : undefined
    state.isSingleDep = !!only
    if (only) Object.assign(state, { DepartmentName: only.DepartmentName, bookDepartmentId: only.DepartmentId })
    if (form.isFinance && form.productType === productTypeConfig.hotel) return

    if (only && !HasProject) state.costCenter = { selectId: only.DepartmentId, selectName: only.DepartmentName, selectType: 1 }
    if (usual?.CostCenterId && !state.costCenter.selectId) {
      state.costCenter = { selectId: usual.CostCenterId, selectName: usual.CostCenterName, selectType: usual.CostCenterType }
    }
    state.IsDiyProject = !!IsDiyProject
    const beginsUnchosen = SubjectList && form.productType !== productTypeConfig.hotel
    state.SubjectList = [...beginsUnchosen ? [{ Type: 0, SubjectName: noSubject }] : [], ...SubjectList ?? []]
  }

  function selctSubjectList(index: number) {
    const subject = state.SubjectList[index]
    state.checkSubjectIndex = index
    state.checkSubject = subject && subject.SubjectName !== noSubject ? subject : { Type: 0 }
    state.costCenter = { selectName: '', selectId: 0, selectType: 3 }
  }

  function validateSubject() {
    const { IsDiyProject, checkSubject: { SubjectName, Type }, costCenter: { selectName }, DiyProjectPayType } = state
    return !IsDiyProject || (
      passes(SubjectName, '请选择所属科目', '所属科目')
      && passes(!Type || selectName, Type === projectBy.picking ? '请选择项目' : '请输入项目名称', '项目名称')
      && passes(DiyProjectPayType, '请选择费用承担方', '费用承担')
    )
  }

  return reactive({
    ...toRefs(state),
    takeAttribution,
    selctSubjectList,
    validateSubject,
    checkDepartment: () => passes(state.bookDepartmentId, noDepartment, '所属部门'),
    chooseDepartment: () => openDepartments({ selectId: state.bookDepartmentId }),
    checkProject: () => openProjects(),
    chooseCostCenter: () => openCostCenters(state.costCenter),
    checkPaymentType: (payType: number) => void (state.DiyProjectPayType = payType),
    subjectFields: () => ({ SubjectName: state.checkSubject.SubjectName, IsCustomerPaid: state.DiyProjectPayType === 1 }),
  })
}
export type Attribution = ReturnType<typeof attributionMixin>
