import { choice, gift } from '@/kit/draft'
import { filled, isSameId } from '../endpoint'
import type { Finding } from '../endpoints/bills/invoices'
import { pick } from '../utils/pick'

interface CostCenter {
  Name: string
  Id: number
  Type: number
}

/** A cost as the account book has it. */
export interface AccountBookCost extends DraftCostBase {
  InvoiceDetailName?: string
  /** The same, of a cost that has been in the claim before. */
  DetailName?: string
  InvoiceComplianceErrorList?: Finding[]
  ErrorRemindInfoList?: Finding[]
  SourceType?: number
  ApplyCostCenter?: Partial<CostCenter>
}
interface DraftCostBase {
  CostId: number
  /** Its data are not complete. */
  NeedPerfect?: boolean
  CostType?: number
  CostTypeName?: string
  CostSource?: { Key: number }
  PayDate?: string
  PayAmount: number
  Status?: { Key: number | string, Value: string }
  IsVerified?: number | boolean
  InvoiceDesc?: string
  InvoiceCount?: number
  /** Stands for the invoice's name on a subsidy. */
  Remark?: string
  /** The application under which it was made. */
  ApplySerialNo?: string | 0
  ApplyBillType?: number
  NotWriteOffAmount?: number
  CostCenter?: string
  CostCenterId?: number
  CostCenterType?: number
}

/** A cost of the claim. */
export interface DraftCost extends DraftCostBase {
  DetailName?: string
  InvoiceComplianceErrorList: Finding[]
  SourceType: number
  /** What is wrong with it, in one line. */
  ErrorMsg: string
}

/** An application for money or a trip, as the chooser gives it. */
export interface ChosenApplication {
  BillSerialNo?: string
  BillType?: unknown
  NotWriteOffAmount?: number
  ApplyCostCenter?: string
  ApplyCostCenterId?: number
  ApplyCostCenterType?: number
}

/** Costs that are claimed together, under one application or none. */
export interface DraftGroup {
  /** Of the application; empty without one. */
  BillSerialNo: string
  PlaceHolder?: string
  BillType: unknown
  CostCenter: CostCenter
  /** The application has brought it; one that brings none leaves the choice to the member. A stored claim doesn't tell. */
  isCostCenterFixed?: boolean
  /** What the member had chosen before an application took its place. */
  OldCostCenter: CostCenter
  projectBelong: { Id: number, Code: string, Name: string }
  /** What is left of the advance on the application, where that is known. A stored claim doesn't tell it, nor a cost's editor. */
  NotWriteOffAmount?: number
  CostList: DraftCost[]
}

/** What a page that chooses something for a group has to know of the claim. */
export interface GroupAtHand {
  costs: DraftCost[]
  /** Of the other groups. */
  usedCosts: number[]
  /** Of all groups. */
  applications: string[]
}
export const groupAtHand = gift<GroupAtHand>('groupAtHand')
export const chosenApplication = choice<ChosenApplication>('application')
export const chosenCosts = choice<AccountBookCost[]>('costs')
/** The costs with which a new claim begins. */
export const firstCosts = gift<AccountBookCost[]>('firstCosts')

const noCostCenter = (): CostCenter => ({ Name: '', Id: 0, Type: 0 })
const placeHolders: Record<number, string> = { 4: '请选择差旅申请单', 5: '请选择日常申请单' }

export const newGroup = (billType: number, costs: AccountBookCost[] = []): DraftGroup => ({
  BillSerialNo: '',
  PlaceHolder: placeHolders[billType],
  BillType: {},
  CostCenter: noCostCenter(),
  OldCostCenter: noCostCenter(),
  projectBelong: { Id: 0, Code: '', Name: '' },
  NotWriteOffAmount: 0,
  CostList: costs.map(normalizeReimbursementCost),
})

/** Replaces the group's costs. */
export const putCosts = (group: DraftGroup, costs: AccountBookCost[]) => void (group.CostList = costs.map(normalizeReimbursementCost))

/** In the place of its former state, where the group has it. */
export function putCost(group: DraftGroup, cost: AccountBookCost) {
  const costs: AccountBookCost[] = [...group.CostList]
  const place = costs.findIndex(({ CostId }) => isSameId(CostId, cost.CostId))
  costs[place < 0 ? costs.length : place] = cost
  putCosts(group, costs)
}

/** Wherever the groups hold the cost, it becomes what it is now; without `cost` it goes. */
export function renewCost(groups: DraftGroup[], costId: number, cost?: AccountBookCost) {
  for (const group of groups) {
    if (!group.CostList.some(({ CostId }) => isSameId(CostId, costId))) continue
    putCosts(group, group.CostList.flatMap((one: AccountBookCost) => isSameId(one.CostId, costId) ? cost ?? [] : one))
  }
}

export const bringsCostCenter = ({ ApplyCostCenter, ApplyCostCenterId }: ChosenApplication) => !!(ApplyCostCenter || ApplyCostCenterId)

/** Links the group to an application and takes its cost centre; without an application, restores the member's own choice. */
export function linkApplication(group: DraftGroup, application: ChosenApplication = {}) {
  const {
    BillSerialNo = '',
    BillType = {},
    NotWriteOffAmount,
    ApplyCostCenter: Name = '',
    ApplyCostCenterId: Id = 0,
    ApplyCostCenterType: Type = 0,
  } = application
  // A further cost of that application. A centre that it leaves open stays as the member has chosen it.
  if (BillSerialNo === group.BillSerialNo) return
  if (!group.BillSerialNo) group.OldCostCenter = group.CostCenter
  const CostCenter = BillSerialNo ? { Name, Id, Type } : group.OldCostCenter
  const isCostCenterFixed = !!BillSerialNo && bringsCostCenter(application)
  Object.assign(group, { BillSerialNo, BillType, NotWriteOffAmount, CostCenter, isCostCenterFixed })
}

/** The application under which a cost was made. */
export const applicationOfCost = (cost: AccountBookCost, centre: Partial<CostCenter> = {
  Name: cost.CostCenter,
  Id: cost.CostCenterId,
  Type: cost.CostCenterType,
}): ChosenApplication => ({
  BillSerialNo: cost.ApplySerialNo || '',
  BillType: cost.ApplyBillType ?? 0,
  NotWriteOffAmount: cost.NotWriteOffAmount,
  ApplyCostCenter: centre.Name,
  ApplyCostCenterId: centre.Id,
  ApplyCostCenterType: centre.Type,
})

const keptFields = [
  'CostId',
  'NeedPerfect',
  'CostType',
  'CostTypeName',
  'CostSource',
  'PayDate',
  'PayAmount',
  'Status',
  'IsVerified',
  'InvoiceDesc',
  'InvoiceCount',
  'Remark',
  // By these, costs of two applications are kept apart.
  'ApplySerialNo',
  'ApplyBillType',
  'NotWriteOffAmount',
  'CostCenter',
  'CostCenterId',
  'CostCenterType',
] as const

function normalizeReimbursementCost(cost: AccountBookCost): DraftCost {
  const InvoiceComplianceErrorList = filled(cost.InvoiceComplianceErrorList) ?? cost.ErrorRemindInfoList ?? []
  return {
    ...pick(cost, keptFields) as DraftCostBase,
    DetailName: cost.InvoiceDetailName || cost.DetailName,
    InvoiceComplianceErrorList,
    SourceType: cost.SourceType ?? 0,
    ErrorMsg: initErrorStr(InvoiceComplianceErrorList, cost.NeedPerfect),
  }
}

/** What is wrong with a cost or an invoice, in one line. */
export const initErrorStr = (findings: Finding[], needPerfect = false, extra = '') =>
  [needPerfect && '请完善费用信息', extra, ...findings.map(({ Value }) => Value)].filter(Boolean).join('、')
