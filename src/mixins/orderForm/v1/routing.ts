import { navigateTo } from '@/kit/page'
import { whenKnown } from '@/common/members/answers'
import { productTypeConfig } from '@/common/products'
import { changeSettings, isBusinessBooking } from '@/common/settings'
import { getPublicConfigSetting } from '@/mixins/home/switches'

const { hotel, flight, train, car, takeout } = productTypeConfig

/** By `lineType`. The way out of a round trip leads to the flights back, not to a form. */
const flightFolders: Partial<Record<number, 'writeOrderDc' | 'writeOrderWf'>> = { 0: 'writeOrderDc', 2: 'writeOrderWf' }

/** Opens the first generation's form of a product; rides and meals have no form of their own for the finance system. */
export function toWriteOrderPage(productType: number, lineType = 0) {
  const open = () => openForm(productType, lineType)
  // For a private trip both are alike.
  return isBusinessBooking() ? whenKnown(getPublicConfigSetting, open) : open()
}

function openForm(productType: number, lineType: number) {
  const { openFinanceSystem } = changeSettings({ travelCost: {} })
  const form = Number(openFinanceSystem) === 1 ? 'financeOrderWrite' : 'writeOrder'
  if (productType === hotel) navigateTo(`/pages/hotel/writeOrder/${form}`)
  else if (productType === train) navigateTo(`/pages/train/writeOrder/${form}`)
  else if (productType === flight && flightFolders[lineType]) navigateTo(`/pages/flight/${flightFolders[lineType]}/${form}`, { lineType })
  else if (productType === car) navigateTo('/pages/car/didi/index')
  else if (productType === takeout) navigateTo('/pages/takeOutFood/index')
}
