import { reactive } from 'vue'
import { emitEvent } from '@/kit/events'
import { navigateTo, type PageAddress, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import {
  type CollectionAccount,
  DeleteBillPersonalAccountInfo,
  GetBillPresonalAccountListPage,
  type PayAccount,
} from '@/common/endpoints/bills/accounts'
import { DeleteReceiptAccountInfo, GetPayerAccountList, GetReceiptAccountList } from '@/common/endpoints/expenseControl/accounts'
import { agrees, inform } from '@/common/feedback'
import { listedNow } from '@/common/pagedList'
import { $request } from '@/common/request'
import { deletion, submitMixin } from '@/mixins/common/pageRequests'
import { chosenPayAccount, chosenPayee, reportDeletedAccount } from './handOver'
import { asRows, keyPickerMixin } from './keyPicker'

type Account = CollectionAccount & PayAccount

const [ofUnits, personal] = [1, 2]
const classicForm = '/components/bill/saveCollectionInfo'

interface AccountListKind {
  key: 'CollectionInfoId' | 'Id'
  fetchPage(key: string, Index: number, Type?: number): Promise<{ rows: Account[], isLast: boolean }>
  subject: string
  searches(type?: number): boolean
  adds(type?: number): boolean
  showsSupplier?: boolean
  form: PageAddress
  deletion: typeof DeleteBillPersonalAccountInfo
  chosen: { give(account: Account): void }
}

const searchesOrAdds = { searches: (type?: number) => type === ofUnits, adds: (type?: number) => type !== ofUnits }

const lists = {
  classic: {
    key: 'CollectionInfoId',
    /** It has one page only; the search finds the others. */
    async fetchPage(AccountName, _, Type) {
      const params = { AccountName, Type, Page: { Index: 1, Size: 15 } }
      return { rows: (await $request({ apiName: GetBillPresonalAccountListPage, params })).Result?.List ?? [], isLast: true }
    },
    subject: '收款信息',
    searches: type => type === ofUnits || type === personal,
    adds: type => type === personal,
    showsSupplier: true,
    form: classicForm,
    deletion: DeleteBillPersonalAccountInfo,
    chosen: chosenPayee,
  },
  expenseControl: {
    key: 'CollectionInfoId',
    async fetchPage(collectionName, Index, Type) {
      const { Data } = await $request({ apiName: GetReceiptAccountList, params: { collectionName, Type, Page: { Index, Size: 10 } } })
      return asRows(Data, Index)
    },
    subject: '收款信息',
    ...searchesOrAdds,
    form: '/pages/expenseControl/components/saveCollectionInfo',
    deletion: DeleteReceiptAccountInfo,
    chosen: chosenPayee,
  },
  repayment: {
    key: 'Id',
    async fetchPage(EnterpriseName, Index, Type) {
      const { Data } = await $request({ apiName: GetPayerAccountList, params: { EnterpriseName, Type, Page: { Index, Size: 10 } } })
      return asRows(Data, Index)
    },
    subject: '还款信息',
    ...searchesOrAdds,
    form: classicForm,
    deletion: DeleteBillPersonalAccountInfo,
    chosen: chosenPayAccount,
  },
} satisfies Record<string, AccountListKind>

/** For when `findAccount` fails. */
export const askForAccountAgain = () => void inform('之前选择的账户没有加载出来，请重新选择')

/** A form keeps no account's number over a reload. Empty when neither the list nor a search for its holder has the id. */
export async function findAccount(name: keyof typeof lists, type: number, id = 0, holder = '') {
  const { key, fetchPage }: AccountListKind = lists[name]
  for (const search of id > 0 ? new Set([holder, '']) : []) {
    const [account] = await listedNow(index => fetchPage(search, index, type), [{ [key]: id }], key)
    if (account) return account
  }
  return {}
}

/** The accounts of the enterprise (`type` 1), or the member's own (2), which he also keeps here. */
export function AccountListPage(name: keyof typeof lists) {
  const kind: AccountListKind = lists[name]
  const type = Number(usePage().query.type) || undefined
  const { submit } = submitMixin()
  const picker = keyPickerMixin<Account>({
    key: kind.key,
    reloadsOnShow: true,
    async fetchPage(key, index) {
      const page = await kind.fetchPage(key, index, type)
      emitEvent('accountsListed', page.rows)
      return page
    },
    handOver: account => kind.chosen.give({ ...account }),
  })

  async function deleteCollection(CollectionInfoId = 0) {
    if (!await agrees('确认删除该收款信息？', '确定', '点错了')) return
    const send = () => $request({ apiName: kind.deletion, params: { CollectionInfoId } })
    if (!await submit(() => deletion(send(), () => reportDeletedAccount(CollectionInfoId)))) return
    await picker.reloadWithout(account => isSameId(account.CollectionInfoId, CollectionInfoId))
  }

  return reactive({
    ...picker,
    subject: kind.subject,
    showsSupplier: kind.showsSupplier,
    canSearch: kind.searches(type),
    canAdd: kind.adds(type),
    canEdit: type === personal,
    toEdit: (id = 0) => navigateTo(kind.form, { id, type }),
    deleteCollection,
  })
}
