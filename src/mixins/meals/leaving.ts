import { showModal } from '@/kit/dialogs'
import { currentPage, navigateTo, onUnload, usePage } from '@/kit/page'
import { WaimaiGetBookingInfo } from '@/common/endpoints/meals/takeout'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { askForMember, GetResultState } from '@/common/request'
import { changeSettings, GetSettings, takeSetting } from '@/common/settings'
import { beginTrip } from '@/common/trip'

declare module '@/common/settings' {
  interface Settings {
    /** `webUrl` is a meal's; the mall opens under the same `types`. */
    isAtMealPartner?: boolean
  }
}

export function openMealPage(webUrl: string) {
  changeSettings({ webUrl, isAtMealPartner: true })
  navigateTo('/components/commonWebView/index', { types: productTypeConfig.takeout })
}

/** Who comes back from the partner's page reads what has become of his meal, and is led to it before he orders another. */
export function tellMealOutcomeOnLeaving() {
  const page = usePage()
  const hasGoneBack = () => currentPage()!.count < page.count

  onUnload(async () => {
    if (!takeSetting('isAtMealPartner')) return
    const { webUrl } = GetSettings()
    // The cashier may be about to take the page's place.
    await Promise.resolve()
    if (!hasGoneBack()) return
    const reply = await askForMember(WaimaiGetBookingInfo, {})
    if (!hasGoneBack()) return
    if (!GetResultState(reply)) return Toast('未能查到点单结果，请先在行程中查看')
    const meals = reply?.data.processOrderList ?? []
    // An earlier one may be unfinished too.
    const own = meals.find(({ returnUrl }) => returnUrl === webUrl)
    const meal = own ?? meals[0]
    if (!meal) return Toast('没有未完成的外卖订单')
    const texts = { title: '提示', content: meal.description, confirmText: '查看订单', cancelText: '留在本页' }
    const { confirm } = await showModal({ ...texts, showCancel: true })
    // It is paid for the purpose for which it was begun.
    if (confirm) beginTrip(own ? { bookingMethod: page.matter.bookingMethod } : {}, () => openMealPage(meal.returnUrl))
  })
}
