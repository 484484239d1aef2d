import { computed, reactive, ref, watch } from 'vue'
import {
  ApplyFlightOrderRefund,
  GetRefundTicketCostInfo,
  type ReasonType,
  type TicketHolder,
} from '@/common/endpoints/flight/changeAndRefund'
import { agrees, Confirm, Loading } from '@/common/feedback'
import { $request, type Envelope } from '@/common/request'
import { passengersAndReasonMixin } from '@/mixins/change/flight'
import { changeSubmissionMixin } from '@/mixins/change/changeSubmission'
import { refundSumMixin } from '@/mixins/change/refundSum'
import { useEntries } from '@/mixins/common/entries'
import { knownMixin } from '@/mixins/common/known'
import { loadingMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import { callService } from '@/mixins/orders/flightOrder'

export function FlightRefundPage() {
  const choice = passengersAndReasonMixin('refund')
  const { OrderSerialNo, selectPassengerList, reasonType, needsReason, reasonText } = choice
  const { send, openOrder } = changeSubmissionMixin('flight', OrderSerialNo)
  const { hideLoading } = loadingMixin()
  const estimate = knownMixin(() => $request({
    apiName: GetRefundTicketCostInfo,
    params: { OrderSerialNo, PassengerIds: selectPassengerList.value, RefundReasonCode: reasonType.value!.Code },
  }))
  const isNeedUploadProof = computed(() => !!reasonType.value?.IsNeedUploadProof)
  const pictures = ref<string[]>([])
  /** At most one, and none for a reason that needs no proof. */
  const otherImageList = computed({
    get: () => isNeedUploadProof.value ? pictures.value : [],
    set: list => (pictures.value = list),
  })
  let latest = 0

  async function showPrice() {
    const run = ++latest
    if (selectPassengerList.value.length && reasonType.value) {
      Loading('计算中...')
      await estimate.load()
    }
    else { estimate.forget() }
    if (run === latest) hideLoading()
  }

  const isStillWanted = refundSumMixin(() => estimate.value?.AmountOfRefundable, showPrice)

  watch(choice.passengerList, () => estimate.value && showPrice())

  // The estimate is asked for again, with the passengers and the reason that are back by then.
  useEntries().keepAs('proof', () => pictures.value, (kept) => {
    pictures.value = kept
    void showPrice()
  })

  async function selectPassenger(passenger: TicketHolder) {
    choice.selectPassenger(passenger)
    if (passenger.IsOperationable) await showPrice()
  }

  function handleAfterReasonTypeSelect(type: ReasonType) {
    choice.takeReasonType(type)
    return showPrice()
  }

  async function onRefused({ Msg = '' }: Envelope) {
    const [message = '', phoneNumber] = Msg.split('|')
    const { confirm, cancel } = await Confirm('提示', message, '知道了', '联系客服', true)
    if (confirm) openOrder()
    else if (cancel) await callService(phoneNumber)
  }

  async function handleSubmit() {
    const [ProveFileUrl] = otherImageList.value
    const isComplete = passes(selectPassengerList.value.length, '请选择退票用户')
      && passes(reasonType.value, '选择退票原因类型')
      && passes(!needsReason.value || reasonText.value, '请选择退票原因')
      && passes(!isNeedUploadProof.value || ProveFileUrl, '请上传其他原因证明')
    if (!isComplete || !await agrees('确认提交退票申请吗?')) return
    const params = {
      OrderSerialNo,
      PassengerList: selectPassengerList.value,
      RefundReasonCode: reasonType.value!.Code,
      RefundReason: needsReason.value ? reasonText.value! : '',
      ProveFileUrl,
    }
    const refund = (sent: typeof params) => $request({ apiName: ApplyFlightOrderRefund, params: sent }).then(() => ({}))
    await send(params, refund, { isStillWanted, loadingText: '退票中...', onRefused })
  }

  return reactive({ ...choice, estimate, otherImageList, isNeedUploadProof, selectPassenger, handleAfterReasonTypeSelect, handleSubmit })
}
