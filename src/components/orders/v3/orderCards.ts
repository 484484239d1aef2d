import { shallowRef, watch } from 'vue'
import { navigateTo } from '@/kit/page'
import { getOrderTravelBusinessInfo, type TravelBusinessInfo } from '@/common/endpoints/orders/detail'
import {
  flightValueAddService,
  hotelValueAddService,
  trainValueAddServiceInfo,
  type ValueAddServices,
} from '@/common/endpoints/orders/services'
import { Toast } from '@/common/feedback'
import { handOver } from '@/common/handOver'
import { $request, messageOf } from '@/common/request'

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
  left: { put: (data: Data) => void },
  fetch: () => Promise<Data>,
) {
  const data = shallowRef({} as Data)

  async function fetchData() {
    if (props.orderNo) data.value = await fetch()
  }
  watch([() => props.orderNo, () => props.status], fetchData, { immediate: true })

  function jumpPage() {
    const { source, productType, orderNo } = props
    left.put(data.value)
    navigateTo(`/pages/order3.0/common/${page}`, { source, productType, orderNo })
  }

  return { data, fetchData, jumpPage }
}

export const valueAddedServicesCard = (props: OrderCardProps) => loadingCard(props, 'valueAddServices', valueAddServices, () =>
  getValueAddServices(props.source, props.orderNo).catch((refusal): ValueAddServices => {
    Toast(messageOf(refusal))
    return {}
  }))

/** Silent when it fails: its page then asks for itself. */
export const travelInformationCard = (props: OrderCardProps) =>
  loadingCard(props, 'travelInformation', travelInformation, () => getTravelInformation(props.orderNo).catch(() => ({})))
