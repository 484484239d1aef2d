import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { GetSupplierList, type Supplier } from '@/common/endpoints/bills/accounts'
import { type Bank, type BankBranch, ListBankType, PageBankInfo } from '@/common/endpoints/expenseControl/accounts'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { $request } from '@/common/request'
import { emitChoice } from '@/mixins/common/entries'
import { asRows, keyPickerMixin } from './keyPicker'

declare module '@/kit/events' {
  interface PageEvents {
    checkBank: Bank
    checkBankBranch: BankBranch
  }
}

declare module '@/common/globalData' {
  interface GlobalData {
    /** For the payee account's form. */
    supplierListInfo?: Supplier
  }
}

const pageSize = 15

export const SupplierListPage = () => reactive(keyPickerMixin<Supplier>({
  reloadsOnShow: true,
  async fetchPage(SearchSupplier, Index) {
    const { Result } = await $request({ apiName: GetSupplierList, params: { SearchSupplier, Page: { Index, Size: pageSize } } })
    return asRows(Result, Index)
  },
  handOver: supplier => (globalData.supplierListInfo = supplier),
}))

/** The empty list of a page that was opened without what it needs. */
function lacking(text: string) {
  Toast(text)
  return { rows: [], isLast: true }
}

export function BankListPage() {
  const { provinceName, cityName } = usePage().query
  return reactive(keyPickerMixin<Bank>({
    async fetchPage(bankName) {
      if (!provinceName || !cityName) return lacking('请选择省市!')
      const { data } = await $request({ apiName: ListBankType, params: { bankName, provinceName, cityName } })
      return { rows: data ?? [], isLast: true }
    },
    handOver: bank => emitChoice('checkBank', bank),
  }))
}

export function BankBranchListPage() {
  const { provinceName, cityName, bankName } = usePage().query
  return reactive(keyPickerMixin<BankBranch>({
    async fetchPage(bankBranchName, currentIndex) {
      if (!provinceName || !cityName || !bankName) return lacking('请选择省市及开户银行!')
      const params = { bankBranchName, pageSize, currentIndex, provinceName, cityName, bankName }
      const { data } = await $request({ apiName: PageBankInfo, params })
      const rows = data?.list ?? []
      // This holds whether `total` counts pages or branches.
      return { rows, isLast: rows.length < pageSize || currentIndex >= data!.total }
    },
    handOver: branch => emitChoice('checkBankBranch', branch),
  }))
}
