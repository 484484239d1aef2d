import { navigateTo } from '@/kit/page'
import { whenKnown } from '@/common/members/answers'
import { productTypeConfig } from '@/common/products'
import { GetSettings, isBusinessBooking, type Settings } from '@/common/settings'
import { getPublicConfigSetting } from '@/mixins/home/switches'

const { hotel, flight, train } = productTypeConfig

/** By `lineType`. The way out of a round trip leads to the flights back, not to a form. */
const flightFolders: Partial<Record<number, 'writeOrderDc' | 'writeOrderWf'>> = { 0: 'writeOrderDc', 2: 'writeOrderWf' }

/** Opens the first generation's form of a product. `give` opens it with what it is to have. */
export function toWriteOrderPage(productType: number, lineType = 0, give = (open: () => void) => open()) {
  function open({ openFinanceSystem }: Settings) {
    const form = Number(openFinanceSystem) === 1 ? 'financeOrderWrite' : 'writeOrder'
    if (productType === hotel) give(() => navigateTo(`/pages/hotel/writeOrder/${form}`))
    else if (productType === train) give(() => navigateTo(`/pages/train/writeOrder/${form}`))
    const folder = flightFolders[lineType]
    if (productType === flight && folder) give(() => navigateTo(`/pages/flight/${folder}/${form}`, { lineType }))
  }
  // On a private trip both forms are alike.
  return isBusinessBooking() ? whenKnown(getPublicConfigSetting, open) : open(GetSettings())
}
