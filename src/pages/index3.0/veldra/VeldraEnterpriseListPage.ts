import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { onLoad, scrollPageTo } from '@/kit/page'
import { getVeldraRewardEnterpriseByMonthApi } from '@/common/endpoints/enterprise/rewards'
import { $request } from '@/common/request'
import { pageListMixin } from '@/mixins/lists/pageList'
import { rewardMonth } from './rewardMonth'

const pageSize = 10

/** The enterprises that an owner or a salesman has opened in a month. */
export function VeldraEnterpriseListPage() {
  const { picked } = toRefs(asLeft({ picked: '' }))
  const { date, period } = rewardMonth(picked, loadMonth)

  const { list, reload, ...more } = pageListMixin('saleEnterpriseId', async (pageIndex) => {
    const { data } = await $request({ apiName: getVeldraRewardEnterpriseByMonthApi, params: { ...period(), pageIndex, pageSize } })
    const total = data?.total ?? 0
    return { rows: data?.results ?? [], total, isLast: pageIndex * pageSize >= total }
  })
  onLoad(reload)

  function loadMonth() {
    list.clear()
    return reload()
  }

  function pickMonth(month: string) {
    picked.value = month
    scrollPageTo(0)
    return loadMonth()
  }

  return reactive({ ...more, list, date, totalCount: computed(() => list.pageIndex ? list.answer!.total : '--'), pickMonth })
}
