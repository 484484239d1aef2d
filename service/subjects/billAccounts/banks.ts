import type { Supplier } from '../../../src/common/endpoints/bills/accounts'
import type { Bank, BankBranch } from '../../../src/common/endpoints/expenseControl/accounts'
import { provinces } from '../cities/provinces'

export const banks: Bank[] = ['招商银行', '中国工商银行', '中国建设银行', '中国农业银行', '中国银行', '交通银行']
  .map((bankName, index) => ({ bankId: 301 + index, bankName }))

const streets = ['人民路', '解放路', '中山路', '建设路', '和平路', '新华路', '文化路', '滨江', '高新区', '开发区']
const branchNames = [...streets, ...streets.map(street => `${street}第二`)]

/** Every bank has the same branches in every city. */
export function branchesOf({ bankId, bankName }: Bank, cityName: string): BankBranch[] {
  const city = provinces.flatMap(({ cities }) => cities).find(({ Name }) => Name === cityName)
  if (!city) return []
  return branchNames.map((name, index) => ({
    bankBranchName: `${bankName}${cityName.replace(/市$/, '')}${name}支行`,
    interbankNo: `${bankId}${city.Id}${String(index + 1).padStart(6, '0')}`,
  }))
}

export const suppliers: Supplier[] = ['远帆', '青禾', '临川', '朗月']
  .flatMap(name => ['会展', '印务', '物流', '办公用品', '咨询'].map(trade => `${name}${trade}有限公司`))
  .map((SupplierName, index) => ({ SupplierId: 601 + index, SupplierName }))
