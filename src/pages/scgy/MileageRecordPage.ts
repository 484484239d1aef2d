import { computed, reactive, toRefs, watch } from 'vue'
import { currentPage, onHide, onLoad, onShow } from '@/kit/page'
import { ResetMileage, StartMileage, UpdateMileage } from '@/common/endpoints/car/mileage'
import { agrees, Confirm, inform, Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { applicationRow, type TravelApplyBill } from '@/mixins/applications/handOver'
import { applicationName } from '@/mixins/applications/trips'
import { promise } from '@/mixins/common/commitment'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'
import { costModuleMixin } from '@/mixins/costs/costModule'
import { isSignedIn } from '@/mixins/mileage/journey'
import { need } from '@/mixins/orderForm/applicationRules'
import { rowsHold } from '@/mixins/orderForm/firstShow'
import { mileageSetup, signedInMember } from './mileageSetup'
import { applicationOf, mileageTrip } from './mileageTrip'

const ownCar = 72

export function MileageRecordPage() {
  const setup = mileageSetup()
  const trip = mileageTrip()
  const { record, canStart } = trip
  const state = reactive({
    applications: [] as TravelApplyBill[],
    /** The trip that has begun with them. */
    tripId: 0,
  })

  const costs = costModuleMixin({
    persons() {
      const CustomerId = shownSettings.value.MemberInfo?.MemberId
      // A trip keeps what it has begun with.
      return CustomerId && !record.value ? [{ CustomerId, Id: 0 }] : []
    },
    instanceList: () => state.applications,
  })

  const linkOf = ([first]: TravelApplyBill[]) => ({ tripApplyId: first?.BusinessNo ?? '', tripApplyName: applicationName(first) })
  const tripApplyName = computed(() => applicationOf(record.value ?? linkOf(state.applications)))

  // What he chooses belongs to the next trip, until that is over; it may have ended while the app was closed.
  watch(record, trip => trip && (state.tripId = trip.id))
  watch(() => canStart.value && !record.value && !!state.tripId, isOver => isOver && Object.assign(state, { applications: [], tripId: 0 }))

  /** The trip stands still while he chooses a value for a cost field. */
  let isFromCostField = false
  onHide(() => void (isFromCostField = currentPage()?.route === 'pages/bill/costModule/select'))

  /** The trip has still to be told. */
  let chosen: TravelApplyBill[] | undefined
  const openApplications = applicationRow(applications => (state.applications = chosen = applications))

  async function takeChoice() {
    // The service takes the trip as a whole: a point, or its very start, may have got no reply.
    if (!isFromCostField || !canStart.value) await trip.load()
    const link = chosen && linkOf(chosen)
    const running = record.value
    chosen = undefined
    if (!link || !running) return
    const update = $request({ apiName: UpdateMileage, params: { ...running, ...link } })
    await trip.attempt(update, () => String(record.value?.tripApplyId) === link.tripApplyId)
    Object.assign(running, link)
  }

  const entries = useEntries()
  entries.keep(state, 'applications', 'tripId')
  entries.keepAs('costs', () => costs.changeData, costs.restore)
  onLoad(entries.resume)
  onShow(() => isSignedIn() && takeChoice())

  function chooseApplication() {
    const { userId: CustomerId, memberName: Name } = signedInMember()
    const NeedTravelForm = setup.need.value
    const query = { productType: ownCar, needTravelBill: NeedTravelForm, iscanchangetravel: false }
    const travellers = [{ Name, CustomerId, NeedTravelForm }]
    openApplications({ travellers, trip: { ProductType: ownCar }, chosen: state.applications }, query)
  }

  const start = () => trip.step('start', async () => {
    const link = linkOf(state.applications)
    const isKept = promise(costs.commitment, '出发', areRowsDrawn.value ? costs.commitment() : {})
    if (!await setup.need.demand()) return
    if (setup.need.value === need.required && !(link.tripApplyId && link.tripApplyName)) return void inform('请选择出差申请单', '确定')
    if (!costs.isLoaded) return void inform('请选择成本中心后开始行程', '确定')
    if (!costs.check()) return
    const reminder = setup.rules.value?.rules?.join('\n')
    if (reminder) await Confirm('温馨提醒', reminder, '知道了')
    if (!await setup.employee.demand() || !await isKept()) return
    const placeId = await trip.locate()
    if (!placeId || !await isKept()) return
    const { WorkCode: jobNo = '', DepartmentName = '' } = setup.employee.value ?? {}
    // The first is missing until a home page has loaded.
    const departmentName = GetSettings().departmentName || DepartmentName
    const params = { ...signedInMember(), ...link, jobNo, departmentName, costCenterListV2: costs.groups, placeId }
    // After a refusal the trip that shows is another one, which he has to hear.
    const reply = await trip.attempt($request({ apiName: StartMileage, params }), refusal => refusal === null && !!record.value)
    if (reply) record.value = reply.data
  })

  const { submit } = submitMixin()
  async function reset() {
    const params = { mileageId: record.value!.id }
    if (trip.busy.value || !await agrees('重置后不可恢复，是否确认重置', '确认重置')) return
    const send = () => trip.attempt($request({ apiName: ResetMileage, params }), () => !record.value).catch((error) => {
      throw error && { message: failureText(error, '重置失败') }
    })
    if (!await submit(send, '加载中')) return
    record.value = undefined
    Toast('重置完成')
  }

  const retry = () => Promise.all([trip.load(), setup.need.load(), setup.rules.load(), costs.retry()])

  /** Whoever is on his way sees the trip at once. */
  const { areRowsDrawn, ...hold } = rowsHold(() => !record.value && (setup.need.isUnderWay || costs.loading))

  return reactive({ ...setup, ...trip, ...toRefs(state), ...hold, costs, tripApplyName, chooseApplication, start, reset, retry })
}
