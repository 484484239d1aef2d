import { computed, reactive, toRefs } from 'vue'
import { onLoad, onShow } from '@/kit/page'
import { HaveMileage, mileageStates, ResetMileage, StartMileage, UpdateMileage } from '@/common/endpoints/car/mileage'
import { Confirm, Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { failureText } from '@/common/refusals'
import { $request, messageOf } from '@/common/request'
import { changeSettings, GetSettings, shownSettings, takeSetting } from '@/common/settings'
import { chooseApplications, takeApplications, type TravelApplyBill } from '@/mixins/applications/handOver'
import { submitMixin } from '@/mixins/common/pageRequests'
import { costModuleMixin } from '@/mixins/costs/costModule'
import { isSignedIn } from '@/mixins/mileage/journey'
import { mileageSetup, signedInMember } from './mileageSetup'
import { mileageTrip } from './mileageTrip'

const ownCar = 72
const required = 2

export function MileageRecordPage() {
  const setup = mileageSetup()
  const trip = mileageTrip()
  const { record } = trip
  const state = reactive({ applications: [] as TravelApplyBill[], canStart: false, failure: undefined as string | undefined })

  const costs = costModuleMixin({
    persons() {
      const CustomerId = shownSettings.value.MemberInfo?.MemberId
      // A trip keeps what it has begun with.
      return CustomerId && !record.value ? [{ CustomerId, Id: 0 }] : []
    },
    instanceList: () => state.applications,
  })

  const linkOf = ([first]: TravelApplyBill[]) => ({ tripApplyId: first?.BusinessNo ?? '', tripApplyName: first?.BusinessTripReason ?? '' })
  const tripApplyName = computed(() => (record.value ?? linkOf(state.applications)).tripApplyName)

  function clearTrip() {
    record.value = undefined
    state.applications = []
    changeSettings({ applyData: [] })
  }

  const runningTrip = async () => (await $request({ apiName: HaveMileage, params: { userId: signedInMember().userId } })).data

  async function queryTrip() {
    Object.assign(state, { canStart: false, failure: undefined })
    const data = await runningTrip().catch((error) => {
      if (error !== undefined) state.failure = failureText(error)
      throw error
    })
    if (data) record.value = data
    else clearTrip()
    trip.isConfirming.value = data?.status === mileageStates.ended
    state.canStart = true
  }

  async function takeApplication(applications: TravelApplyBill[]) {
    const running = record.value
    if (running) {
      await $request({ apiName: UpdateMileage, params: { ...running, ...linkOf(applications) } })
      Object.assign(running, linkOf(applications))
    }
    state.applications = applications
  }

  async function takeChoice() {
    const isFromCostField = takeSetting('isCostcenterBack')
    const applications = isFromCostField ? undefined : takeApplications()
    if (!isFromCostField && !applications) return queryTrip()
    state.canStart = true
    if (applications) await takeApplication(applications)
  }

  // Marks that another form has left would hide a running trip.
  onLoad(() => void changeSettings({ isCostcenterBack: false, isTirpBack: false }))
  onShow(() => isSignedIn() && Promise.all([setup.workCode(), setup.loadRules(), takeChoice()]))

  function chooseApplication() {
    const { userId: CustomerId, memberName: Name } = signedInMember()
    const NeedTravelForm = setup.NeedTravelForm.value
    const trip = { TravelPassengerList: [Name], PassengerMemberIdList: [CustomerId], ProductType: ownCar }
    globalData.externalParam = { ...trip, IsAll: false, departDate: '', ExternalIdList: [], TicketModel: 0 }
    const query = { productType: ownCar, needTravelBill: NeedTravelForm, iscanchangetravel: false }
    chooseApplications([{ Name, CustomerId, NeedTravelForm }], query)
  }

  /** A start that got no reply may have begun a trip. */
  let mayHaveStarted = false
  const start = () => trip.step('start', async () => {
    if (mayHaveStarted) record.value = await runningTrip() ?? undefined
    mayHaveStarted = false
    if (record.value) return
    const link = linkOf(state.applications)
    // Whether he needs an application is not known yet.
    if (setup.needFailure.value) await setup.loadNeed()
    if (setup.needFailure.value) return Toast(setup.needFailure.value)
    if (setup.NeedTravelForm.value === required && !(link.tripApplyId && link.tripApplyName)) return void Confirm('提示', '请选择出差申请单', '确定')
    if (!costs.isLoaded) return void Confirm('提示', '请选择成本中心后开始行程', '确定')
    if (!costs.check()) return
    const reminder = setup.rules.value.join('\n')
    if (reminder) await Confirm('温馨提醒', reminder, '知道了')
    const jobNo = await setup.workCode()
    const placeId = await trip.locate()
    if (!placeId) return
    const { departmentName } = GetSettings()
    const params = { ...signedInMember(), ...link, jobNo, departmentName, costCenterListV2: costs.groups, placeId }
    const { data } = await $request({ apiName: StartMileage, params }).catch((error) => {
      mayHaveStarted = error === null
      throw error
    })
    record.value = data
  })

  const { submit } = submitMixin()
  async function reset() {
    if (trip.busy.value || !(await Confirm('提示', '重置后不可恢复，是否确认重置', '确认重置', '取消', true)).confirm) return
    const send = () => $request({ apiName: ResetMileage, params: { mileageId: record.value!.id } })
      .catch(error => Promise.reject(error && { message: messageOf(error) || '重置失败' }))
    if (!await submit(send, '加载中')) return
    clearTrip()
    Toast('重置完成')
  }

  const retry = () => Promise.all([queryTrip(), setup.loadNeed(), setup.loadRules(), costs.retry()])

  return reactive({ ...setup, ...trip, ...toRefs(state), costs, tripApplyName, chooseApplication, start, reset, retry })
}
