import type { CollectionAccount, PayingUnit } from '../../../src/common/endpoints/bills/accounts'
import type { BillCostCenter } from '../../../src/common/endpoints/bills/details'
import {
  GetCorporateReimbursementBillDetail,
  GetNewReimbursementBillDetail,
  type GroupProject,
  SearchExpenseDetail,
  type WrittenOffLoan,
} from '../../../src/common/endpoints/bills/reimbursements'
import type { Employee } from '../../../src/common/endpoints/enterprise/costCenters'
import type { World } from '../../machinery/world'
import { type Cost, moveCosts, sumOf } from '../accountBook/store'
import { costRow } from '../accountBook/views'
import { type Loan, writeOffsOf } from '../bills/loans'
import { type Bill, type BillOf, defineBill } from '../bills/record'
import { answerClassicDetail, answerNewDetail } from '../bills/views'

export interface CostGroup {
  costs: Cost[]
  applicationNo?: string
  costCenter?: BillCostCenter
  project?: GroupProject
}

interface Claim {
  groups: CostGroup[]
  account: CollectionAccount
}

interface PersonalClaim extends Claim {
  claimant: Pick<Employee, 'Id' | 'Name'>
  payer: PayingUnit
}

declare module '../bills/record' {
  interface BillDetails {
    4: PersonalClaim
    5: PersonalClaim
    8: Claim
  }
}

const costStateOf = { approving: 'claiming', approved: 'claimed', rejected: 'open', revoked: 'open' } as const
const costsOf = ({ groups }: Claim) => groups.flatMap(({ costs }) => costs)

const claim = {
  group: 2,
  row: ({ amount }: BillOf<4 | 5 | 8>) => ({ ReimbursementAmount: amount }),
  onMove: ({ state, details }: BillOf<4 | 5 | 8>) => moveCosts(costsOf(details), costStateOf[state]),
}
defineBill(4, { ...claim, name: '差旅报销单', prefix: 'BX' })
defineBill(5, { ...claim, name: '日常报销单', prefix: 'BX' })
defineBill(8, { ...claim, name: '对公报销单', prefix: 'DG' })

function claimFields(bill: Bill<4 | 5>, world: World, dateOf: (loan: Loan) => Partial<WrittenOffLoan>) {
  const { claimant, payer, groups } = bill.details
  const writeOffs = writeOffsOf(world, bill)
  const WriteOffAmount = sumOf(writeOffs.map(({ amount }) => amount))
  return {
    ReimbursementPerson: claimant.Name,
    ReimbursementPersonId: claimant.Id,
    ReimbursementAmount: bill.amount,
    WriteOffAmount,
    EnterprisePayAmount: sumOf([bill.amount, -WriteOffAmount]),
    WriteOffItems: writeOffs.map(({ loan, amount }) =>
      ({ BillSerialNo: loan.no, LoanRemark: loan.remark, AlreadyWriteOffAmount: amount, ...dateOf(loan) })),
    ReimbursementBillDetailList: groups.map(({ applicationNo = '', costCenter, project, costs }) =>
      ({ ApplySerialNo: applicationNo, ...costCenter, ...project, CostDetailList: costs.map(cost => costRow(world, cost)) })),
    PayEnterpriseId: payer.Id,
    PayEnterpriseName: payer.CETNCompanyName,
    PayEnterpriseTaxNo: payer.CETNComapnyTaxNum,
  }
}

answerClassicDetail(GetNewReimbursementBillDetail, [4, 5], (bill, world) => ({
  ...claimFields(bill, world, ({ details }) => ({ RepaymentDate: details.repaymentDate })),
  CollectionInfo: bill.details.account,
}))

answerNewDetail(SearchExpenseDetail, [4, 5], (bill, world) => ({
  ...claimFields(bill, world, () => ({ WriteOffTime: bill.createdAt.format('YYYY-MM-DD HH:mm') })),
  AccountDetial: bill.details.account,
}))

answerClassicDetail(GetCorporateReimbursementBillDetail, [8], ({ amount, details }, world) => ({
  EnterprisePayAmount: amount,
  CostDetailList: costsOf(details).map(cost => costRow(world, cost)),
  AccountDetial: details.account,
}))
