import { computed } from 'vue'
import { navigateTo } from '@/kit/page'
import { whenKnown } from '@/common/members/answers'
import { initBookMethod } from '@/common/members/bookingPermission'
import { inChannel } from '@/common/channels'
import { deployment } from '@/common/deployment'
import { inform } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { isPlatformDistribution } from '@/common/members/login'
import { productTypeConfig } from '@/common/products'
import { GetSettings, shownSettings } from '@/common/settings'
import { beginTrip } from '@/common/trip'
import { openDailog } from './dailog'
import { checkFeePower, unlessRefused } from './entries'

const { hotel, flight, train, car, takeout } = productTypeConfig

const lines = [
  { type: hotel, name: '酒店' },
  { type: flight, name: '机票' },
  { type: train, name: '火车票' },
  { type: car, name: '用车' },
  { type: takeout, name: '餐饮' },
]

/** The products that a home offers, and the booking against a travel application. */
export function homeLines() {
  return {
    lines: computed(() => {
      const hasTrains = !deployment.noTrainLineEnterpriseIds.includes(String(shownSettings.value.EnterpriseId))
      return lines.filter(({ type }) => type !== train || hasTrains)
    }),
    goDetailPage,
  }
}

/** Opens a product; 0, an application for all of them, starts with the first. */
const goDetailPage = (productType: number, processInstanceId?: string) => unlessRefused(() => openLine(productType, processInstanceId))

function openLine(productType: number, processInstanceId?: string) {
  if (!checkFeePower()) return
  if (!isPlatformDistribution() || processInstanceId) return begin(productType, processInstanceId)
  return whenKnown(getCustomerIndexInfo, () => {
    if (productType === car) globalData.platformType = -1
    if (mayOpen(productType)) begin(productType)
  })
}

function begin(productType: number, processInstanceId?: string) {
  // One with which a channel's member has come in is the home's own.
  const chosen = processInstanceId || !inChannel('homeKeepsApplication') ? { ProcessInstanceId: processInstanceId ?? '' } : {}
  beginTrip(chosen, () => productType === takeout
    ? navigateTo('/pages/product3.0/takeout/index')
    : navigateTo('/pages/product2.0/lineIndex', { productType: productType || hotel }))
}

/** Distribution channels refuse here already what the enterprise does not allow. */
function mayOpen(productType: number): boolean {
  if (productType === takeout && inChannel('withoutTakeout')) {
    openDailog()
    return false
  }
  const isPermitted = productType === takeout
    ? Object.values(GetSettings().takeoutPeritted ?? {}).some(Boolean)
    : initBookMethod(productType) || initBookMethod(productType, true)
  if (!isPermitted) {
    const { name } = lines.find(({ type }) => type === productType)!
    void inform(`根据贵司的差旅标准，您目前不能使用${name}功能。`, '确定')
  }
  return isPermitted
}
