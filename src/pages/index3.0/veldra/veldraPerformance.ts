import { computed, reactive, toRefs, watch } from 'vue'
import { asLeft } from '@/kit/draft'
import { onReachBottom, scrollPageTo } from '@/kit/page'
import {
  getVeldraRewardTotalApi,
  getVeldraRewardTotalByMonthApi,
  pageVeldraRewardRecordByMonthApi,
  type VeldraRewardRecord,
} from '@/common/endpoints/enterprise/rewards'
import { pagedList } from '@/common/pagedList'
import { $request } from '@/common/request'
import { useHomeStore } from '@/common/store/home'
import { useTempVeldraStore } from '@/common/store/tempVeldra'
import { rewardMonth } from './rewardMonth'

/** What an owner or a salesman has earned. */
export function veldraPerformance() {
  const home = useHomeStore()
  const store = useTempVeldraStore()
  const { picked } = toRefs(asLeft({ picked: '' }, 'rewardMonth'))
  const { date, period } = rewardMonth(picked, loadMonth)

  const records = pagedList<VeldraRewardRecord>(record => record, async (pageIndex) => {
    const { data } = await $request({ apiName: pageVeldraRewardRecordByMonthApi, params: { ...period(), pageIndex, pageSize: 10 } })
    return { rows: data?.results ?? [], isLast: pageIndex >= (data?.pages ?? 0) }
  })

  async function getTotal() {
    const { data } = await $request({ apiName: getVeldraRewardTotalApi })
    home.setHome({ rewardTotal: data ?? {} })
  }

  async function getMonthTotal() {
    const month = date.value
    const { data } = await $request({ apiName: getVeldraRewardTotalByMonthApi, params: period() })
    home.setHome({ monthRewards: { ...home.monthRewards, [month]: data ?? {} } })
  }

  // A failure shows no toast: the list's footer offers a retry.
  function loadMonth() {
    records.clear()
    return Promise.allSettled([getMonthTotal(), records.next()])
  }

  function load() {
    store.setVeldraProperty({ key: 'isEnterpriseChange', value: false })
    return Promise.allSettled([getTotal(), loadMonth()])
  }

  const loadMore = () =>
    Promise.allSettled([home.rewardTotal ?? getTotal(), home.monthRewards[date.value] ?? getMonthTotal(), records.next()])

  function pickMonth(month: string) {
    picked.value = month
    scrollPageTo(0)
    return loadMonth()
  }

  void load()
  watch(() => store.isEnterpriseChange, isChanged => isChanged && load())
  onReachBottom(loadMore)

  return reactive({
    date,
    records,
    total: computed(() => home.rewardTotal),
    monthTotal: computed(() => home.monthRewards[date.value]),
    loadMore,
    pickMonth,
  })
}
