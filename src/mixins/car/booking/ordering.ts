import { computed } from 'vue'
import { inChannel } from '@/common/channels'
import { ValidateBookableFast } from '@/common/endpoints/car/booking'
import type { DidiOrderParams, Usability } from '@/common/endpoints/car/submit'
import { refusalText } from '@/common/refusals'
import { $request, type Reply } from '@/common/request'
import { useIndexCarStore } from '@/common/store/indexCar'
import { applicationNames } from '@/mixins/applications/trips'
import { type Commitment, promise } from '@/mixins/common/commitment'
import { submitMixin } from '@/mixins/common/pageRequests'
import type { Costs } from '@/mixins/costs/costModule'
import { type financeCostBelongMixin, noFinanceFields } from '@/mixins/orderForm/finance'
import { passes } from '@/mixins/orderForm/passes'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import type { pointsRideMixin } from '@/mixins/points/pointsRide'
import type { carDepartmentMixin } from '../order/department'
import { oneTap } from '../oneTap'
import { beginRide } from '../rideRecord'
import { checkAbnormal, isUnopposed, mayRide, noCarService, skipsUsability } from '../order/didiOrder'
import type { formApplications } from './applications'
import type { CarChoices } from './choices'
import type { carHandOver } from './handOver'

interface CarForm {
  applications: ReturnType<typeof formApplications>
  department: ReturnType<typeof carDepartmentMixin>
  finance: ReturnType<typeof financeCostBelongMixin>
  costs: Costs
  points: ReturnType<typeof pointsRideMixin>
  handOver: ReturnType<typeof carHandOver>
  carIsTravelBussiness(): number
  isInited(): boolean
  NeedTravelForm(): number
  isShowUseReason(): boolean
  areRowsDrawn(): boolean
}

/** The car form's checks, and the way from it to the page that sends the order. */
export function carOrdering(choices: CarChoices, form: CarForm) {
  const { applications, department, finance, costs, points, handOver } = form
  const store = useIndexCarStore()
  const { submit } = submitMixin()
  const { checkNeedBindALiPay } = aliPayBindCheckMixin()
  const isBusiness = () => form.carIsTravelBussiness() === 1
  const looksAtAccount = () => isBusiness() && !skipsUsability()
  const channelHasCars = () => isUnopposed(inChannel('withoutCars') && noCarService)

  function checkBusinessFields() {
    return passes(choices.hasScene, '用车场景不可选，禁止用车')
      && applications.checkApplyForm()
      && applications.checkChangeReason()
      && department.checkDepartment()
      && costs.check()
      && passes(!form.isShowUseReason() || choices.useReason, '请填写用车事由')
      && finance.checkBeLongCanSubmit()
  }

  /** Stores the order for the page that sends it. */
  function saveTcCarParams() {
    const tcCarParams: DidiOrderParams = {
      ...choices.orderFields({ reason: form.isShowUseReason(), changeReason: applications.asksChangeReason.value }),
      ...noFinanceFields,
      ...isBusiness() && {
        ...finance.financeFields(),
        DepartmentId: department.DepartmentId.value,
        ExternalBusinessOrderIds: form.NeedTravelForm() ? applications.applyId.value : [],
        CostCenterListV2: costs.groups,
      },
    }
    beginRide({ tcCarParams })
    return tcCarParams
  }

  /** Whether its row stays once it is known. */
  const showsDepartment = () => !finance.isOpenFinanceSystem || finance.isFinanceAsking

  /** What a tap commits him to. */
  const commitment = (): Commitment => ({
    手机号码: choices.contactPhone,
    ...isBusiness() && {
      用车场景: (choices.isDidi ? choices.currentDidiType?.RegulationName : choices.checkUserTypeItem?.UseTypeName) ?? '',
      出差申请: applicationNames(applications.instanceList.value),
      所属部门: department.DepartmentId.value && showsDepartment() ? department.DepartmentName.value : '',
      ...costs.commitment(),
      ...finance.financeCommitment(),
    },
  })

  const ride = () => [isBusiness(), choices.platformType, choices.useTypeKey, choices.SceneType, choices.currentDidiType?.RegulationId]
  /** The stored order, if all checks pass; the first gap is told. */
  const { tap: checkedOrder, isWaiting } = oneTap(ride, async (isMeant) => {
    const isKept = promise(commitment, '用车', form.areRowsDrawn() ? commitment() : {})
    if (choices.isOwn && !isBusiness() && !await points.checkPointsForRide()) return
    if (!channelHasCars() || !form.isInited() || !await choices.info.demand()) return
    if (isBusiness() && choices.isDidi && !await choices.knowsRegulations()) return
    if (isBusiness() && !(await mayRide() && await applications.demandApplication() && await department.demandDepartment())) return
    if (!await costs.demand()) return
    const isComplete = isMeant() && (!looksAtAccount() || checkAbnormal(choices.infoData))
      && passes(choices.isCanUse, '您有订单未支付，请尽快处理')
      && choices.hasFewOrders
      && choices.checkPhone()
      && (!isBusiness() || checkBusinessFields())
    if (!isComplete || !await isKept() || !isMeant()) return
    const order = saveTcCarParams()
    return (!choices.isOwn || !isBusiness() || await checkNeedBindALiPay()) && isMeant() ? order : undefined
  })

  const validateIsCanUseCar = async () => !!await checkedOrder()

  const validateIsCanUseCarPerson = async () => (isBusiness() || await points.checkPointsForRide('积分用车')) && channelHasCars()

  async function submitOrder() {
    const params = await checkedOrder()
    if (!params) return
    if (!choices.isOwn) return handOver.sendToDidi(params, form.NeedTravelForm())
    const isBookable = await submit(() => $request({ apiName: ValidateBookableFast, params })).catch((error?: Reply<Usability> | null) => {
      isUnopposed(error?.Data?.WarningMsg || refusalText(error))
    })
    if (isBookable) handleToTcCar()
  }

  /** The button of the home's tab. */
  async function sumbit() {
    store.endPlaceInfo = {}
    if (!await validateIsCanUseCarPerson() || !passes(!form.isShowUseReason() || choices.useReason, '请填写用车事由')) return
    await submitOrder()
  }

  function handleToTcCar(carInfo?: object) {
    handOver.gotoTcCar({ carInfo })
    store.endPlaceInfo = {}
  }

  return {
    isWaiting,
    /** The button looks disabled. */
    cptIsCanUse: computed(() =>
      !choices.isCanUse || !choices.hasFewOrders || !choices.hasScene || (looksAtAccount() && choices.infoData.IsUsable === false)),
    saveTcCarParams,
    validateIsCanUseCar,
    validateIsCanUseCarPerson,
    submitOrder,
    sumbit,
    handleToTcCar,
  }
}
