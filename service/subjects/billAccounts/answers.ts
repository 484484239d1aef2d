/*
 * Answers the forms for payees, paying accounts, banks and regions. Bills and expense control have
 * endpoints of their own with different names and envelopes, so each pair is mapped onto the same
 * `search`, `save` and `remove`. These work on the list that `ownAccountsOf` returns and change it
 * in place, which is how a saved account shows up in later searches.
 */
import {
  type AccountDetail,
  type AccountSearch,
  DeleteBillPersonalAccountInfo,
  GetBillPersonalAccountDetail,
  GetBillPresonalAccountListPage,
  GetSupplierList,
  SaveBillPersonalAccountInfo,
  type SavedAccount,
} from '../../../src/common/endpoints/bills/accounts'
import { GetCityList, GetProvinceList } from '../../../src/common/endpoints/cities/regions'
import {
  DeleteReceiptAccountInfo,
  GetPayerAccountList,
  GetReceiptAccountInfo,
  GetReceiptAccountList,
  ListBankType,
  PageBankInfo,
  SaveReceiptAccountInfo,
} from '../../../src/common/endpoints/expenseControl/accounts'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import type { World } from '../../machinery/world'
import { areaWithIds, provinces } from '../cities/provinces'
import type { Member } from '../members/members'
import { accountIds, accountWithId, ofUnit, ownAccountsOf, payAccountsOf, personal, unitAccounts } from './accounts'
import { banks, branchesOf, suppliers } from './banks'

interface Call { world: World, member: Member }

const unknownAccount = refuse('收款信息不存在')

/**
 * `PageCount` is rounded up: 21 rows at size 10 make 3 pages, and no rows make 0.
 */
const counted = <Row>(rows: Row[], { Index, Size }: AccountSearch['Page']) =>
  ({ List: pageOf(rows, Index, Size), PageInfo: { PageIndex: Index, PageSize: Size, PageCount: Math.ceil(rows.length / Size) } })

/**
 * Any type other than `ofUnit` searches the member's own accounts. An empty name finds them all.
 */
function search(name: string, { Type, Page }: AccountSearch, { world, member }: Call) {
  const accounts = Type === ofUnit ? unitAccounts : ownAccountsOf(world, member)
  return counted(accounts.filter(({ CollectionName }) => CollectionName!.includes(name)), Page)
}

/**
 * Adds an account when it comes without an id, else replaces the one with that id. `more` holds
 * what the two forms send differently, above all `BankAccount`. All checks come before the first
 * change, so a refused account leaves the list as it was.
 */
function save(saved: SavedAccount, more: Partial<AccountDetail>, { world, member }: Call) {
  const { CollectionInfoId: id, CollectionName, BranchBankName } = saved
  const accounts = ownAccountsOf(world, member)
  const index = accounts.findIndex(({ CollectionInfoId }) => CollectionInfoId === id)
  const area = areaWithIds(saved.ProvinceId, saved.CityId)
  // Without an id a missing index is expected, as the account is new.
  if (id && index < 0) return unknownAccount
  if (!area) return refuse('开户行地区有误')
  if (!CollectionName.trim()) return refuse('收款户名不能为空')
  // 8 to 30 digits with nothing in between; a missing number fails as well.
  if (!/^\d{8,30}$/.test(more.BankAccount ?? '')) return refuse('银行账号格式不正确')
  // An account may keep its own number when it is edited. Only the member's own accounts are
  // compared.
  if (accounts.some(one => one.BankAccount === more.BankAccount && one.CollectionInfoId !== id)) return refuse('该银行账号已存在')
  // The counter moves on only after every check has passed, so a refusal uses up no id.
  const CollectionInfoId = id || ++accountIds(world).last
  const account = { ...area, ...more, CollectionInfoId, CollectionName, BranchBankName, CollectionType: personal }
  // An edited account keeps its place, while a new one goes to the front, as the list is newest
  // first.
  if (id) accounts[index] = account
  else accounts.unshift(account)
  return ok()
}

/**
 * Looks among the member's own accounts alone, so the id of a company's account is refused as
 * unknown.
 */
function remove({ CollectionInfoId: id }: { CollectionInfoId: number }, { world, member }: Call) {
  const accounts = ownAccountsOf(world, member)
  const index = accounts.findIndex(({ CollectionInfoId }) => CollectionInfoId === id)
  if (index < 0) return unknownAccount
  accounts.splice(index, 1)
  return ok()
}

answer(GetBillPresonalAccountListPage, (params, call) => okFields({ Result: search(params.AccountName, params, call) }))
answer(GetReceiptAccountList, (params, call) => ok(search(params.collectionName, params, call)))
answer(DeleteBillPersonalAccountInfo, remove)
answer(DeleteReceiptAccountInfo, remove)

// Unlike `remove`, this finds the companies' accounts too.
answer(GetBillPersonalAccountDetail, ({ Id }, { world, member }) => {
  const Detail = accountWithId(world, member, Id)
  return Detail ? okFields({ Result: { Detail } }) : unknownAccount
})
answer(GetReceiptAccountInfo, ({ Id }, { world, member }) => {
  const Detail = accountWithId(world, member, Id)
  return Detail ? ok({ Detail }) : unknownAccount
})

// This form sends the account's number as `BranchBankNo`.
answer(SaveReceiptAccountInfo, (params, call) => save(params, { BankAccount: params.BranchBankNo }, call))
answer(SaveBillPersonalAccountInfo, (params, call) => {
  const { BankAccount, BranchBankCode, DepositBankId } = params
  const bank = banks.find(({ bankId }) => bankId === DepositBankId)
  // Optional: a payee who is no supplier adds no fields, whereas an unknown bank is refused.
  const supplier = suppliers.find(({ SupplierId }) => SupplierId === params.SupplierId)
  if (!bank) return refuse('开户银行有误')
  return save(params, { ...supplier, BankAccount, BranchBankCode, DepositBankId, DepositBankName: bank.bankName }, call)
})

answer(GetPayerAccountList, ({ EnterpriseName, Type, Page }, { world, member }) => {
  // Own accounts get the field names of paying accounts, so that one filter and one answer serve
  // both types.
  const own = ownAccountsOf(world, member).map(one => ({ ...one, Id: one.CollectionInfoId, EnterpriseName: one.CollectionName }))
  const accounts = Type === personal ? own : payAccountsOf(member.enterprise)
  return ok(counted(accounts.filter(account => account.EnterpriseName!.includes(EnterpriseName)), Page))
})

answer(GetSupplierList, ({ SearchSupplier, Page }) =>
  okFields({ Result: counted(suppliers.filter(({ SupplierName }) => SupplierName!.includes(SearchSupplier)), Page) }))

// A bank is offered only if it has a branch in the city.
answer(ListBankType, ({ bankName, cityName }) =>
  ok(banks.filter(bank => bank.bankName.includes(bankName) && branchesOf(bank, cityName).length)))

answer(PageBankInfo, ({ bankName, cityName, bankBranchName, currentIndex, pageSize }) => {
  // The bank's name has to match in full here, while a part of it is enough in the list of banks.
  const found = banks
    .flatMap(bank => bank.bankName === bankName ? branchesOf(bank, cityName) : [])
    .filter(branch => branch.bankBranchName.includes(bankBranchName))
  // `total` counts all the branches found, not just those on the page.
  return ok({ list: pageOf(found, currentIndex, pageSize), pageNum: currentIndex, total: found.length })
})

// The cities are left out; they are asked for by province.
answer(GetProvinceList, () => okFields({ List: provinces.map(({ Id, Name }) => ({ Id, Name })) }))
// An unknown province has an empty list of cities and is not refused.
answer(GetCityList, ({ Pid }) => okFields({ List: provinces.find(({ Id }) => Id === Pid)?.cities ?? [] }))
