import { computed, reactive, toRefs } from 'vue'
import { navigateTo, onLoad, type PageAddress, usePage } from '@/kit/page'
import { WaimaiAddOverReason } from '@/common/endpoints/meals/takeout'
import { GetOverStandardReson } from '@/common/endpoints/member/travelStandard'
import { inform, Loading } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import { useEntries } from '@/mixins/common/entries'
import { loadingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import { reasonChooser } from '@/mixins/orderForm/reasonChooser'

const { hotel, flight, flight_wf: flightChange, train, takeout } = productTypeConfig
const otherReason = { ReasonId: 99, Reason: '其他原因' }
/** `Value` of the option by which the traveller pays the excess, and so owes no reason. */
const selfPaid = 1

/** By `lineType`: the record that takes the reason, and the page that follows. */
const flightRoads: Partial<Record<string, [record: string, address: PageAddress]>> = {
  0: ['dcFlightParams', '/pages/flight/writeOrderDc/writeOrder?lineType=0'],
  1: ['dcFlightParams', '/pages/flight/list/list?lineType=2'],
  2: ['wfFlightParams', '/pages/flight/writeOrderWf/writeOrder?lineType=2'],
  3: ['internationalPlaneData', '/pages/flight/writeOrderInternational/writeOrder'],
}

function forward(record: string, address: PageAddress, fields: object) {
  changeSettings({ [record]: { ...GetSettings()[record as keyof Settings] as object, ...fields } })
  navigateTo(address)
}

/** Asks why a booking goes beyond the travel standard, and leads on to its form. */
export function OverStandardPage() {
  const { query } = usePage()
  const ProductType = Number(query.productType) || 0
  const { ProcessInstanceId, HotelWriteOrderParmer: room } = GetSettings()
  const excess = ProductType === hotel && room?.IsSupportPayForExcessAmount ? room : undefined
  const ExcessResons = excess?.PayTypeOptionsForExcessAmount ?? []
  const showChangeTravelReason = ProductType === takeout && query.isjourney === '1'

  const state = reactive({
    payType: ExcessResons.find(({ IsSelected }) => IsSelected)?.Value ?? 0,
    changeTravelReason: '',
    failure: undefined as string | undefined,
  })
  const showReason = computed(() => ProductType !== takeout && state.payType !== selfPaid)
  const chooser = reasonChooser({ title: '超标原因', typedIds: [otherReason.ReasonId], askToType: '请输入' })
  const { hideLoading } = loadingMixin()
  const { submit } = submitMixin()
  const entries = useEntries()
  entries.keep(state, 'payType', 'changeTravelReason')
  entries.keep(chooser, 'selectedReasonId', 'textarea')

  async function getStandard() {
    if (ProductType === takeout) return entries.resume()
    state.failure = undefined
    Loading()
    const params = { ProductType: ProductType === flightChange ? flight : query.productType ?? '', ExternalId: ProcessInstanceId ?? '' }
    const { Resons = [] } = await $request({ apiName: GetOverStandardReson, params }).catch(async (error) => {
      state.failure = failureText(error)
      // His own words need no list.
      chooser.offer([otherReason])
      await entries.resume()
      throw error
    })
    hideLoading()
    const reasons = Resons.map(({ ResonId, Reson }) => ({ ReasonId: ResonId, Reason: Reson }))
    chooser.offer([...reasons, otherReason], chooser.selectedReasonId ?? reasons[0]?.ReasonId, chooser.textarea)
    await entries.resume()
  }
  onLoad(getStandard)

  function toHotelForm(resonId?: number, reson?: string) {
    const IsSupportPayForExcessAmount = state.payType === selfPaid
    const { HotelWriteOrderParmer: held } = GetSettings()
    if (held) changeSettings({ HotelWriteOrderParmer: { ...held, IsSupportPayForExcessAmount } })
    if (excess && !excess.IsBookable && !IsSupportPayForExcessAmount) {
      return void inform('根据贵司差标设置，您选择的酒店已超出标准，无法预订。')
    }
    navigateTo('/pages/hotel/writeOrder/writeOrder', { resonId: resonId ?? '', reson: reson ?? '' })
  }

  function toTrainForm(reason: object) {
    changeSettings({ selectedPassengerList: [], applyData: [] })
    if (query.type === '1') forward('modifyTrainData', '/pages/order3.0/train/modifyInfo/index', reason)
    else if (query.isGrabb === '1') forward('trainParams', '/pages/train/grabbWriteOrder/grabbWriteOrder', reason)
    else forward('trainParams', '/pages/train/writeOrder/writeOrder', reason)
  }

  async function payMeal() {
    if (!passes(!showChangeTravelReason || state.changeTravelReason, '请输入行程变更原因')) return
    const { serialNo = '' } = query
    const params = { orderSerialNo: serialNo, journeyChangeReason: state.changeTravelReason }
    const isTaken = await submit(() => $request({ apiName: WaimaiAddOverReason, params }))
    if (isTaken) navigateTo('/pages/payment/pay/pay', { productType: takeout, serialNo })
  }

  function book() {
    if (ProductType === takeout) return payMeal()
    if (!showReason.value) return toHotelForm()
    chooser.selectedReasonId ??= chooser.radioItems[0]?.ReasonId
    const chosen = chooser.choice()
    if (!chosen) return
    const { ReasonId: id, Reason, textarea: Reson = Reason } = chosen
    const road = flightRoads[query.lineType ?? '']
    if (ProductType === hotel) toHotelForm(id, Reson)
    else if (ProductType === train) toTrainForm({ Resonid: id, Reson })
    else if (ProductType === flight && road) forward(...road, { Resonid: id, Reson })
    else if (ProductType === flightChange) forward('PlaneModifyApply', '/pages/order3.0/flight/rebook/modifyApply', { ResonId: id, Reson })
  }

  return reactive({ ...toRefs(state), ProductType, ExcessResons, showReason, showChangeTravelReason, chooser, getStandard, book })
}
