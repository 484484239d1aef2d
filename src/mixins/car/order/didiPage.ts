import { currentPage, navigateTo, onHide, onShow } from '@/kit/page'
import { FetchTicekt, RePushDidiMember } from '@/common/endpoints/car/didi'
import { Toast } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** Where the car supplier's web pages begin, for the page that shows them. */
    carWebUrl?: string
    /** Stands in for it on the page that opens an address only once. */
    expriessUrl?: string
    /** DiDi's page has been opened to call a car, not to show an order. */
    isCallingAtDidi?: boolean
  }
}

/** Every way into DiDi's own pages. */
export function openDidiPage(carWebUrl: string, { isNewOrder = false } = {}) {
  changeSettings({ carWebUrl, isCallingAtDidi: isNewOrder })
  navigateTo('/pages/car/didi/ios')
}

/** Orders are made, cancelled and paid there without the app hearing of it. */
export function onBackFromDidi(hook: () => unknown) {
  let wasAtDidi = false
  onHide(() => (wasAtDidi = !!currentPage()?.route.startsWith('pages/car/didi/')))
  onShow(() => wasAtDidi && hook())
}

export async function openDidiOrder(OrderSerialNo: string) {
  const opener = currentPage()
  const reply = await $request({ apiName: FetchTicekt, params: { OrderSerialNo } }).catch(tellRefusal)
  if (reply?.Data.WebAppEntryUrl && currentPage() === opener) openDidiPage(reply.Data.WebAppEntryUrl)
}

/** Has DiDi invite the member to its enterprise service again. */
export const sendJoinMessage = () => $request({ apiName: RePushDidiMember }).then(() => Toast('滴滴短信已发送,注意查看'), tellRefusal)
