import { reactive, ref } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import { getTravelInformation, travelInformation } from '@/components/orders/v3/orderCards'
import { handedOverMixin } from './handedOver'

/** The business side of an order. */
export function TravelInformationPage() {
  const { productType } = usePage().query
  const handed = handedOverMixin(travelInformation.take(), getTravelInformation)

  return reactive({
    ...handed,
    openPopup: ref(false),
    showApplications: () => navigateTo('/pages/common2.0/applyBill/index', { productType, type: 1, orderNo: handed.serialNo }),
  })
}
