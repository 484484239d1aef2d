import { computed, reactive } from 'vue'
import { filled } from '@/common/endpoint'
import type { TrainConfirmInfo } from '@/common/endpoints/train/bookingTypes'
import { Toast } from '@/common/feedback'
import { productTypeConfig, publicConfigKey } from '@/common/products'
import { getPublicConfigByKeys } from '@/mixins/member/enterpriseConfig'
import type { SeatMap } from './seatMap'
import type { TrainOrder } from './trainOrder'

const usualTexts: TrainConfirmInfo = {
  TrainConfirmTitle: '优先指定座位出票，若无票将转购其他坐席，并自动出票',
  TrainConfirmInfoList: [
    { ConfirmStage: 0, Tips: '推荐！占座成功率至少提高30%' },
    { ConfirmStage: 1, Tips: '不推荐！占座10分钟未确认将取消，取消3次当日无法购票' },
  ],
}

/** For each leg: whether a standing ticket will do, or else whether the booker is asked before the ticket is issued. */
export function confirmStageMixin(order: TrainOrder, seats: SeatMap) {
  const selectSeats = reactive([0, 1].map(() => ({ IsAcceptNoSeat: true, ConfirmStage: 0 })))
  const current = computed(() => selectSeats[seats.checkTripVal]!)
  /** Without tabs what shows is for both legs. */
  const hasTabs = () => order.trainIsTransfer && seats.hasSeatMap

  /** It holds for the connection too that may take the place of a direct train. */
  function change(to: Partial<typeof current.value>) {
    for (const setting of hasTabs() ? [current.value] : selectSeats) Object.assign(setting, to)
  }

  /** Only the booker's own account is asked. A grab has none of these rows. */
  const offersConfirmation = computed(() => order.is12306Account && !order.grabTicketVO.IsGrabOrder)

  const checkNoSeat = () => change({ IsAcceptNoSeat: !current.value.IsAcceptNoSeat, ConfirmStage: 0 })

  function checkConfirmStage() {
    if (current.value.IsAcceptNoSeat) Toast('您已接受无座，不建议中断出票流程')
    else change({ ConfirmStage: 1 - current.value.ConfirmStage })
  }

  /** `isOwn`: the user has chosen already. */
  async function getPublicConfig(isOwn: () => boolean) {
    const ConfigType = publicConfigKey.trainNoSeatDefaultNoCheck
    const configs = await getPublicConfigByKeys([{ ConfigType, ProductType: productTypeConfig.train }])
    if (configs?.has(ConfigType) && !isOwn()) for (const setting of selectSeats) setting.IsAcceptNoSeat = false
  }

  const texts = computed((): TrainConfirmInfo => {
    const info = filled((order.trainIsTransfer ? order.trains[seats.checkTripVal] : order.submitInfoData)?.TrainConfirmInfo) ?? usualTexts
    const [first, second] = order.heads.map(({ seatName }) => seatName)
    if (seats.hasSeatMap || !first || !second || first === second) return info
    return { ...info, TrainConfirmTitle: info.TrainConfirmTitle?.replace(first, () => `${first}和${second}`) }
  })

  return reactive({
    selectSeats,
    current,
    TrainConfirmInfo: texts,
    TicketsLeft: computed(() => order.trains[seats.checkTripVal]?.TicketsLeft ?? 0),
    checkNoSeat,
    checkConfirmStage,
    offersConfirmation,
    wishOf(leg: number) {
      const { IsAcceptNoSeat, ConfirmStage } = hasTabs() ? selectSeats[leg]! : current.value
      return { IsAcceptNoSeat, ConfirmStage: offersConfirmation.value ? ConfirmStage : 0 }
    },
    getPublicConfig,
  })
}
export type ConfirmStage = ReturnType<typeof confirmStageMixin>
