import { computed, reactive, toRefs, watch } from 'vue'
import { currentPage, pages, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { SyncApprovalInfo } from '@/common/endpoints/car/didi'
import { type CarStandard, type CarTypeGroup, ValidTravelStandard } from '@/common/endpoints/car/prices'
import { SubmitOrderNew } from '@/common/endpoints/car/submit'
import { inform, Toast } from '@/common/feedback'
import { whenKnown } from '@/common/members/answers'
import { productTypeConfig } from '@/common/products'
import { $request, messageOf } from '@/common/request'
import { changeSettings, GetSettings, isPrivileged } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { useIndexCarStore } from '@/common/store/indexCar'
import { endApplication } from '@/common/trip'
import { sumYuan } from '@/common/utils/money'
import { type Commitment, promise } from '@/mixins/common/commitment'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { passes } from '@/mixins/orderForm/passes'
import { tellOrderMayExist, underWayMixin } from '@/mixins/orderForm/submission'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import { isUnopposed, mayRide, noCarService, orderFailed, requestDidiOrder, skipsUsability, tellNotCalled } from './didiOrder'
import { oneTap } from '../oneTap'
import { pointOf } from '../ride'
import { keepCalledRide } from '../rideRecord'
import { rider } from '../rider'
import { openDidiPage } from './didiPage'
import { approvalParams, type Call, didiParams, needDidiApproval, orderParams, standardParams } from './requests'
import { calculateSelectedPrice, selfPayText } from './selection'
import type { TravelHost, TravelInformation } from './travelInformation'

/** `validateStep` */
export const stages = { none: 0, standard: 1, order: 2, calling: 3 }

export interface SubmitHost extends TravelHost {
  step: number
  mode: string
  validateStep: number
  selectedPriceList: CarTypeGroup[]
  unitedPricekey: string
  isCanSelfPay: boolean
  enterprisePay: number
  didiDelayTime: number
  /** False when the ride as it is now has no price. */
  demandPrices(): Promise<boolean>
  /** False when he has left the start, and goes back to choose another. */
  confirmStart(isMeant: () => boolean): Promise<boolean>
  goNext(): void
  takeVerdict(standard: CarStandard): void
  showErrorMsg(standard: CarStandard): void
}

/** The bar under the prices, and the way from the tap on its button to an order. */
export function bottomSubmitMixin(page: SubmitHost, travel: TravelInformation) {
  const own = usePage()
  const car = useIndexCarStore()
  const config = useConfigStore()
  const { checkNeedBindALiPay } = aliPayBindCheckMixin()
  const underWay = underWayMixin(productTypeConfig.car)
  const state = reactive({ showDidiBox: false })
  const summary = computed(() => calculateSelectedPrice(page.selectedPriceList))
  const isOpen = () => pages.includes(own)
  /** The enterprise pays this at most, and he the rest. */
  const limit = computed(() => page.isCanSelfPay && page.enterprisePay >= 0 ? page.enterprisePay : Infinity)
  const commitment = (): Commitment => ({
    ...summary.value.checkPriceCount && {
      车型: summary.value.cars,
      车费: summary.value.maxPrice,
      自付: Math.max(0, sumYuan(summary.value.maxPrice, -limit.value)),
    },
    ...travel.fields.commitment(),
  })
  let answerDidiBox: ((goesOn: boolean) => void) | undefined

  function checkOrderForm() {
    const { startPosition: start, endPosition: end } = page
    return passes(start.Name, '请选择出发地')
      && passes(end.Name, '请选择目的地')
      && passes(start.Name !== end.Name, '出发地和目的地不能相同')
      && passes(summary.value.checkPriceCount, '请选择至少1种车型')
  }

  const checkOrderConfig = async () => travel.fields.isPrivate || (
    isUnopposed(inChannel('withoutCars') && noCarService)
    && await mayRide()
    && await checkNeedBindALiPay()
    // They say for which rides a reason is wanted.
    && !!await whenKnown(getPublicConfigSetting, () => true)
    && isUnopposed(!skipsUsability() && page.bookInfoData.IsUsable === false && (page.bookInfoData.WarningMsg || noCarService))
  )

  const backToStepTwo = () => void (page.step = 2)
  watch(() => page.step, step => step !== 3 && (page.validateStep = stages.none), { flush: 'sync' })

  const isKnown = async () => await travel.fields.demandFields() && await page.demandPrices()

  /** Whether the ride may go out as he has seen it. */
  async function isReady(isKept: () => Promise<boolean>, isMeant: () => boolean): Promise<boolean> {
    // Only its verdict says whether a temporary ride needs an application, under which it is checked and priced anew.
    if (!await isKnown() || !await isKnown() || !isMeant()) return false
    if (!travel.checkTravelInfo()) {
      travel.open()
      return false
    }
    if (!checkOrderForm() || !await page.confirmStart(isMeant) || !await isKept()) return false
    // While he was asked, the prices may have run out.
    return summary.value.checkPriceCount ? isMeant() : isReady(isKept, isMeant)
  }

  /** Who has opened the travel information, or is asked there for what is missing, is about to change the ride too. */
  function ride() {
    const { startPosition, endPosition, activeUseTypeItem: { UseType, SceneType }, carPlatFormType, mode } = page
    const places = [startPosition, endPosition].map(place => `${place.Name} ${pointOf(place)}`)
    return [...places, UseType, SceneType, carPlatFormType, mode, !travel.isOpen || undefined]
  }

  const { tap, isWaiting } = oneTap(ride, async (isMeant) => {
    const isKept = promise(commitment, '呼叫')
    if (await checkOrderConfig() && await isReady(isKept, isMeant)) await submit().catch(tellFailure)
  })
  const handleCallCar = async () => void (checkOrderForm() && await tap())

  async function tellFailure(error: unknown) {
    // Without any error the user has been led to the sign-in or to the page about the network.
    const message = error !== undefined && (messageOf(error, orderFailed) || orderFailed)
    if (message) await (isOpen() ? inform(message) : Toast(message))
    backToStepTwo()
    if (error instanceof Error) throw error
  }

  async function submit() {
    const { checkPriceList: lines, isIncludeDidi, isOnlyDidi } = summary.value
    const call: Call = {
      ...travel.getTravelInfo(),
      useType: page.activeUseTypeItem,
      start: page.startPosition,
      end: page.endPosition,
      UseTime: car.carUseTimeInfo.timeVal,
      // A private ride can do without the booking information.
      riderName: page.bookInfoData.CustomerInfo?.Name || rider().Name,
      lines,
      UnitedPricekey: page.unitedPricekey,
    }
    // What he changed in it from now on would not go along.
    travel.close()
    page.goNext()
    page.validateStep = stages.standard
    const params = standardParams(call, isPrivileged() && !!config.appConfig.privilegeStaffShowTravelForm)
    const { Data } = await $request({ apiName: ValidTravelStandard, params, config: { notNeedAbort: true } })
    if (!isOpen()) return
    if (!Data?.IsBookable) return page.showErrorMsg(Data ?? {})
    page.takeVerdict(Data)
    if (!travel.checkTravelInfo()) {
      backToStepTwo()
      return travel.open()
    }
    page.validateStep = stages.order
    await (isOnlyDidi ? submitOrderDIDI(call) : submitOrderCommon(call, isIncludeDidi))
  }

  /** What DiDi has to know of the travel application, where it needs one. */
  async function getDidiApprovalInfo(call: Call) {
    if (!needDidiApproval(call)) return {}
    const { Data } = await $request({ apiName: SyncApprovalInfo, params: approvalParams(call, page.orderNo) })
    return { DdApprovalInfo: { ApprovalId: Data?.ApprovalId ?? '', RuleId: Data?.RuleGroups?.[0]?.RuleList?.[0]?.RuleId ?? '' } }
  }

  async function submitOrderDIDI(call: Call) {
    if (!GetSettings().rememberDidiNotShow && !await askToLeaveForDidi()) return backToStepTwo()
    const approval = await getDidiApprovalInfo(call)
    if (!isOpen()) return
    const params = { ...didiParams(call), ...approval }
    const address = await requestDidiOrder(params).catch(tellUnknownOutcome)
    backToStepTwo()
    if (!address) return
    if (currentPage() === own) openDidiPage(address, { isNewOrder: true })
    else tellNotCalled(params)
  }

  async function submitOrderCommon(call: Call, isIncludeDidi: boolean) {
    // Without DiDi's approval our own cars are called all the same.
    const approval = isIncludeDidi ? await getDidiApprovalInfo(call).catch(() => undefined) : undefined
    if (!isOpen()) return
    const reply = await underWay($request({ apiName: SubmitOrderNew, params: orderParams(call) })).catch(tellUnknownOutcome)
    if (!reply) return
    const orderNo = String(reply.Data.OrderSerialNo)
    const offer = { OrderSerialNoFromDoVa: orderNo, isIncludeDidi: !!approval, didiDelayTime: page.didiDelayTime }
    keepCalledRide({ OrderSerialNo: orderNo, didiOrderParams: { ...didiParams(call), ...approval, ...offer } })
    endApplication()
    Object.assign(page, { orderNo, validateStep: stages.calling })
    if (!isOpen()) Toast('订单已提交，请在行程中查看')
  }

  /** An order that got no reply may exist all the same; a refusal is passed on. */
  function tellUnknownOutcome(error: unknown) {
    if (error !== null) throw error
    backToStepTwo()
    tellOrderMayExist(productTypeConfig.car)
  }

  function askToLeaveForDidi() {
    state.showDidiBox = true
    return new Promise<boolean>(resolve => (answerDidiBox = resolve))
  }

  function closeDidiBox(goesOn = false) {
    state.showDidiBox = false
    answerDidiBox?.(goesOn)
  }

  function handleDidiShowConfirm(rememberDidiNotShow: boolean) {
    changeSettings({ rememberDidiNotShow })
    closeDidiBox(true)
  }

  return reactive({
    ...toRefs(state),
    travel,
    summary,
    enterprisePay: computed(() => page.enterprisePay),
    selfPay: computed(() => selfPayText(summary.value.minPrice, summary.value.maxPrice, limit.value)),
    handleCallCar,
    /** The call has begun. */
    isWaiting,
    closeDidiBox,
    handleDidiShowConfirm,
  })
}
export type SubmitBar = ReturnType<typeof bottomSubmitMixin>
