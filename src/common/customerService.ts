import { navigateTo } from '@/kit/page'
import { phone } from '@/kit/phone'
import { b2bEndpoints } from './endpoints/b2b'
import { Confirm } from './feedback'
import { ask, GetResultState } from './request'
import { useCommonStore } from './store/common'
import { useFlightCommonStore } from './store/flightCommon'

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
    navigateTo('/pages/index/iframeWeb', { title: '在线客服', pageType: 'onlineService', ...subject, hotelInfo: hotelInfo && JSON.stringify(hotelInfo) })
  }
  if (serviceType === 2) {
    const { confirm } = await Confirm('提示', `欢迎拨打我司客服热线${servicePhone}，我们将为您提供热忱服务。`, '联系客服', '取消', true)
    if (confirm) await phone.makeCall(servicePhone)
  }
}

/** The team for international flights and for trips made to measure. Without it the usual one answers. */
export async function getServiceGroupId(): Promise<string> {
  const store = useFlightCommonStore()
  if (!store.internationalAirTicketServiceGroupId) {
    const reply = await ask(b2bEndpoints.GetPublicConfigValue, { Key: 'InternationalAirTicketCustomerServiceTeam' }, true)
    if (GetResultState(reply)) store.setInternationalAirTicketCustomerServiceTeam(reply!.Value ?? '')
  }
  return store.internationalAirTicketServiceGroupId
}
