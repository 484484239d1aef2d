import { reactive } from 'vue'
import { navigateTo, onLoad } from '@/kit/page'
import { toldTime } from '@/common/calendar/date'
import { getCashbackMemberInfoApi, pageCashbackRecordApi } from '@/common/endpoints/payment/cashback'
import { pageBonuspointsDetailApi } from '@/common/endpoints/points/points'
import { productIcons } from '@/common/productIcons'
import { productTypeConfig } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { $api } from '@/common/request'
import { knownMixin } from '@/mixins/common/known'
import { pointsRideMixin } from '@/mixins/points/pointsRide'
import { ledgerMixin } from '@/mixins/points/ledger'

/** The member's points, and where they came from and went. */
export function PointsDetailPage() {
  const points = pointsRideMixin()
  onLoad(points.getIntegralSummary)
  const ledger = ledgerMixin(pageBonuspointsDetailApi, ({ id, productType, descriptions, timeTypeDesc, expireTime, points }) =>
    ({ id, productType, text: descriptions, time: toldTime(expireTime) && `${timeTypeDesc ?? ''}：${expireTime}`, amount: points }))

  async function toUseCar() {
    if (await points.checkPointsForRide()) navigateTo('/pages/product3.0/car/index/index', { isPoint: 1 })
  }

  return reactive({ ...points, toUseCar, ledger })
}

const { hotel, flight, train, car, takeout } = productTypeConfig
const navItems = ([
  { type: hotel, text: '订酒店', address: `/pages/product3.0/hotel/index/index?productType=${hotel}` },
  { type: flight, text: '订机票', address: `/pages/product3.0/integratedTraffic/index?productType=${flight}` },
  { type: train, text: '订火车票', address: `/pages/product3.0/integratedTraffic/index?productType=${train}` },
  { type: car, text: '去用车', address: '/pages/product3.0/car/index/index' },
  { type: takeout, text: '订外卖', address: '/pages/product3.0/takeout/index' },
] as const).map(item => ({ ...item, icon: productIcons[item.type]! }))

const formatCurrency = (amount?: number) => (amount ?? 0).toLocaleString('en-US', { maximumFractionDigits: 2 })

/** The member's rewards for staying below the travel standard. */
export function CashbackDetailPage() {
  const totals = knownMixin(async () => {
    const { data } = succeeded(await $api({ apiName: getCashbackMemberInfoApi }))
    return {
      balance: formatCurrency(data?.cashbackBalance),
      saved: formatCurrency(data?.totalSavedAmount),
      earned: formatCurrency(data?.totalCashbackAmount),
    }
  })
  onLoad(totals.load)
  const ledger = ledgerMixin(pageCashbackRecordApi, ({ id, productType, productInfo, validTime, amount }) =>
    ({ id, productType, text: productInfo, time: toldTime(validTime) && `生效时间：${validTime}`, amount }))

  const handleNavClick = (product: number) => navigateTo(navItems.find(({ type }) => type === product)!.address)

  return reactive({ totals, ledger, navItems, handleNavClick })
}
