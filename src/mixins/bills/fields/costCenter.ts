import type { CostCenters } from '@/common/endpoints/enterprise/costCenters'
import type { PickedItem } from '@/mixins/pickers/department'

export const costCenterKinds = { department: 1, project: 2 }

/** A department or a project in a picker's list. */
export interface CostCenterRow {
  selectId: number
  selectName: string
  /** A budget's department has none. */
  selectType: number | null
  path?: string
}

export const departmentRows = ({ DepartmentList }: CostCenters) => (DepartmentList ?? []).map((one): CostCenterRow =>
  ({ selectId: one.DepartmentId, selectName: one.DepartmentName, selectType: one.CostCenterType ?? null, path: one.PathName }))

export const projectRows = ({ ProjectList }: CostCenters) => (ProjectList ?? []).map((one): CostCenterRow =>
  ({ selectId: one.ProjectId, selectName: one.ProjectName, selectType: one.CostCenterType ?? null }))

/** The opener's present choice, changed to the row; its other fields pass through. */
export const withRow = (choice: PickedItem | undefined, { selectId, selectName, selectType }: CostCenterRow): PickedItem =>
  ({ ...choice, selectId, selectName, selectType: selectType! })
