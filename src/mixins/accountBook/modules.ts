import type { PageAddress } from '@/kit/page'
import {
  type CostDetail,
  type CostKey,
  type CostListParams,
  type CostPage,
  costStates,
  GetCustomerCostDetail,
  GetCustomerCostList,
  GetCostTypeList,
  SaveCost,
  type SaveCostParams,
  type SavedCost,
  UpdateCustomerCostStuatus,
} from '@/common/endpoints/bills/costs'
import { AddCostInvoice, type Invoice, type InvoiceParams } from '@/common/endpoints/bills/invoices'
import * as expense from '@/common/endpoints/expenseControl/costs'
import { isKnown, learn } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'

export interface CostCategory {
  Id: number
  Name: string
  SourceType?: number
}

/** What differs between the two expense modules for costs and invoices. Every call rejects with its refusal. */
export interface CostModule {
  isNew: boolean
  pages: Record<'book' | 'editor' | 'invoice', PageAddress>
  removeQuestion: string
  /** The tabs of its account book. */
  states: number[]
  keyOf(id: number): CostKey
  fetchCosts(params: CostListParams): Promise<CostPage>
  fetchCost(key: CostKey): Promise<CostDetail | null>
  fetchCategories(): Promise<CostCategory[]>
  save(params: SaveCostParams): Promise<SavedCost>
  setStatus(key: CostKey, Status: number): Promise<unknown>
  addInvoice(params: InvoiceParams): Promise<Invoice[]>
}

const { open, claiming, claimed, removed } = costStates

export const classicCosts: CostModule = {
  isNew: false,
  pages: {
    book: '/pages/bill/accountBook/index/index',
    editor: '/pages/bill/accountBook/editCost/editCost',
    invoice: '/pages/bill/invoiceIdentify/editInvoice',
  },
  removeQuestion: '确定移除该费用吗？费用被移除后可在账本列表【已移除】中恢复',
  states: [open, claiming, claimed, removed],
  keyOf: CostId => ({ CostId }),
  fetchCosts: async params => (await $request({ apiName: GetCustomerCostList, params })).Result,
  fetchCost: async params => (await $request({ apiName: GetCustomerCostDetail, params })).Result,
  async fetchCategories() {
    const { Result } = await $request({ apiName: GetCostTypeList })
    return (Result.List ?? []).map(({ CostTypeId, CostTypeName, SourceType }) => ({ Id: CostTypeId, Name: CostTypeName, SourceType }))
  },
  save: async params => (await $request({ apiName: SaveCost, params })).Result,
  setStatus: (key, Status) => $request({ apiName: UpdateCustomerCostStuatus, params: { ...key, Status } }),
  addInvoice: async params => (await $request({ apiName: AddCostInvoice, params })).Result?.invoices ?? [],
}

export const newCosts: CostModule = {
  isNew: true,
  pages: { book: '/pages/expenseControl/costList', editor: '/pages/expenseControl/editCost', invoice: '/pages/expenseControl/editInvoice' },
  removeQuestion: '确定移除该费用吗？',
  states: [open, claiming, claimed],
  keyOf: Id => ({ Id }),
  fetchCosts: async params => (await $request({ apiName: expense.GetExpenseCostList, params })).Data,
  fetchCost: async params => (await $request({ apiName: expense.GetExpenseCostDetail, params })).Data,
  fetchCategories: async () => (await $request({ apiName: expense.GetCostTypeList, params: { Type: 2 } })).Data?.List ?? [],
  save: async params => (await $request({ apiName: expense.SaveExpenseCostInfo, params })).Data,
  setStatus: (key, Status) => $request({ apiName: expense.UpdateExpenseCostStatus, params: { ...key, Status } }),
  addInvoice: async params => (await $request({ apiName: expense.AddCostInvoice, params })).Data?.Invoices ?? [],
}

const membersOwn = () => GetSettings().IsUserNewExpense ? newCosts : classicCosts
const askedFor = async () => (await learn(getCustomerIndexInfo), membersOwn())

/** Which module it is stands by the time that the service has been asked for anything. */
const notYetKnown: CostModule = {
  get isNew() { return membersOwn().isNew },
  get pages() { return membersOwn().pages },
  get removeQuestion() { return membersOwn().removeQuestion },
  get states() { return membersOwn().states },
  keyOf: id => membersOwn().keyOf(id),
  fetchCosts: async params => (await askedFor()).fetchCosts(params),
  fetchCost: async key => (await askedFor()).fetchCost(key),
  fetchCategories: async () => (await askedFor()).fetchCategories(),
  save: async params => (await askedFor()).save(params),
  setStatus: async (key, status) => (await askedFor()).setStatus(key, status),
  addInvoice: async params => (await askedFor()).addInvoice(params),
}

/** For the pages that serve both. */
export const membersCostModule = () => isKnown(getCustomerIndexInfo) ? membersOwn() : notYetKnown
