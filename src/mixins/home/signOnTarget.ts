import { navigateTo, type PageAddress } from '@/kit/page'
import { configuredIds } from '@/common/addresses'
import { inChannel } from '@/common/channels'
import { dingTalkPlatId, productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** "orderlist" or "orderdetail": what a partner's sign-on wants to see of `SinglePointLoginProductType`. */
    ToPage?: string
    ToOrderDetailSerialNo?: string
  }
}

const details: Record<number, PageAddress> = {
  [productTypeConfig.hotel]: '/pages/order/hotelOrderDetail/hotelOrderDetail',
  [productTypeConfig.flight]: '/pages/order/flightOrderDetail/flightOrderDetail',
  [productTypeConfig.train]: '/pages/order/trainOrderDetail/trainOrderDetail',
  [productTypeConfig.car]: '/pages/car/index/index',
}

/** These ways in take no notice of a product that comes without a page. */
const dropsProduct = () => Number(configuredIds().plantId) === dingTalkPlatId
  || inChannel('dropsSignOnProduct')

/** Opens, once, the page that a partner's sign-on has asked for. */
export function toAppointPage() {
  const { ToPage, ToOrderDetailSerialNo: orderNo, SinglePointLoginProductType: productType = 0 } = GetSettings()
  if (!ToPage && !(productType && dropsProduct())) return
  changeSettings({ ToPage: '', SinglePointLoginProductType: 0 })
  if (ToPage === 'orderlist' || (ToPage === 'orderdetail' && !orderNo)) navigateTo('/pages/order3.0/triplist', { productType })
  else if (ToPage === 'orderdetail' && details[productType]) navigateTo(details[productType], { orderNo })
}
