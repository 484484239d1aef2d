import { computed, reactive, ref, toRef, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { inChannel } from '@/common/channels'
import { openCustomerService } from '@/common/customerService'
import type { CarBookingInfo, DidiRegulation } from '@/common/endpoints/car/prices'
import { agrees } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { shownSettings, isPrivileged } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { applicationNames } from '@/mixins/applications/trips'
import type { Commitment } from '@/mixins/common/commitment'
import { costModuleMixin } from '@/mixins/costs/costModule'
import { need } from '@/mixins/orderForm/applicationRules'
import { tripHold } from '@/mixins/orderForm/firstShow'
import { passes } from '@/mixins/orderForm/passes'
import { contactPhoneMixin } from '../contactPhone'
import { rider } from '../rider'
import { type ApplicationsHost, carApplicationsMixin } from './applications'
import { carDepartmentMixin } from './department'

export interface TravelFieldsHost extends ApplicationsHost {
  /** Tells its drafts from those of the page's other form. */
  name: string
  bookInfoData(): Partial<CarBookingInfo>
  /** The form is the one in use. It sets itself up when that first holds. */
  isActive(): boolean
  /** Undefined while the use type is unknown. */
  isPrivate(): boolean | undefined
  /** DiDi's rules to choose from; nothing when DiDi takes no part. */
  regulations(): DidiRegulation[] | undefined
  isReasonRequired(): boolean
  /** The service may be about to want more of him. */
  isChecking?(): boolean
  /** What the user reads while the cost fields have not come. */
  costsPendingText: string
  onSetUp?(): void
}

export const handleContactService = () => openCustomerService({ productType: productTypeConfig.car })

async function tellNoRegulation() {
  const confirm = await agrees('获取不到滴滴用车制度，无法使用滴滴用车，请联系在线客服为您处理。', '在线客服')
  if (confirm) await handleContactService()
}

/** What every car form asks of a business ride: rule, reason, application, phone, department and cost fields. */
export function travelFieldsMixin(host: TravelFieldsHost) {
  const state = reactive({
    typedPhone: undefined as string | undefined,
    typedReason: '',
  })
  // Whatever is asked or opened from here is for the ride of the form that shows.
  const trip = useTrip()
  watch(() => host.isActive() ? host.isPrivate() : undefined, (isPrivate) => {
    if (isPrivate !== undefined) trip.bookingMethod = Number(!isPrivate)
  }, { immediate: true, flush: 'sync' })
  const isSetUp = ref(false)
  watch(host.isActive, (isActive) => {
    if (!isActive || isSetUp.value || inChannel('withoutCars')) return
    isSetUp.value = true
    host.onSetUp?.()
  }, { immediate: true, flush: 'sync' })
  const isBusiness = () => isSetUp.value && host.isPrivate() === false
  const isReasonRequired = computed(() => !host.isPrivate() && host.isReasonRequired())
  const useReason = computed({
    get: () => isReasonRequired.value ? state.typedReason : '',
    set: text => (state.typedReason = text),
  })
  /** Privileged staff are asked for no application that is optional. */
  const NeedTravelForm = computed(() => {
    const level = host.isPrivate() ? need.none : host.NeedTravelForm()
    return isPrivileged() && level === need.optional ? need.none : level
  })
  const department = carDepartmentMixin(isBusiness, `${host.name}.department`)
  const applications = carApplicationsMixin({ ...host, NeedTravelForm: () => NeedTravelForm.value }, `${host.name}.applications`)
  const costs = costModuleMixin({
    persons: () => isBusiness() ? [rider()] : [],
    instanceList: () => applications.instanceList.value,
    name: `${host.name}.costs`,
  })
  const kept = draft(host.name, () => ({ typedPhone: state.typedPhone, useReason: state.typedReason, costs: costs.changeData }))()
  state.typedPhone = kept?.typedPhone
  const phone = contactPhoneMixin(toRef(state, 'typedPhone'), () => host.bookInfoData().LastContacterPhone)
  state.typedReason = kept?.useReason ?? ''
  costs.restore(kept?.costs ?? [])

  /** For whoever sends a ride: what the service says of it. */
  async function demandFields() {
    if (!isBusiness()) return true
    return await applications.demandApplication() && await department.demandDepartment() && await costs.demand()
  }

  const isTripAsked = tripHold(() => isBusiness()
    && (costs.loading || department.isFindingDepartment.value || applications.isFindingApplication.value || !!host.isChecking?.()))

  const hidesDepartment = () => shownSettings.value.openFinanceSystem === 1

  /** What a tap commits him to, by these rows. */
  const commitment = (): Commitment => ({
    手机号码: phone.contactPhone.value,
    ...isBusiness() && {
      出差申请: applicationNames(applications.instanceList.value),
      所属部门: department.DepartmentId.value && !hidesDepartment() ? department.DepartmentName.value : '',
      ...costs.commitment(),
    },
  })

  /** The first gap is told. */
  function checkFields() {
    if (host.isPrivate()) return phone.checkPhone()
    if (host.regulations()?.length === 0) {
      void tellNoRegulation()
      return false
    }
    costs.retry()
    return passes(!isReasonRequired.value || useReason.value.trim(), '请填写用车事由')
      && applications.checkApplyForm()
      && phone.checkPhone()
      && department.checkDepartment()
      && passes(costs.isLoaded, host.costsPendingText)
      && costs.check()
  }

  return reactive({
    ...toRefs(state),
    ...phone,
    ...department,
    ...applications,
    costs,
    isPrivate: computed(() => !!host.isPrivate()),
    RegulationList: computed(host.regulations),
    isReasonRequired,
    useReason,
    NeedTravelForm,
    // A row that is usually hidden shows while its value is demanded and missing.
    showsDepartment: computed(() => !hidesDepartment() || !department.DepartmentId.value),
    isTripAsked,
    demandFields,
    commitment,
    checkFields,
    setReason: (text: string) => (useReason.value = text),
  })
}
export type TravelFields = ReturnType<typeof travelFieldsMixin>
