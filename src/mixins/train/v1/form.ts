import { computed, reactive, toRefs } from 'vue'
import type { GrabSpeed } from '@/common/endpoints/train/firstForm'
import { productTypeConfig } from '@/common/products'
import { bookingValidationMixin } from '@/mixins/orderForm/v1/bookingValidation'
import { trainStandardMixin } from '@/mixins/orderForm/v1/tickets'
import { keepTrainEntries } from '../order/entries'
import { seatMapMixin } from '../order/seatMap'
import { trainOrderMixin } from '../order/trainOrder'
import { signedInAccount } from '../rail/signedInAccount'
import { getPrice } from './prices'

export type Variant = 'plain' | 'finance' | 'grab'

/** What every concern of the first generation's train form works on. */
export function firstFormMixin(variant: Variant) {
  const isGrab = variant === 'grab'
  const terms = { isFinance: variant === 'finance', isChargedAsOne: variant !== 'plain' }
  const kit = bookingValidationMixin({ productType: productTypeConfig.train, ...terms })
  const order = trainOrderMixin()
  kit.isRailAccount = () => order.is12306Account
  kit.needed.push(signedInAccount(order))
  const state = reactive({
    isAcceptNoseat: true,
    /** The reason for the trip. */
    items: '',
    grabTicketSelect: undefined as GrabSpeed | undefined,
  })

  const info = computed(() => order.submitInfoData)
  const standard = trainStandardMixin(kit, {
    passengers: () => order.passengerList,
    seat: () => order.legs[0],
    topspeedTicketId: () => order.TopspeedTicketId,
  })
  const seats = seatMapMixin({
    layouts: () => [isGrab ? [] : info.value.SeatInfoList ?? []],
    // One row shows even before there is a passenger.
    travellerCount: () => order.passengerList.length || 1,
    dropsLastTapped: true,
  })

  kit.keepFields(state, ['isAcceptNoseat'])
  kit.keepFields(state, ['items'])
  kit.keep('speed', () => state.grabTicketSelect?.GrabSpeedLevel, (level) => {
    const speeds = info.value.GrabTicketInfo?.GrabSpeedLevelInfo
    state.grabTicketSelect = speeds?.find(({ GrabSpeedLevel }) => GrabSpeedLevel === level) ?? state.grabTicketSelect
  })
  keepTrainEntries(kit, order, seats, standard.checkTrainTravelStandard)

  const priceDetail = computed(() => {
    const { TrainInfo, FreeCheckPriceInfo: charge, ServicePriceModel: fee } = info.value
    const topspeed = order.topspeedTicketInfo?.IsSelected ? order.topspeedTicketInfo : undefined
    const extras = isGrab ? { speed: state.grabTicketSelect ?? {} } : { topspeed, charge, fee }
    return getPrice({ count: order.passengerList.length, fare: TrainInfo?.SalesPrice ?? 0, ...extras })
  })

  return reactive({
    ...toRefs(state),
    variant,
    isGrab,
    kit,
    order,
    standard,
    seats,
    info,
    reason: order.reason,
    isRender: computed(() => !!info.value.TrainInfo),
    /** A grab is charged to one cost centre; it has to be chosen unless the booker's only department is that. */
    choosesCostCenter: computed(() => !!info.value.HasProject || (info.value.DepartmentInfoList?.length ?? 0) > 1),
    priceDetail,
  })
}
export type FirstForm = ReturnType<typeof firstFormMixin>
