import { computed, reactive, ref, shallowRef } from 'vue'
import { covering } from '@/kit/cover'
import { onLoad, pages, usePage } from '@/kit/page'
import { ChangeFlightOrder, type ChangePreview, GetFlightOrderChange } from '@/common/endpoints/flight/changeAndRefund'
import { mustAcknowledge } from '@/common/endpoints/orders/changes'
import { agrees, inform } from '@/common/feedback'
import { succeeded, tellRefusal } from '@/common/refusals'
import { $request, ask, type Envelope, GetResultState } from '@/common/request'
import { sumYuan, toFen } from '@/common/utils/money'
import { ruleLookup } from '@/components/flight/order/ruleLookup'
import { changeApplicationMixin } from '@/mixins/change/application'
import { type ChosenChange, chosenChange } from '@/mixins/change/flight'
import { reasonText } from '@/mixins/change/reason'
import { changeSubmissionMixin } from '@/mixins/change/changeSubmission'
import { shownNew } from './shownFlights'

export function FlightRebookApplyPage() {
  const page = usePage()
  const chosen = chosenChange.take()
  const reasonType = chosen?.reasonType
  const application = changeApplicationMixin('flight', chosen)
  const { send } = changeSubmissionMixin('flight', chosen?.OrderSerialNo ?? '')
  const rules = ruleLookup(() => ({ IsInternational: false, MRQueryKey: chosen?.MRQueryKey }), { isAlwaysFresh: true })

  const preview = shallowRef<ChangePreview>()
  const hasFailed = ref(false)
  const isConfirmOpen = ref(false)
  let SeatCode = chosen?.SeatCode ?? ''

  const offerOf = ({ FlightInfoKey, FlightNo, PolicyId, OrderSerialNo }: ChosenChange) =>
    ({ FlightInfoKey, FlightNo, SeatCode, PolicyId, OrderSerialNo })

  async function readPreview(chosen: ChosenChange) {
    const { SeatCode, PassengerList } = chosen
    const reply = await covering(() => ask(GetFlightOrderChange, { ...offerOf(chosen), SeatCode, PassengerList }))
    if (!reply || !GetResultState(reply)) return reply
    preview.value = reply
    application.takeTerms({
      ...reply,
      totalPrice: reply.FlightChangePriceDetail?.TotalPrice,
      reasons: reply.BreakRuleReasonInfos,
      isOver: !!reply.PassengerList?.some(({ IsOver }) => IsOver),
    })
    return reply
  }

  async function loadModifyInfo() {
    if (!chosen) return
    hasFailed.value = false
    const reply = await readPreview(chosen)
    hasFailed.value = !reply
    if (!reply || !pages.includes(page)) return
    if (GetResultState(reply)) void tellDifferences(reply, chosen.SalePrice)
    else application.giveUp(reply.Msg)
  }
  onLoad(loadModifyInfo)

  async function tellDifferences({ ChangeFeeInfo, ChangePriceInfo, FlightInfo: { ChangedSeatCode } }: ChangePreview, listed: number) {
    const price = sumYuan(ChangeFeeInfo?.CostPrice, ChangePriceInfo?.CostPrice)
    if (toFen(price) !== toFen(listed)) await inform(`机票改签价格从${listed}变为${price}。`)
    if (!ChangedSeatCode || ChangedSeatCode === SeatCode || !pages.includes(page)) return
    const confirm = await agrees(`您预订的机票由${SeatCode}舱变为${ChangedSeatCode}舱`, '继续预订')
    if (confirm) SeatCode = ChangedSeatCode
    else application.goBack()
  }

  const isStillWanted = () => application.isStillWanted(() => readPreview(chosen!).then(succeeded))

  async function beforeSubmit() {
    const isKept = isStillWanted()
    if (!await application.collect()) return
    if (reasonType?.IsPoP) isConfirmOpen.value = true
    else await submitChange(isKept)
  }

  const onRefused = (reply: Envelope) => reply.Code === mustAcknowledge ? void inform(reply.Msg ?? '') : tellRefusal(reply)

  async function submitChange(isKept = isStillWanted()) {
    isConfirmOpen.value = false
    const collected = await application.collect()
    if (!collected || !chosen) return
    const { OverReason, ...terms } = collected
    const params = {
      ...offerOf(chosen),
      ...terms,
      ResonId: chosen.ResonId ?? '',
      Reson: chosen.Reson ?? '',
      OtherReson: '',
      OtherCostDepartments: '',
      ChangeReasonCode: chosen.reasonType.Code,
      ChangeReason: typeof chosen.ChangeReason === 'string' ? undefined : reasonText(chosen.ChangeReason),
      ChangePassengerList: (preview.value?.PassengerList ?? []).map(passenger => ({
        ...passenger,
        overReasonInfo: '',
        CustomerNames: passenger.Name,
        CustomerIds: [passenger.CustomerId],
        ChangePassengerId: passenger.Id,
        OverReason,
      })),
    }
    await send(params, params => $request({ apiName: ChangeFlightOrder, params }), { onRefused, isStillWanted: isKept })
  }

  return reactive({
    hasCabin: !!chosen,
    reasonType,
    application,
    rules,
    preview,
    flightInfo: computed(() => preview.value && shownNew(preview.value.FlightInfo)),
    hasFailed,
    isConfirmOpen,
    loadModifyInfo,
    beforeSubmit,
    submitChange,
  })
}
