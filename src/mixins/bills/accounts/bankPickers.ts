import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { GetSupplierList, type Supplier } from '@/common/endpoints/bills/accounts'
import { type Bank, type BankBranch, ListBankType, PageBankInfo } from '@/common/endpoints/expenseControl/accounts'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { takeAskedRow } from '@/mixins/pickers/picker'
import { asRows, keyPickerMixin } from './keyPicker'

const pageSize = 15

export const SupplierListPage = () => reactive(keyPickerMixin<Supplier>({
  key: 'SupplierId',
  reloadsOnShow: true,
  async fetchPage(SearchSupplier, Index) {
    const { Result } = await $request({ apiName: GetSupplierList, params: { SearchSupplier, Page: { Index, Size: pageSize } } })
    return asRows(Result, Index)
  },
  handOver: takeAskedRow<Supplier>().answer,
}))

/** The empty list of a page that was opened without what it needs. */
function lacking(text: string) {
  Toast(text)
  return { rows: [], isLast: true }
}

export function BankListPage() {
  const { provinceName, cityName } = usePage().query
  return reactive(keyPickerMixin<Bank>({
    key: 'bankId',
    async fetchPage(bankName) {
      if (!provinceName || !cityName) return lacking('请选择省市!')
      const { data } = await $request({ apiName: ListBankType, params: { bankName, provinceName, cityName } })
      return { rows: data ?? [], isLast: true }
    },
    handOver: takeAskedRow<Bank>().answer,
  }))
}

export function BankBranchListPage() {
  const { provinceName, cityName, bankName } = usePage().query
  return reactive(keyPickerMixin<BankBranch>({
    key: 'interbankNo',
    async fetchPage(bankBranchName, currentIndex) {
      if (!provinceName || !cityName || !bankName) return lacking('请选择省市及开户银行!')
      const params = { bankBranchName, pageSize, currentIndex, provinceName, cityName, bankName }
      const { data } = await $request({ apiName: PageBankInfo, params })
      const rows = data?.list ?? []
      // This holds whether `total` counts pages or branches.
      return { rows, isLast: rows.length < pageSize || currentIndex >= data!.total }
    },
    handOver: takeAskedRow<BankBranch>().answer,
  }))
}
