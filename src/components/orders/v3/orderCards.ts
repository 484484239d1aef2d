import { watch } from 'vue'
import { navigateTo } from '@/kit/page'
import { getOrderTravelBusinessInfo, type TravelBusinessInfo } from '@/common/endpoints/orders/detail'
import {
  flightValueAddService,
  hotelValueAddService,
  trainValueAddServiceInfo,
  type ValueAddServices,
} from '@/common/endpoints/orders/services'
import { handOver } from '@/common/handOver'
import { followChanges } from '@/common/orderNews'
import { $request } from '@/common/request'
import { type Answer, answerMixin } from '@/mixins/common/answer'

export type OrderSource = 'hotel' | 'flight' | 'train'

export interface OrderCardProps {
  source: OrderSource
  productType: number
  orderNo: string
  /** The card loads again when this changes, as the order's state does. */
  status?: number
}

/** What the cards have loaded, for the pages that they open. */
export const valueAddServices = handOver<ValueAddServices>()
export const travelInformation = handOver<TravelBusinessInfo>()

const servicesOf = { hotel: hotelValueAddService, flight: flightValueAddService, train: trainValueAddServiceInfo }

export const getValueAddServices = async (source: OrderSource, OrderSerialNo: string) =>
  (await $request({ apiName: servicesOf[source], params: { OrderSerialNo } })).Data ?? {}

export const getTravelInformation = async (OrderSerialNo: string) =>
  (await $request({ apiName: getOrderTravelBusinessInfo, params: { OrderSerialNo } })).Data ?? {}

function loadingCard<Data>(
  props: OrderCardProps,
  page: 'valueAddServices' | 'travelInformation',
  left: { put: (data?: Data) => void },
  fetch: (orderNo: string) => Promise<Data>,
) {
  const follow = followChanges(() => loaded.load())
  const loaded: Answer<Data> = answerMixin(() => props.orderNo || undefined, orderNo => follow(() => fetch(orderNo)))
  // While the order itself is being read again, it has none.
  watch(() => props.status, status => status && loaded.load())

  function jumpPage() {
    const { source, productType, orderNo } = props
    // A reading that is under way may bring another one.
    left.put(loaded.isUnderWay ? undefined : loaded.value)
    navigateTo(`/pages/order3.0/common/${page}`, { source, productType, orderNo })
  }

  return { loaded, jumpPage }
}

export const valueAddedServicesCard = (props: OrderCardProps) => loadingCard(props, 'valueAddServices', valueAddServices, orderNo =>
  getValueAddServices(props.source, orderNo))

/** Its card shows nothing of it. Where it fails, the page behind asks for itself. */
export const travelInformationCard = (props: OrderCardProps) =>
  loadingCard(props, 'travelInformation', travelInformation, getTravelInformation)
