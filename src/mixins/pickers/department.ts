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

declare module '@/common/settings' {
  interface Settings {
    /** The department that books, and that of the finance system. */
    travelTepItem?: PickedItem
    financeDepItem?: PickedItem
    /** The user comes back from a picker with a choice. */
    isCostcenterBack?: boolean
  }
}

export const departmentPicker = '/components/common/list'

/** What a form's department row says while none is chosen. */
export const noDepartment = '请选择所属部门'
