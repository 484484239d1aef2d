import { reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { onLoad, onReachBottom } from '@/kit/page'
import type { LedgerParams } from '@/common/endpoints/points/points'
import { pagedList } from '@/common/pagedList'
import { $request, type Endpoint, type NewReply } from '@/common/request'

const tabs = [{ text: '全部', type: 1 }, { text: '待生效', type: 2 }, { text: '已使用', type: 3 }]

/** Points or yuan that came or went. */
interface LedgerRow {
  id: number
  productType?: number
  text?: string
  time?: string
  amount: number
}

/** The history of the member's points or rewards, by tab and page. */
export function ledgerMixin<Entry>(
  apiName: Endpoint<LedgerParams, NewReply<{ list?: Entry[] | null, pages?: number } | null>>,
  asRow: (entry: Entry) => LedgerRow,
) {
  const { activeTab } = toRefs(asLeft({ activeTab: 1 }))
  const list = pagedList('id', async (currentIndex) => {
    const { data } = await $request({ apiName, params: { currentIndex, pageSize: 10, type: activeTab.value } })
    return { rows: data?.list?.map(asRow) ?? [], isLast: currentIndex >= (data?.pages ?? 0) }
  })

  /** A failed page shows no toast: the list says why. */
  const next = () => list.next().catch(() => {})
  onLoad(next)
  onReachBottom(next)

  async function changeTab(type: number) {
    if (type === activeTab.value) return
    activeTab.value = type
    list.clear()
    await next()
  }

  return reactive({ tabs, activeTab, list, next, changeTab })
}
export type Ledger = ReturnType<typeof ledgerMixin>
