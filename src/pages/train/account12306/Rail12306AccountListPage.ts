import { reactive } from 'vue'
import { navigateTo, scrollPageTo, usePage } from '@/kit/page'
import { type AccountsPage, Get12306AccountList, type RailAccount } from '@/common/endpoints/train/account12306'
import { $request } from '@/common/request'
import { pickerMixin } from '@/mixins/pickers/picker'
import { chosenRailAccount, railLoginPage } from '@/mixins/train/rail/handOver'

export function Rail12306AccountListPage() {
  const page = usePage()
  let getTimes = 0
  let pageInfo: AccountsPage = { Index: 1, Size: 10 }

  async function fetchPage(Name: string, Index: number) {
    if (Index === 1) scrollPageTo(0, 0, page)
    const params = { Name, Page: { ...pageInfo, Index }, GetTimes: ++getTimes }
    const { AccountList, PageInfo } = await $request({ apiName: Get12306AccountList, params })
    if (PageInfo?.Size) pageInfo = PageInfo
    return { rows: AccountList ?? [], isLast: Index >= (PageInfo?.Amount ?? 0) }
  }

  /** Leads on to the sign-in, not back as other pickers do. */
  function choose(account: RailAccount) {
    chosenRailAccount.put(account)
    navigateTo(railLoginPage, { frompage: 'accountlist' })
  }
  const addAccount = () => choose({ AccountName: '', AccountNo: '', Password: '', IdentityType: '', IdentityNo: '' })

  return reactive({ ...pickerMixin<RailAccount>({ key: 'AccountNo', fetchPage, handOver: chosenRailAccount.put }), choose, addAccount })
}
