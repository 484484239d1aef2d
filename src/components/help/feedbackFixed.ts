import { navigateTo } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { openCustomerService } from '@/common/customerService'
import { GetSettings } from '@/common/settings'
import { atEdge } from './atEdge'

export interface FeedbackFixedProps {
  /** Its button floats at the edge of the page. */
  fixed?: boolean
  /** Without its button, who places it calls `openPopup`. */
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
  const { isHalfHidden, stay, hideHalf } = atEdge()

  function openPopup() {
    // Here there is nothing to choose.
    const isHelpOnly = ['1080', '1081', '1082'].includes(String(GetSettings().platId))
    if (isHelpOnly || isEdition('veldra') || isEdition('pellix')) return openHelp()
    if (props.fixed && isHalfHidden.value) {
      stay()
      return hideHalf()
    }
    stay()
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
