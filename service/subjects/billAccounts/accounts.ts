/*
 * Holds the bank accounts that bills and loans are paid to: the companies' accounts, shared by
 * all, and each member's own, which can be changed. Both are built from `atBank`, so that bank,
 * branch and area agree. The remaining functions find an account by id or put it into the shape
 * that a form expects.
 */
import type { AccountDetail, CollectionAccount, OfferedAccount, PayAccount, PayingUnit } from '../../../src/common/endpoints/bills/accounts'
import { type World, worldPart } from '../../machinery/world'
import { areaWithIds } from '../cities/provinces'
import type { Enterprise } from '../members/enterprises'
import { type Member, memberPart } from '../members/members'
import { banks, branchesOf, suppliers } from './banks'

export const ofUnit = 1
export const personal = 2

/**
 * The position picks the bank and also the branch within it. Only the bank wraps round, so every
 * bank used needs more branches in the city than the position: position 3 takes the fourth.
 */
function atBank(position: number) {
  const bank = banks[position % banks.length]!
  const area = areaWithIds(2, 201)!
  const { bankBranchName: BranchBankName, interbankNo: BranchBankCode } = branchesOf(bank, area.CityName)[position]!
  return { ...area, DepositBankId: bank.bankId, DepositBankName: bank.bankName, BranchBankName, BranchBankCode }
}

/** Of the companies that an enterprise pays; its finance staff keeps them. */
export const unitAccounts: AccountDetail[] = suppliers.map((supplier, index) => ({
  ...atBank(index),
  ...supplier,
  CollectionInfoId: 9001 + index,
  CollectionName: supplier.SupplierName,
  CollectionType: ofUnit,
  BankAccount: `121900000000${9001 + index}`,
}))

/**
 * The id of the member's own account that a form starts with.
 */
const preselected = 1
/**
 * 1 and 2 belong to the accounts that every member starts with, so the first one added in a world
 * gets 3.
 */
export const accountIds = worldPart(() => ({ last: 2 }))

/** Newest first. */
export const ownAccountsOf = memberPart((_, { person }): AccountDetail[] => [
  { ...atBank(0), CollectionInfoId: preselected, CollectionName: person.name, BankAccount: `6214830000000${person.phone.slice(-3)}` },
  { ...atBank(1), ...suppliers[0], CollectionInfoId: 2, CollectionName: '王海', BankAccount: '6222020000005566' },
].map(account => ({ ...account, CollectionType: personal })))

/**
 * Ids from a form may be text, hence `Number`. A missing id becomes NaN, which equals nothing.
 */
export const accountWithId = (world: World, member: Member, id?: number | string) =>
  [...ownAccountsOf(world, member), ...unitAccounts].find(({ CollectionInfoId }) => CollectionInfoId === Number(id))

/** Where a bill of the past has gone. The account may have been deleted since. */
export function payeeOf(world: World, member: Member, bill: string): CollectionAccount {
  const account = ownAccountsOf(world, member)[0]!
  const isDeleted = world.has('claim: its payee is deleted', member.MemberId, bill)
  // The deleted one gets an id and a number of its own, so that it is not found among the member's
  // accounts.
  return isDeleted ? { ...account, CollectionInfoId: 999, BankAccount: '6217000000009999' } : account
}

/**
 * `BankName` carries the name of the branch, not that of the bank.
 */
export const asOffered = (account: Partial<AccountDetail>): OfferedAccount => ({
  CollectionInfoId: account.CollectionInfoId,
  Name: account.CollectionName,
  BankNo: account.BankAccount,
  BankName: account.BranchBankName,
  Province: account.ProvinceName,
  City: account.CityName,
})

/**
 * Once the preselected account is deleted, none is marked as selected.
 */
export const offeredAccounts = (world: World, member: Member): OfferedAccount[] =>
  ownAccountsOf(world, member).map(account => ({ ...asOffered(account), IsSelected: account.CollectionInfoId === preselected }))

/**
 * Two units for each enterprise, with the ids 71 and 72.
 */
export const payingUnitsOf = ({ index: { EnterpriseId, EnterpriseName } }: Enterprise) => ['', '北京分公司'].map((branch, index) => ({
  Id: 71 + index,
  CETNCompanyName: EnterpriseName + branch,
  CETNComapnyTaxNum: `91310000MA${EnterpriseId}000${index}`,
  CETNEnterpriseId: EnterpriseId,
} satisfies PayingUnit))

/** Each paying unit has one into which loans are paid back. */
export const payAccountsOf = (enterprise: Enterprise): PayAccount[] => payingUnitsOf(enterprise).map(({ CETNCompanyName }, index) => {
  // Starts at position 2, so the units' accounts are at positions 2 and 3, apart from the two that
  // members start with.
  const { DepositBankName, BranchBankName } = atBank(index + 2)
  const BankAccount = `31050000000${enterprise.index.EnterpriseId}${index}`
  return { Id: 81 + index, EnterpriseName: CETNCompanyName, CollectionType: ofUnit, DepositBankName, BranchBankName, BankAccount }
})
