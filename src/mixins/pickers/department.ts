/** A department, project or cost centre, as a picker hands it over. */
export interface PickedItem {
  selectId?: number
  selectName?: string
  selectType?: number
  /** The opener's own key for the choice. */
  Id?: string
  /** The member whose cost centres are searched. */
  CustomerId?: string
}

export const departmentPicker = '/components/common/list'
export const costCenterPicker = '/components/costCenterNew'
/** Of the member's own departments and projects. */
export const ownCostCenterPicker = '/components/costCenter'
export const projectPicker = '/components/order/checkProject'
export const reasonPicker = '/components/financeWriteOrder/checkFinanceReason'

/** What a form's department row says while none is chosen. */
export const noDepartment = '请选择所属部门'
