import { type CarOrderParams, type DidiOrderParams, SubmitOrder, SubmitOrderNew } from '@/common/endpoints/car/submit'
import { beginRide, calledRide, keepCalledRide } from '@/mixins/car/rideRecord'
import { type Doubt, isOrderUnderWay, offersOrderList, whileUnderWay } from '@/mixins/orderForm/underWay'
import { GetResultState, Post, setSettings } from '../app'
import { leave, openAppPage, tellOrdered } from '../bridge'
import { getQueryString } from '../query'
import { alertDialog, loading, tellRefusal, toastIt } from '../widgets'
import type { Prices } from './prices'
import type { Trip } from './trip'

const productType = 7

interface SubmissionHost {
  prices: Prices
  changeReason(): string
  /** False when he has left the start, and goes back to choose another. */
  confirmStart(): Promise<boolean>
  onCreated(): void
}

/** Sends one order to all chosen offers, or hands the ride over to DiDi. */
export function submission(trip: Trip, host: SubmissionHost) {
  let isSubmiting = false
  let issubmitDidiOrder = false
  if (isOrderUnderWay(productType)) void tellUnknownResult('leftBehind')

  function orderParams(Phone: string | null, Name: string | null): CarOrderParams {
    const { lineData: { start, end, time }, indexParam: form } = trip
    const { summary, priceList, isCheckedInsurance } = host.prices
    const ProcessInstanceId = getQueryString('ProcessInstanceId')
    return {
      PriceMark: '',
      PassengerNumber: 0,
      UseTime: time,
      ServiceType: Number(!!time),
      CarCreateList: summary.checkPriceList,
      PayerType: form.PayerType ?? 0,
      IsTravelBussiness: form.IsTravelBussiness,
      ContacterInfo: { Phone: Phone || form.ContacterInfo?.Phone || '', Name: Name || form.ContacterInfo?.Name || '' },
      DepartmentId: form.DepartmentId,
      Reason: form.Reason,
      BookType: 0,
      ExternalBusinessOrderIds: ProcessInstanceId ? [ProcessInstanceId] : form.ExternalBusinessOrderIds,
      CostCenter: form.CostCenter ?? {},
      SupplierType: 0,
      BookingReason: '',
      StartCityId: start.cityCode,
      StartCityName: start.city,
      EndCityId: end.cityCode,
      EndCityName: end.city,
      StartName: start.name,
      EndName: end.name,
      TravelStandardType: form.CarUseType,
      TravelChangeReason: host.changeReason(),
      SceneType: form.SceneType ?? 0,
      ConsumeReasonsId: form.ConsumeReasonsId ?? 0,
      ProjectCentreId: form.ProjectCentreId ?? 0,
      CostBelongInfo: { DepartmentId: 0, CostProjectId: 0, ...form.CostBelongInfo },
      CostCenterListV2: form.CostCenterListV2,
      IsBuyInsurance: isCheckedInsurance,
      UnitedPricekey: priceList.UnitedPricekey ?? '',
      IsUseBonusPointsPay: trip.isPoints,
    }
  }

  async function submit() {
    const [phone, name] = [getQueryString('travelerPhone'), getQueryString('travelerName')]
    if (trip.indexParam.IsTravelBussiness && !trip.indexParam.ContacterInfo && !(phone && name)) {
      toastIt('缺少下单参数')
      // The toast goes with the page.
      return new Promise(read => setTimeout(read, 1000)).then(leave)
    }
    const params = orderParams(phone, name)
    if (!params.CarCreateList.length) return toastIt('请选择用车类型及价格')
    if (trip.isChangeTravel && !params.TravelChangeReason) return toastIt('请选择行程变更原因')
    if (!params.StartCityName || !params.EndCityName) return alertDialog('提示', '行程参数有误，请重新选择出发地目的地').then(leave)

    const { priceList } = host.prices
    if (!await host.confirmStart()) return
    // They may have run out while he was asked.
    if (host.prices.isLoading || priceList !== host.prices.priceList) return toastIt('价格已更新，请重新确认')
    const route = { ...trip.lineData }
    loading.open()
    const reply = await whileUnderWay(productType, Post(SubmitOrderNew, params, { isSilent: true }))
    loading.close()
    if (!reply) return tellUnknownResult('noReply')
    if (!GetResultState(reply)) return tellRefusal(reply)
    const { indexParam, isPoints } = trip
    const OrderSerialNo = String(reply.Data.OrderSerialNo)
    // Who has gone back meanwhile has emptied the destination, which another order for this ride needs.
    Object.assign(trip, { OrderSerialNo, lineData: route })
    const ride = { ...trip.ride, OrderSerialNo, isSettled: false, tcCarParams: indexParam as DidiOrderParams, isPoints, rider: route.rider }
    beginRide(ride)
    keepCalledRide(ride)
    tellOrdered()
    host.onCreated()
  }

  async function tellUnknownResult(doubt: Doubt) {
    if (await offersOrderList(productType, doubt)) openAppPage('navigateTo', `/pages/order3.0/triplist?productType=${productType}`)
  }

  return {
    async submitOrder() {
      if (isSubmiting) return
      isSubmiting = true
      await submit().finally(() => (isSubmiting = false))
    },
    async goDDSubmitOrder() {
      const params = calledRide(trip.OrderSerialNo)?.didiOrderParams
      if (issubmitDidiOrder || !params) return
      issubmitDidiOrder = true
      loading.open()
      const reply = await whileUnderWay(productType, Post(SubmitOrder, params, { contentType: 'json', isSilent: true }))
      const address = GetResultState(reply) && reply?.Data?.WebAppEntryUrl
      if (address && /^(https?:\/)?\//.test(address)) {
        setSettings({ isCallingAtDidi: true })
        return location.replace(address)
      }
      loading.close()
      issubmitDidiOrder = false
      return reply ? tellRefusal(reply) : tellUnknownResult('noReply')
    },
  }
}
