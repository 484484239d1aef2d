import { currentPage, navigateBack, onBackPress, redirectTo, reLaunch, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { getIndexPageUrl } from '@/common/app'
import { lenderOf } from '@/common/members/lender'
import { productTypeConfig } from '@/common/products'
import { invoiceDetailPage, invoiceFee, openOrderPage, tripListPage } from '@/mixins/payment/paidOrder'
import { payLinkOf } from '@/mixins/payment/payLink'

const { car, takeout } = productTypeConfig

/** Who leaves the cashier sees his order, not the form that made it. */
export function leavingMixin(order: { serialNo: string, isInternational(): boolean }) {
  const page = usePage()
  const { fromOrder, supplier = '0' } = page.query
  const productType = Number(page.query.productType)
  const timers = pageTimers()
  let timer: ReturnType<typeof setTimeout> | undefined
  let isBack = fromOrder !== '1' && !!order.serialNo

  function leave() {
    if (currentPage() !== page) return
    const { resultUrl } = payLinkOf(page.query)
    if (resultUrl) return location.assign(resultUrl)
    if (fromOrder === '1') return navigateBack()
    isBack = false
    if (openOrderPage(productType, order.serialNo, order.isInternational())) return
    if (lenderOf()) reLaunch(getIndexPageUrl())
    else if (productType === car && supplier === '2') navigateBack()
    else if (productType === car && supplier === '0') reLaunch(tripListPage)
    else if (productType === invoiceFee) redirectTo(invoiceDetailPage, { id: order.serialNo })
    else if (productType === takeout) redirectTo(tripListPage, { productType, orderNo: order.serialNo })
  }

  function toDetail() {
    timers.stop(timer)
    timer = timers.after(200, leave)
  }

  onBackPress(() => {
    if (!isBack) return false
    isBack = false
    toDetail()
    return true
  })

  return { toDetail, letBackThrough: () => void (isBack = false) }
}
