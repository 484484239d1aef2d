import { reactive, ref } from 'vue'
import { usePage } from '@/kit/page'
import { getTravelInformation, travelInformation } from '@/components/orders/v3/orderCards'
import { showOrderApplications } from '@/mixins/applications/handOver'
import { handedOverMixin } from './handedOver'

/** The business side of an order. */
export function TravelInformationPage() {
  const { productType } = usePage().query
  const handed = handedOverMixin(travelInformation.take(), getTravelInformation)

  return reactive({
    ...handed,
    openPopup: ref(false),
    showApplications: () => showOrderApplications(productType, handed.serialNo),
  })
}
