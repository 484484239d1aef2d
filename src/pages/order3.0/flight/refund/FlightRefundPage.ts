import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { covering } from '@/kit/cover'
import { wordOf } from '@/common/endpoint'
import {
  ApplyFlightOrderRefund,
  GetRefundTicketCostInfo,
  type ReasonType,
  type TicketHolder,
} from '@/common/endpoints/flight/changeAndRefund'
import { Confirm } from '@/common/feedback'
import { $request, type Envelope } from '@/common/request'
import { passengersAndReasonMixin } from '@/mixins/change/flight'
import { changeSubmissionMixin } from '@/mixins/change/changeSubmission'
import { refundSum } from '@/mixins/change/refundSum'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { callService } from '@/mixins/orders/flightOrder'

export function FlightRefundPage() {
  const choice = passengersAndReasonMixin('refund')
  const { OrderSerialNo, selectPassengerList, reasonType, needsReason, reasonText } = choice
  const { send, openOrder } = changeSubmissionMixin('flight', OrderSerialNo)
  const chosen = () => ({ PassengerIds: selectPassengerList.value, RefundReasonCode: reasonType.value?.Code })
  /** What is being sent, also when the passengers are loaded anew under its question. */
  const sent = shallowRef<ReturnType<typeof chosen>>()
  const estimate = answerMixin(() => {
    const { PassengerIds, RefundReasonCode } = sent.value ?? chosen()
    return PassengerIds.length && RefundReasonCode !== undefined ? { OrderSerialNo, PassengerIds, RefundReasonCode } : undefined
  }, params => covering(() => $request({ apiName: GetRefundTicketCostInfo, params }), '计算中...'))
  watch(choice.passengerList, () => estimate.isUnderWay || estimate.load())

  const isNeedUploadProof = computed(() => !!reasonType.value?.IsNeedUploadProof)
  const pictures = ref<string[]>([])
  /** At most one, and none for a reason that needs no proof. */
  const otherImageList = computed({
    get: () => isNeedUploadProof.value ? pictures.value : [],
    set: list => (pictures.value = list),
  })
  useEntries().keepAs('proof', () => pictures.value, kept => (pictures.value = kept))

  function selectPassenger(passenger: TicketHolder) {
    choice.selectPassenger(passenger)
    return estimate.settled()
  }

  function handleAfterReasonTypeSelect(type: ReasonType) {
    choice.takeReasonType(type)
    return estimate.settled()
  }

  async function readSum() {
    if (!await estimate.load()) throw { Msg: estimate.failure }
  }

  async function onRefused(reply: Envelope) {
    const [message = '', phoneNumber] = wordOf(reply).split('|')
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
    if (!isComplete || sent.value) return
    sent.value = chosen()
    const params = {
      OrderSerialNo,
      PassengerList: selectPassengerList.value,
      RefundReasonCode: reasonType.value!.Code,
      RefundReason: needsReason.value ? reasonText.value! : '',
      ProveFileUrl,
    }
    const refund = (sent: typeof params) => $request({ apiName: ApplyFlightOrderRefund, params: sent }).then(() => ({}))
    const isStillWanted = refundSum(() => estimate.value?.AmountOfRefundable, readSum)
    await send(params, refund, { question: '确认提交退票申请吗?', isStillWanted, loadingText: '退票中...', onRefused })
      .finally(() => (sent.value = undefined))
  }

  return reactive({ ...choice, estimate, otherImageList, isNeedUploadProof, selectPassenger, handleAfterReasonTypeSelect, handleSubmit })
}
