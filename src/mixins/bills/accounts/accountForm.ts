import { computed, reactive, watch } from 'vue'
import { navigateBack, usePage } from '@/kit/page'
import {
  type AccountDetail,
  GetBillPersonalAccountDetail,
  SaveBillPersonalAccountInfo,
  type SavedAccount,
  type Supplier,
} from '@/common/endpoints/bills/accounts'
import { type Bank, type BankBranch, GetReceiptAccountInfo, SaveReceiptAccountInfo } from '@/common/endpoints/expenseControl/accounts'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import type { RollerEntry } from '@/componentsV3/common/nv-roller/linkedColumns'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { pickerPage } from '@/mixins/pickers/picker'
import { areaName } from '../fields/areas'

type Account = Partial<AccountDetail>

interface AccountFormKind {
  /** Bank, branch and supplier are chosen from lists; otherwise the branch is typed. */
  choosesBank: boolean
  read(Id: number, Type: number): Promise<Account | undefined>
  /** What has to be there, in the order in which it is asked for. */
  required: [field: keyof Account, text: string][]
  save(saved: SavedAccount, account: Account): Promise<unknown>
}

const forms = {
  classic: {
    choosesBank: true,
    read: async Id => (await $request({ apiName: GetBillPersonalAccountDetail, params: { Id } })).Result?.Detail,
    required: [
      ['CollectionName', '请输入收款户名'],
      ['BankAccount', '请输入收款账户'],
      ['ProvinceName', '请选择省份/城市'],
      ['DepositBankId', '请选择开户银行'],
      ['BranchBankCode', '请选择开户支行'],
    ],
    save: (saved, { BankAccount = '', BranchBankCode = '', DepositBankId = 0, SupplierId }) => $request({
      apiName: SaveBillPersonalAccountInfo,
      params: { ...saved, BankAccount, BranchBankCode, DepositBankId, SupplierId: SupplierId || '' },
    }),
  },
  expenseControl: {
    choosesBank: false,
    read: async (Id, Type) => (await $request({ apiName: GetReceiptAccountInfo, params: { Id, Type } })).Data?.Detail,
    required: [
      ['CollectionName', '请输入收款户名'],
      ['BankAccount', '请输入银行账户'],
      ['ProvinceName', '请选择省份/城市'],
      ['BranchBankName', '请输入开户行名称'],
    ],
    save: (saved, { BankAccount = '' }) => $request({ apiName: SaveReceiptAccountInfo, params: { ...saved, BranchBankNo: BankAccount } }),
  },
} satisfies Record<string, AccountFormKind>

const noBranch = { BranchBankName: '', BranchBankCode: '' }
const personal = 2
const keptFields: (keyof Account)[] = [
  'CollectionName', 'ProvinceId', 'ProvinceName', 'CityId', 'CityName',
  'DepositBankId', 'DepositBankName', 'BranchBankName', 'BranchBankCode', 'SupplierId', 'SupplierName',
]

/** Adds one of the member's payee accounts, or changes the one with the query's `id`. */
export function AccountFormPage(name: keyof typeof forms) {
  const kind: AccountFormKind = forms[name]
  const { query } = usePage()
  const id = Number(query.id) || 0
  const { submit } = id ? submitMixin() : creationMixin({ kind: 'payee', thing: '收款信息' })
  const account = reactive<Account>({})
  const entries = useEntries()
  entries.keep(account, ...keptFields)
  let savedNumber: string | undefined
  // The number is never stored; one that was changed must not give way to the old one unnoticed.
  entries.keepAs('hasNewNumber', () => account.BankAccount !== savedNumber, isNew => isNew && change({ BankAccount: '' }))
  const opening = openingMixin(async () => {
    Object.assign(account, id ? await kind.read(id, Number(query.type) || 1) : {})
    savedNumber = account.BankAccount?.replace(/\D/g, '')
    await entries.resume()
    return account
  })

  function change(fields: Account) {
    Object.assign(account, fields)
  }
  watch(() => account.BankAccount, text => change({ BankAccount: text?.replace(/\D/g, '') }))
  const openBanks = pickerPage<Bank>('/components/bill/bankList', 'bank', ({ bankId, bankName }) =>
    change({ DepositBankId: bankId, DepositBankName: bankName, ...noBranch }))
  const openBranches = pickerPage<BankBranch>('/components/bill/bankBranchList', 'branch', ({ bankBranchName, interbankNo }) =>
    change({ BranchBankName: bankBranchName, BranchBankCode: interbankNo }))
  const openSuppliers = pickerPage<Supplier>('/components/bill/supplierList', 'supplier', change)

  function chooseArea([province, city]: RollerEntry[]) {
    if (!province || !city) return
    change({ ProvinceId: province.value, ProvinceName: province.text, CityId: city.value, CityName: city.text })
    if (kind.choosesBank) change({ DepositBankId: 0, DepositBankName: '', ...noBranch })
  }

  const place = () => ({ provinceName: account.ProvinceName, cityName: account.CityName })
  const toBanks = () => account.ProvinceId ? openBanks(undefined, place()) : Toast('请选择省市!')
  const toBranches = () => account.DepositBankName
    ? openBranches(undefined, { ...place(), bankName: account.DepositBankName })
    : Toast('请选择开户银行!')

  async function save() {
    const missing = kind.required.find(([field]) => !account[field])
    if (missing) return Toast(missing[1])
    const { CollectionName = '', ProvinceId = 0, CityId = 0, BranchBankName = '' } = account
    const saved = { CollectionInfoId: id, CollectionName, ProvinceId, CityId, BranchBankName, Type: personal }
    if (await submit(() => kind.save(saved, account))) navigateBack()
  }

  return reactive({
    ...opening,
    account,
    choosesBank: kind.choosesBank,
    areaStr: computed(() => areaName(account.ProvinceName, account.CityName)),
    chooseArea,
    toBanks,
    toBranches,
    toSuppliers: () => openSuppliers(),
    save,
  })
}
