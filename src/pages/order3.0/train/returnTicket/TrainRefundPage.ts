import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { ApplyTrainOrderRefund, GetTrainRefundInfo } from '@/common/endpoints/train/changeAndRefund'
import { $request } from '@/common/request'
import { pickedReasonMixin } from '@/mixins/change/reason'
import { changeSubmissionMixin } from '@/mixins/change/changeSubmission'
import { refundSum } from '@/mixins/change/refundSum'
import { shownTicketMixin } from '@/mixins/change/train'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'

export function TrainRefundPage() {
  const { SerialNo = '', personId = '' } = usePage().query
  const { ticket: RefundInfo, failure, load } = shownTicketMixin(async () =>
    (await $request({ apiName: GetTrainRefundInfo, params: { SerialNo, PassengerId: personId } })).RefundInfo)
  const { reasonText, onReasonClick } = pickedReasonMixin('train', 'refund', () => RefundInfo.value?.RefundReasonInfos)
  const { send } = changeSubmissionMixin('train', SerialNo, { isList: 1 })
  useEntries().resumeWhen(() => RefundInfo.value)

  async function handleSubmit() {
    if (!passes(!RefundInfo.value?.IsMandatoryReason || reasonText.value, '请选择退票原因')) return
    const params = { OrderSerialNo: SerialNo, PassengerIdList: [personId], RefundReason: reasonText.value ?? '' }
    const isStillWanted = refundSum(() => RefundInfo.value?.TrainRefundPriceDetail?.TotalPrice, load)
    await send(params, params => $request({ apiName: ApplyTrainOrderRefund, params }), { isStillWanted })
  }

  return reactive({ RefundInfo, failure, load, reasonText, onReasonClick, handleSubmit })
}
