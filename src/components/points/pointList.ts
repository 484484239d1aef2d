import { reactive, toRefs } from 'vue'
import { pageBonuspointsByProductLineApi, type PointRecord } from '@/common/endpoints/points/points'
import { pagedList } from '@/common/pagedList'
import { productTypeConfig } from '@/common/products'
import { $api, GetResultState } from '@/common/request'

const pointTypes = [
  { name: '酒店', productLine: productTypeConfig.hotel },
  { name: '机票', productLine: productTypeConfig.flight },
  { name: '火车票', productLine: productTypeConfig.train },
  { name: '用车', productLine: productTypeConfig.car },
  { name: '外卖', productLine: productTypeConfig.takeout },
  { name: '京东商城', productLine: productTypeConfig.mall },
]

/** Where the member's points come from and go, one product line at a time. */
export function pointList() {
  const state = reactive({ isshow: false, checkIndex: 0 })

  const list = pagedList<PointRecord>(record => record, async (currentIndex) => {
    const { productLine } = pointTypes[state.checkIndex]!
    const reply = await $api({ apiName: pageBonuspointsByProductLineApi, params: { currentIndex, pageSize: 10, productLine } })
    if (!GetResultState(reply)) throw reply
    return { rows: reply.data.list ?? [], isLast: currentIndex >= (reply.data.pages ?? 0) }
  })

  /** A failed page shows no toast: the list offers a retry. */
  const quietly = (loading: Promise<void>) => loading.catch(() => {})

  async function open() {
    state.isshow = true
    if (!list.rows.length) await quietly(list.reload())
  }

  async function selectTab(index: number) {
    if (index === state.checkIndex) return
    state.checkIndex = index
    list.clear()
    await quietly(list.reload())
  }

  async function nextPage() {
    if (state.isshow) await quietly(list.next())
  }

  return reactive({ ...toRefs(state), pointTypes, list, open, selectTab, nextPage })
}
