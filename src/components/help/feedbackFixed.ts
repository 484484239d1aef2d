import { ref } from 'vue'
import { navigateTo } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { isEdition } from '@/common/addresses'
import { openCustomerService } from '@/common/customerService'
import { GetSettings } from '@/common/settings'

export interface FeedbackFixedProps {
  /** Floats at the edge of the page; otherwise it is an entry of a bar, drawn by the slot. */
  fixed?: boolean
  /** Without a button the page calls `openPopup`. */
  showFixed?: boolean
  /** rpx */
  bottom?: number
  /** What the page is about. */
  productType?: string | number
  orderNo?: string
  orderStatus?: string
}

/** The help button's logic. `showPopup` offers the choice between asking a question and complaining. */
export function feedbackFixed(props: Readonly<FeedbackFixedProps>, showPopup: () => unknown) {
  const isHalfHidden = ref(false)
  const timers = pageTimers()
  let hiding: ReturnType<typeof setTimeout>
  function hideHalf() {
    hiding = timers.after(2000, () => (isHalfHidden.value = true))
  }
  hideHalf()

  function openPopup() {
    if (isEdition('veldra') || isEdition('pellix')) return openHelp()
    if (props.fixed && isHalfHidden.value) {
      isHalfHidden.value = false
      return hideHalf()
    }
    // On these platforms there is nothing to choose.
    if (['1080', '1081', '1082'].includes(String(GetSettings().platId))) return openHelp()
    timers.stop(hiding)
    return showPopup()
  }

  function openHelp() {
    const { productType, orderNo, orderStatus } = props
    return openCustomerService({ productType, orderNo, orderStatus })
  }

  function goFeedback() {
    const { productType, orderNo } = props
    navigateTo('/pages/my2.0/feedback/edit', orderNo ? { orderNo, productType } : {})
  }

  return { isHalfHidden, hideHalf, openPopup, openHelp, goFeedback }
}
