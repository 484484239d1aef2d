import { navigateTo } from '@/kit/page'
import { phone } from '@/kit/phone'
import { agrees } from './feedback'
import { useCommonStore } from './store/common'

/** What the member asks about, as far as the page knows. */
export interface ServiceSubject {
  productType?: number | string
  orderNo?: string
  orderStatus?: string
  /** The team that answers. */
  groupid?: string
  hotelInfo?: object
}

/** Every "contact the service" of the app: the online service or the phone, as the edition has it. */
export async function openCustomerService({ hotelInfo, ...subject }: ServiceSubject = {}) {
  const { serviceType, servicePhone } = useCommonStore()
  if (serviceType === 1) {
    navigateTo('/pages/index/iframeWeb', {
      title: '在线客服',
      pageType: 'onlineService',
      ...subject,
      hotelInfo: hotelInfo && JSON.stringify(hotelInfo),
    })
  }
  if (serviceType === 2) {
    const confirm = await agrees(`欢迎拨打我司客服热线${servicePhone}，我们将为您提供热忱服务。`, '联系客服')
    if (confirm) await phone.makeCall(servicePhone)
  }
}
