import { reactive, shallowRef } from 'vue'
import { onBackPress } from '@/kit/page'
import { AdditionalProductInfo, cabinGone } from '@/common/endpoints/flight/orderForm'
import type { CreatedFlightOrder } from '@/common/endpoints/flight/orderFormTypes'
import { Confirm } from '@/common/feedback'
import { $request, type Envelope, messageOf } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import type { CheckingOverlay } from '@/mixins/orderForm/submission'
import type { FlightOrder } from './flightOrder'
import { sendOrder } from './request'
import { leaveGoneCabin } from './standard'

/** From the tap on the submit button, past the offer of an insurance, to the cashier or the order's own page. */
export function flightSubmissionMixin(kit: OrderFormKit, order: FlightOrder) {
  const { submit } = submitMixin()
  /** The order that has been created, while its offer is open. */
  const saveCreateOrderData = shallowRef<CreatedFlightOrder>()

  const hasTravellers = () => passes(order.passengerList.length, '请添加乘机人')

  const submitValidate = () => hasTravellers()
    && kit.checkContactPhone(order.contactPhone)
    && kit.checkTravelInfo(order.passengerList)
    && passes(!order.submitInfoData.TicketNotices?.length || order.isAgreement, '请阅读并同意购票须知及其他政策')

  async function submitOrder(overlay: CheckingOverlay) {
    if (!order.isOnSale()) return
    await kit.submitOrder(overlay, {
      check: submitValidate,
      recheck: () => kit.checkBookable(order.passengerList) && kit.recheckTravelInfo(order.passengerList),
      send: () => sendOrder(kit, order),
      onCreated: created => created.AdditionalProduct?.IsCanAdditional ? saveCreateOrderData.value = created : leadOn(created),
      onRefused: reply => onRefused(reply),
    })
  }

  function onRefused(reply: Envelope) {
    if (reply.Code === cabinGone) leaveGoneCabin(kit, reply, '重新选择', false)
    else void Confirm('提示', messageOf(reply) ?? '', '知道了')
  }

  function leadOn({ OrderSerialNo, IsBoss, AuditStatus, CanPay }: CreatedFlightOrder) {
    kit.forgetApplication()
    const isAudited = IsBoss || AuditStatus !== 0
    kit.openCreatedOrder({ serialNo: OrderSerialNo, CanPay: isAudited && CanPay, payQuery: { CreateOrder: true } })
  }

  function closeOffer() {
    const created = saveCreateOrderData.value
    saveCreateOrderData.value = undefined
    if (created) leadOn(created)
  }

  // The order exists already: leaving the form here would leave it unpaid without a word.
  onBackPress(() => {
    if (!saveCreateOrderData.value) return false
    closeOffer()
    return true
  })

  async function buyOffer() {
    const { OrderSerialNo = '', AdditionalProduct } = saveCreateOrderData.value ?? {}
    const InsuranceIds = AdditionalProduct?.InsuranceInfoList?.map(({ InsuranceId }) => InsuranceId) ?? []
    if (await submit(() => $request({ apiName: AdditionalProductInfo, params: { OrderSerialNo, InsuranceIds } }))) closeOffer()
  }

  return reactive({ saveCreateOrderData, submitOrder, closeOffer, buyOffer })
}
