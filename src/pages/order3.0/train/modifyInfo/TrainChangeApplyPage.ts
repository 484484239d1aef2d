import { computed, reactive, ref, shallowRef } from 'vue'
import { covering } from '@/kit/cover'
import { onLoad, usePage } from '@/kit/page'
import { mustAcknowledge } from '@/common/endpoints/orders/changes'
import { ChangeTrainOrder, type ChangeWish, GetTrainOrderChange, type TrainChangePreview } from '@/common/endpoints/train/changeAndRefund'
import { inform } from '@/common/feedback'
import { succeeded } from '@/common/refusals'
import { $request, ask, type Envelope, GetResultState } from '@/common/request'
import { changeApplicationMixin } from '@/mixins/change/application'
import { pickedReasonMixin } from '@/mixins/change/reason'
import { changeSubmissionMixin } from '@/mixins/change/changeSubmission'
import { passes } from '@/mixins/orderForm/passes'
import { setTrainItem } from '@/mixins/orders/passengers'
import { type TrainChange, trainChange } from '@/mixins/train/handOver'

function wishOf({ OrderSerialNo, newTicket, Resonid: ResonId, Reson }: TrainChange): ChangeWish | undefined {
  if (!OrderSerialNo || !newTicket) return undefined
  const { DepCode, ArrCode, SeatCode, TrainId, DepDate } = newTicket
  return { OrderSerialNo, DepCode, ArrCode, SeatCode, TrainId, DepDate, ResonId, Reson, OtherReson: '', OtherCostDepartments: '' }
}

/** With a reason for breaking the standard, the page that has asked for it lies between. */
const stepsBack = (reason?: string) => reason ? 2 : 1

export function TrainChangeApplyPage() {
  const { resonId, reson = '' } = usePage().query
  const change = trainChange.take() ?? {}
  const wish = wishOf(change)
  const application = changeApplicationMixin('train', change.newTicket)
  const { reasonText, onReasonClick } = pickedReasonMixin('train', 'change', () => preview.value?.ChangeReasonInfos)
  const { send } = changeSubmissionMixin('train', wish?.OrderSerialNo ?? '')

  const preview = shallowRef<TrainChangePreview>()
  const hasFailed = ref(false)

  async function readPreview(wish: ChangeWish) {
    const reply = await covering(() => ask(GetTrainOrderChange, { ...wish, PassengerList: change.PassengerIds ?? [] }))
    if (!reply || !GetResultState(reply)) return reply
    preview.value = reply
    application.takeTerms({ ...reply, totalPrice: reply.TrainChangePriceDetail?.TotalPrice, reasons: reply.OverReasonInfos })
    return reply
  }

  async function getTrainOderInfo() {
    if (!wish) return
    hasFailed.value = false
    const reply = await readPreview(wish)
    hasFailed.value = !reply
    if (reply && !GetResultState(reply)) application.giveUp(reply.Msg, stepsBack(wish.Reson))
  }
  onLoad(getTrainOderInfo)

  async function submitModify() {
    if (!wish || !passes(!preview.value?.IsMandatoryReason || reasonText.value, '请选择改签原因')) return
    const isStillWanted = application.isStillWanted(() => readPreview(wish).then(succeeded))
    const collected = await application.collect()
    if (!collected) return
    const { OverReason, ...terms } = collected
    const params = {
      ...wish,
      ...terms,
      ...resonId ? { ResonId: resonId, Reson: reson } : { ResonId: wish.ResonId ?? 0, Reson: wish.Reson ?? '' },
      ChangePassengerList: [],
      ChangeReason: reasonText.value ?? '',
      ChangePassengerOverReasonList: preview.value?.PassengerList?.map(({ Id }) => ({ ChangePassengerId: Id, OverReason })) ?? [],
    }
    const onRefused = ({ Code, Msg = '' }: Envelope) =>
      Code === mustAcknowledge ? void inform(Msg) : application.giveUp(Msg, stepsBack(params.Reson))
    await send(params, params => $request({ apiName: ChangeTrainOrder, params }), { onRefused, isStillWanted })
  }

  const trainList = computed(() => {
    const train = preview.value?.TrainInfo
    const legs = train ? [{ TrainInfo: { ...train, DepartStationName: train.DepStation, ArriveStationName: train.ArrStation } }] : []
    return setTrainItem(legs).trainList
  })

  return reactive({
    hasSeat: !!wish,
    application,
    preview,
    trainList,
    hasFailed,
    reasonText,
    onReasonClick,
    getTrainOderInfo,
    submitModify,
  })
}
