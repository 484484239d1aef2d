import { reactive, shallowRef } from 'vue'
import { onBackPress } from '@/kit/page'
import { AdditionalProductInfo } from '@/common/endpoints/flight/orderForm'
import type { CreatedFlightOrder } from '@/common/endpoints/flight/orderFormTypes'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { CheckingOverlay } from '@/mixins/orderForm/submission'
import { forgetOrder, noteOrder } from '@/mixins/orderForm/underWay'
import type { FlightOrder } from './flightOrder'
import { outcomeMixin } from './outcome'
import { sendOrder } from './request'

/** From the tap on the submit button, past the offer of an insurance, to the cashier or the order's own page. */
export function flightSubmissionMixin(kit: OrderFormKit, order: FlightOrder) {
  const { submit } = submitMixin()
  /** The order that has been created, while its offer is open. */
  const saveCreateOrderData = shallowRef<CreatedFlightOrder>()
  /** Until the reply nobody knows what the order costs, and the cashier would show the old sum. */
  let isBuying = false

  const { hasTravellers, isFilledIn, onRefused, leadOn } = outcomeMixin(kit, order)

  async function submitOrder(overlay: CheckingOverlay) {
    if (!order.isOnSale()) return
    await kit.submitOrder(overlay, {
      commitment: () => ({ 手机号: order.contactPhone }),
      check: () => hasTravellers() && isFilledIn() && kit.checkBookable(),
      send: () => sendOrder(kit, order),
      onCreated: created => created.AdditionalProduct?.IsCanAdditional ? openOffer(created) : leadOn(created),
      onRefused: reply => onRefused(reply),
    })
  }

  /** A reload at the offer brings the form back, as if nothing had been ordered. */
  function openOffer(created: CreatedFlightOrder) {
    saveCreateOrderData.value = created
    noteOrder(kit.productType)
  }

  function closeOffer() {
    forgetOrder(kit.productType)
    const created = saveCreateOrderData.value
    saveCreateOrderData.value = undefined
    if (created) leadOn(created)
  }

  // The order exists already: leaving the form here would leave it unpaid without a word.
  onBackPress(() => {
    if (!saveCreateOrderData.value) return false
    if (!isBuying) closeOffer()
    return true
  })

  async function buyOffer() {
    const { OrderSerialNo = '', AdditionalProduct } = saveCreateOrderData.value ?? {}
    const InsuranceIds = AdditionalProduct?.InsuranceInfoList?.map(({ InsuranceId }) => InsuranceId) ?? []
    const isBought = await submit(() => {
      isBuying = true
      return $request({ apiName: AdditionalProductInfo, params: { OrderSerialNo, InsuranceIds } }).finally(() => (isBuying = false))
    })
    if (isBought) closeOffer()
  }

  return reactive({ saveCreateOrderData, submitOrder, closeOffer, buyOffer })
}
