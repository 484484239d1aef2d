import { GetCostTypeList } from '../../../src/common/endpoints/bills/costs'
import {
  type BillCommonInfo,
  GetCostCenter,
  GetEnterpriseBillCommonInfo,
  GetExpenseCommonInfo,
  GetLoanBatchList,
} from '../../../src/common/endpoints/bills/create'
import { answer, ok, okFields } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import type { World } from '../../machinery/world'
import { costCategories } from '../accountBook/types'
import { applicationWithId } from '../applications/applications'
import { offeredAccounts, payingUnitsOf } from '../billAccounts/accounts'
import { batchNumberOf, openLoansOf, remainderOf } from '../bills/loans'
import { projectCenterOf } from '../costs/records'
import { enterprisesOf } from '../members/enterprises'
import type { Member } from '../members/members'

const options = (firstId: number, ...names: string[]) => names.map((OptionName, index) => ({ OptionId: firstId + index, OptionName }))
export const purposes = options(41, '货款', '服务费', '房租物业', '保证金')
export const urgencies = options(51, '一般', '紧急', '特急')

export const costTypes = costCategories.map(({ Id, Name, SourceType }) => ({ CostTypeId: Id, CostTypeName: Name, SourceType }))

/** One enterprise asks for everything, one lets nobody see the approvers beforehand, and the others keep it plain. */
export function switchesOf(world: World, { enterprise }: Member) {
  const { jiangpan, yunqi } = enterprisesOf(world)
  const isThorough = enterprise === jiangpan
  return {
    IsApplyBillApprovalProcess: enterprise !== yunqi,
    IsShowProject: isThorough,
    IsSelfDriving: isThorough,
    IsShowEstimatedCost: isThorough,
    IsShowBudgetDepartment: isThorough,
  }
}

const commonInfo = ({ departments, enterprise }: Member): BillCommonInfo => ({
  DepartmentList: departments.map(department => ({ ...department, CostCenterType: 1 })),
  PayEnterpriseInfoList: payingUnitsOf(enterprise),
  PurposeOptions: purposes,
  UrgentOptions: urgencies,
})

answer(GetEnterpriseBillCommonInfo, (_, { world, member }) =>
  okFields({ Result: { ...commonInfo(member), ...switchesOf(world, member), CollectionInfoList: offeredAccounts(world, member) } }))

answer(GetExpenseCommonInfo, (_, { world, member }) => ok({
  ...commonInfo(member),
  IsShowProject: switchesOf(world, member).IsShowProject,
  ReceiptAccountInfoList: offeredAccounts(world, member),
}))

answer(GetCostTypeList, () => okFields({ Result: { List: costTypes } }))

/** That of the application, else the member's first department; an enterprise on the classic module allows no other. */
answer(GetCostCenter, ({ PassengerList, ExternalIds }, { world, member: { departments: [own], enterprise } }) => {
  const [project] = (ExternalIds ?? []).flatMap(id => projectCenterOf(world, enterprise, applicationWithId(world, id)) ?? [])
  const center = project ?? { CostCenterId: own!.DepartmentId, CostCenterName: own!.DepartmentName, CostCenterType: 1 }
  return okFields({
    IsCanChange: !!enterprise.index.IsUserNewExpense,
    TravelerCostCenterList: PassengerList.map(({ CustomerId, PassengerId }) => ({ CustomerId, PassengerId, CostCenterList: [center] })),
  })
})

answer(GetLoanBatchList, ({ Page: { Index, Size } }, { world, member }) => {
  const batches = openLoansOf(world, member).map(loan => ({ BatchNumber: batchNumberOf(loan), Amount: remainderOf(loan) }))
  return okFields({ Result: { LoanBatchList: pageOf(batches, Index, Size), PageInfo: { PageCount: Math.ceil(batches.length / Size) } } })
})
