import { reactive, toRefs } from 'vue'
import { filled } from '@/common/endpoint'
import { GetTrainOrderSubmit, GetTrainOrderSubmitForCommonlyUsed, GetTrainTransferOrderSubmit } from '@/common/endpoints/train/booking'
import { type Booker, type DirectRequest, insuranceShowTypes, type TrainBookingInfo } from '@/common/endpoints/train/bookingTypes'
import { inform, Toast } from '@/common/feedback'
import { failureText, refusalText } from '@/common/refusals'
import { type Endpoint, type Envelope, GetResultState, messageOf } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { takeTicketTerms } from '@/mixins/orderForm/bookingTerms'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { TrainOrder } from './trainOrder'
import { initTrainInfo } from './trains'

interface Form {
  /** What it says of a direct booking besides the ticket. */
  directFields(): DirectRequest
  /** The order and the kit have taken the reply. */
  onLoaded(info: TrainBookingInfo): void
}

/** Loads what the service says of the chosen tickets, and sets the order and the kit up with it. */
export function bookingInfoMixin(kit: OrderFormKit, order: TrainOrder, form: Form) {
  const state = reactive({ hasFailed: false, failure: '' })

  async function timed<Params extends object>(label: string, endpoint: Endpoint<Params, Envelope & TrainBookingInfo>, params: Params) {
    const track = $Sensors.requestTrackCurry()
    const reply = await kit.check('bookingInfo', endpoint, params)
    if (reply) track(label, endpoint)
    return reply
  }

  function request() {
    const { legs, is12306Account: Is12306Account, IsChangeRebuy } = order
    const booker: Booker = { IsChangeRebuy }
    if (order.trainIsTransfer) {
      const params = { ...booker, TrainTransferList: legs, TicketModel: legs[0].TicketModel, Is12306Account }
      return timed('获取中转火车票填单信息', GetTrainTransferOrderSubmit, params)
    }
    order.requestParam = { ...legs[0], ...booker, ...form.directFields() }
    return timed('获取直达火车票填单信息', kit.bookType === 1 ? GetTrainOrderSubmitForCommonlyUsed : GetTrainOrderSubmit, order.requestParam)
  }

  /** `prepared`: what has to be on the form when it shows. */
  async function getBookingInfo(prepared?: Promise<void>) {
    state.hasFailed = false
    const [reply] = await Promise.all([request(), prepared])
    if (reply === undefined) return
    state.hasFailed = !GetResultState(reply)
    if (state.hasFailed) state.failure = failureText(reply)
    if (!reply) return Toast(refusalText(reply))
    if (state.hasFailed) return void inform(messageOf(reply)).then(kit.backDetail)

    order.submitInfoData = reply
    if (order.trains.length) {
      // Only what has led here knows a train's sign, and the stations' codes, by which the timetable is asked for.
      order.heads = order.trains.map((train, index) =>
        ({ ...pick(order.heads[index] ?? {}, ['TrainSign', 'DepartStationCode', 'ArriveStationCode']), ...initTrainInfo(train) }))
    }
    if (kit.bookType === 1) takeOftenUsed(reply)
    takeOffers(reply)
    takeTerms(reply)
    kit.isLoaded = true
    form.onLoaded(reply)
    void kit.GetExternalOrder()
  }

  /** The service has chosen the seat, and from now on wants the stations by their full names. */
  function takeOftenUsed({ TrainInfo, CommonlyUsedErrorMsg }: TrainBookingInfo) {
    order.isSellOut = !!CommonlyUsedErrorMsg
    Toast(CommonlyUsedErrorMsg)
    const train = filled(TrainInfo)
    if (!train) return
    const { SeatMsg: SeatName, SeatCode, DepStationQuanPin: DepCode, ArrStationQuanPin: ArrCode } = train
    Object.assign(order.legs[0], { SeatName, SeatCode, DepCode, ArrCode })
  }

  function takeOffers({ InsuranceInfoList, TopspeedTicketInfo, ContactName, ContactPhone }: TrainBookingInfo) {
    // A grab has no rows in which he could decline them.
    const mayDecline = !order.grabTicketVO.IsGrabOrder
    order.InsuranceInfoList = (InsuranceInfoList ?? []).map((insurance) => {
      const disabled = insurance.InsuranceShowType === insuranceShowTypes.compulsory
      const isPreselected = mayDecline && insurance.InsuranceShowType === insuranceShowTypes.preselected
      return { ...insurance, disabled, isChecked: disabled || isPreselected }
    })
    order.topspeedTicketInfo = mayDecline ? filled(TopspeedTicketInfo) : undefined
    order.contactName = ContactName ?? ''
    order.contactPhone ||= ContactPhone ?? ''
  }

  function takeTerms(info: TrainBookingInfo) {
    takeTicketTerms(kit, info)
    kit.isCanUseCoupon &&= !order.grabTicketVO.IsGrabOrder
    kit.financeInit(info)

    const { trains, trainIsTransfer, legs } = order
    const searched = trainIsTransfer ? undefined : GetSettings()
    kit.externalParam = {
      personList: info.LastPassengerList ?? [],
      departDate: trainIsTransfer ? trains[0]?.DepartTime : legs[0].DepDate,
      OrgCity: info.FirstTripTrainInfo?.DepCityName || trains[0]?.DepCity || searched?.tapDepat?.cityName || '',
      DstCity: trains.at(-1)?.ArrCity || searched?.tapArrive?.cityName || '',
      IsAll: false,
      ProductType: kit.productType,
      IsCanChangeTravel: info.IsCanChangeTravel,
    }
  }

  return reactive({ ...toRefs(state), getBookingInfo: kit.loads(getBookingInfo) })
}
