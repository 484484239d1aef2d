/*
 * Lists an enterprise's departments, its own first because integer keys come in ascending order,
 * with ids turned back from strings into numbers.
 */
import type { Enterprise } from './enterprises'

/** Those beside the members' own, which is 11. */
const others = { 12: '市场部', 13: '研发部', 14: '行政部', 15: '海外事业部', 16: '客户成功部' }

export function departmentsOf({ department, index }: Enterprise) {
  return Object.entries({ 11: department, ...others }).map(([id, DepartmentName]) => ({
    DepartmentId: Number(id),
    DepartmentName,
    PathName: `${index.EnterpriseName}/${DepartmentName}`,
    CostCenterType: 1,
  }))
}
