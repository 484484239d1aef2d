import type { Finding } from '../endpoints/bills/invoices'
import { globalData } from '../globalData'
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
  /** The application under which it was made. */
  ApplySerialNo?: string | 0
  ApplyBillType?: number
  NotWriteOffAmount?: number
  ApplyCostCenter?: Partial<CostCenter>
  CostCenter?: string
  CostCenterId?: number
  CostCenterType?: number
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
}

/** A cost of the claim. */
export interface DraftCost extends DraftCostBase {
  DetailName?: string
  InvoiceComplianceErrorList: Finding[]
  SourceType: number
  ApplyType: 0
  ApplySerialNo: 0
  CostCenter: ''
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

declare module '../globalData' {
  interface GlobalData {
    /** The claim that the member is writing, and which of its groups he works on. */
    ReimbursementApplyBill?: DraftGroup[]
    ReimbursementApplyBillIndex?: number
  }
}

const noCostCenter = (): CostCenter => ({ Name: '', Id: 0, Type: 0 })
const placeHolders: Record<number, string> = { 4: '请选择差旅申请单', 5: '请选择日常申请单' }

export const getReimbursementApplyBill = () => (globalData.ReimbursementApplyBill ??= [])
export const getReimbursementApplyBillIndex = () => globalData.ReimbursementApplyBillIndex ?? 0
export const setHandleApplyBillIndex = (index: number) => void (globalData.ReimbursementApplyBillIndex = index)
export const getCurrentReimbursementApplyBill = () => getReimbursementApplyBill()[getReimbursementApplyBillIndex()]

export function resetReimbursementApplyBill() {
  globalData.ReimbursementApplyBill = []
  setHandleApplyBillIndex(0)
}

/** Adds a group for this type of bill; the costs go to the first one. */
export function addReimbursementApplyBill(billType: number, costs: AccountBookCost[] = []) {
  const groups = getReimbursementApplyBill()
  groups.push({
    BillSerialNo: '',
    PlaceHolder: placeHolders[billType],
    BillType: {},
    CostCenter: noCostCenter(),
    OldCostCenter: noCostCenter(),
    projectBelong: { Id: 0, Code: '', Name: '' },
    NotWriteOffAmount: 0,
    CostList: [],
  })
  if (costs.length) addReimbursementApplyBillCost(0, costs)
}

export const deleteReimbursementApplyBill = (index: number) => void getReimbursementApplyBill().splice(index, 1)

/** Replaces the group's costs. */
export function addReimbursementApplyBillCost(index: number, costs: AccountBookCost[]) {
  const group = getReimbursementApplyBill()[index]
  if (group) putCosts(group, costs)
}

export const putCosts = (group: DraftGroup, costs: AccountBookCost[]) => void (group.CostList = costs.map(normalizeReimbursementCost))

/** Wherever the groups hold the cost, it becomes what it is now; without `cost` it goes. */
export function renewCost(groups: DraftGroup[], costId: number, cost?: AccountBookCost) {
  for (const group of groups) {
    if (!group.CostList.some(({ CostId }) => CostId === costId)) continue
    putCosts(group, group.CostList.flatMap((one: AccountBookCost) => one.CostId === costId ? cost ?? [] : one))
  }
}

export function deleteReimbursementApplyBillCost(index: number, costId: number) {
  const group = getReimbursementApplyBill()[index]
  if (group) group.CostList = group.CostList.filter(({ CostId }) => CostId !== costId)
}

/** The member's own choice, unless the application has brought a cost centre with it. */
export function editReimbursementApplyBillCostCenter(
  index: number,
  { selectName, selectId = 0, selectType = 0 }: { selectName?: string, selectId?: number, selectType?: number },
) {
  const group = getReimbursementApplyBill()[index]
  if (group && !group.isCostCenterFixed && selectName) group.CostCenter = { Name: selectName, Id: selectId, Type: selectType }
}

export const bringsCostCenter = ({ ApplyCostCenter, ApplyCostCenterId }: ChosenApplication) => !!(ApplyCostCenter || ApplyCostCenterId)

/** Links the group to an application and takes its cost centre; without an application, restores the member's own choice. */
export function eidtReimbursementApplyBill(index: number, application: ChosenApplication = {}) {
  const group = getReimbursementApplyBill()[index]
  if (!group) return
  if (!group.BillSerialNo) group.OldCostCenter = group.CostCenter
  const {
    BillSerialNo = '',
    BillType = {},
    NotWriteOffAmount,
    ApplyCostCenter: Name = '',
    ApplyCostCenterId: Id = 0,
    ApplyCostCenterType: Type = 0,
  } = application
  const isCostCenterFixed = !!BillSerialNo && bringsCostCenter(application)
  // Under the same application, one that it leaves open stays as the member has chosen it.
  const isChosen = !!BillSerialNo && BillSerialNo === group.BillSerialNo && !isCostCenterFixed && !group.isCostCenterFixed
  const CostCenter = isChosen ? group.CostCenter : BillSerialNo ? { Name, Id, Type } : group.OldCostCenter
  Object.assign(group, { BillSerialNo, BillType, NotWriteOffAmount, CostCenter, isCostCenterFixed })
}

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
] as const

function normalizeReimbursementCost(cost: AccountBookCost): DraftCost {
  const InvoiceComplianceErrorList = cost.InvoiceComplianceErrorList ?? cost.ErrorRemindInfoList ?? []
  return {
    ...pick(cost, keptFields) as DraftCostBase,
    DetailName: cost.InvoiceDetailName ?? cost.DetailName,
    InvoiceComplianceErrorList,
    SourceType: cost.SourceType ?? 0,
    ApplyType: 0,
    ApplySerialNo: 0,
    CostCenter: '',
    ErrorMsg: initErrorStr(InvoiceComplianceErrorList, cost.NeedPerfect),
  }
}

/** What is wrong with a cost or an invoice, in one line. */
export const initErrorStr = (findings: Finding[], needPerfect = false, extra = '') =>
  [needPerfect && '请完善费用信息', extra, ...findings.map(({ Value }) => Value)].filter(Boolean).join('、')
