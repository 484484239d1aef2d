import { computed, reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { navigateTo, onLoad, type PageAddress, usePage } from '@/kit/page'
import { WaimaiAddOverReason } from '@/common/endpoints/meals/takeout'
import { GetOverStandardReson } from '@/common/endpoints/member/travelStandard'
import { inform } from '@/common/feedback'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { productTypeConfig } from '@/common/products'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { chosenChange } from '@/mixins/change/flight'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'
import { passes } from '@/mixins/orderForm/passes'
import { reasonChooser } from '@/mixins/orderForm/reasonChooser'
import { cabinAbroad, type ChosenFlight, chosenFlights } from '@/mixins/flight/handOver'
import { bookedTrain, type BookedTrain, toChangeApplication, trainChange } from '@/mixins/train/handOver'

const { hotel, flight, flight_wf: flightChange, train, takeout } = productTypeConfig
const otherReason = { ReasonId: 99, Reason: '其他原因' }
/** `Value` of the option by which the traveller pays the excess, and so owes no reason. */
const selfPaid = 1

/** By `lineType`: the cabin that takes the reason, and the page that follows. */
const flightRoads: Partial<Record<string, [leg: 'out' | 'back', address: PageAddress]>> = {
  0: ['out', '/pages/flight/writeOrderDc/writeOrder?lineType=0'],
  1: ['out', '/pages/flight/list/list?lineType=2'],
  2: ['back', '/pages/flight/writeOrderWf/writeOrder?lineType=2'],
}
const abroad = '3'

/** Asks why a booking goes beyond the travel standard, and leads on to its form. */
export function OverStandardPage() {
  const { query } = usePage()
  const ProductType = Number(query.productType) || 0
  const { ProcessInstanceId } = GetSettings()
  const room = bookedRoom.take()
  const excess = ProductType === hotel && room?.IsSupportPayForExcessAmount ? room : undefined
  const ExcessResons = excess?.PayTypeOptionsForExcessAmount ?? []
  const showChangeTravelReason = ProductType === takeout && query.isjourney === '1'

  const [flights, ticket, change] = [chosenFlights.take(), cabinAbroad.take(), chosenChange.take()]
  const [bookedTicket, changedTicket] = [bookedTrain.take(), trainChange.take()]

  const state = reactive({
    payType: ExcessResons.find(({ IsSelected }) => IsSelected)?.Value ?? 0,
    changeTravelReason: '',
    failure: undefined as string | undefined,
  })
  const showReason = computed(() => ProductType !== takeout && state.payType !== selfPaid)
  const chooser = reasonChooser({ title: '超标原因', typedIds: [otherReason.ReasonId], askToType: '请输入' })
  const { submit } = submitMixin()
  const entries = useEntries()
  entries.keep(state, 'payType', 'changeTravelReason')
  entries.keep(chooser, 'selectedReasonId', 'textarea')

  async function getStandard() {
    if (ProductType === takeout) return entries.resume()
    state.failure = undefined
    const params = { ProductType: ProductType === flightChange ? flight : query.productType ?? '', ExternalId: ProcessInstanceId ?? '' }
    const { Resons = [] } = await covering(() => $request({ apiName: GetOverStandardReson, params })).catch(async (error) => {
      state.failure = failureText(error)
      // His own words need no list.
      chooser.offer([otherReason])
      await entries.resume()
      throw error
    })
    const reasons = Resons.map(({ ResonId, Reson }) => ({ ReasonId: ResonId, Reason: Reson }))
    chooser.offer([...reasons, otherReason], chooser.selectedReasonId ?? reasons[0]?.ReasonId, chooser.textarea)
    await entries.resume()
  }
  onLoad(getStandard)

  function toHotelForm(resonId?: number, reson?: string) {
    const IsSupportPayForExcessAmount = state.payType === selfPaid
    if (excess && !excess.IsBookable && !IsSupportPayForExcessAmount) {
      return void inform('根据贵司差标设置，您选择的酒店已超出标准，无法预订。')
    }
    bookedRoom.give(room && { ...room, IsSupportPayForExcessAmount }, () =>
      navigateTo('/pages/hotel/writeOrder/writeOrder', { resonId: resonId ?? '', reson: reson ?? '' }))
  }

  function toTrainForm(reason: Pick<BookedTrain, 'Resonid' | 'Reson'>) {
    if (query.type === '1') return toChangeApplication({ ...changedTicket, ...reason })
    const form = query.isGrabb === '1' ? '/pages/train/grabbWriteOrder/grabbWriteOrder' : '/pages/train/writeOrder/writeOrder'
    bookedTrain.give(bookedTicket && { ...bookedTicket, ...reason }, () => navigateTo(form))
  }

  function toFlightForm(reason: Pick<ChosenFlight, 'Resonid' | 'Reson'>) {
    const [leg, address] = flightRoads[query.lineType ?? ''] ?? []
    if (leg) chosenFlights.give({ ...flights, [leg]: { ...flights?.[leg], ...reason } }, () => navigateTo(address!))
    else if (query.lineType === abroad) {
      cabinAbroad.give({ ...ticket, ...reason }, () => navigateTo('/pages/flight/writeOrderInternational/writeOrder'))
    }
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
    if (ProductType === hotel) toHotelForm(id, Reson)
    else if (ProductType === train) toTrainForm({ Resonid: id, Reson })
    else if (ProductType === flight) toFlightForm({ Resonid: id, Reson })
    else if (ProductType === flightChange) {
      chosenChange.give(change && { ...change, ResonId: id, Reson }, () => navigateTo('/pages/order3.0/flight/rebook/modifyApply'))
    }
  }

  return reactive({ ...toRefs(state), ProductType, ExcessResons, showReason, showChangeTravelReason, chooser, getStandard, book })
}
