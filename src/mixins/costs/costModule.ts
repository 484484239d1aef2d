import { computed, nextTick, reactive, shallowReactive, toRefs, watch } from 'vue'
import { pages, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { isSameId } from '@/common/endpoint'
import {
  costCenterCode,
  type CostGroup,
  type CostItem,
  type CostLine,
  type CostTrip,
  queryEnterpriseBelongApi,
} from '@/common/endpoints/costs/costModules'
import { failureText, tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { personalRows } from '@/mixins/common/commitment'
import { passes } from '@/mixins/orderForm/passes'
import { pickerPage } from '@/mixins/pickers/picker'
import { applicable, choiceIn, type CostApplication, type CostPerson, tripOf, withChoices, withLists } from './costGroups'
import { asSelection, type CostChoice } from './handOver'

export interface CostHost {
  /** None while the form has no cost fields: they then count as loaded. */
  persons(): CostPerson[]
  instanceList?(): CostApplication[]
  /** Of one of several on a page. */
  name?: string
}

/** Whether every required field is filled; the first gap is told. */
export const checkCostModuleRequire = (groups: CostGroup[]) => groups.every(({ type, isHide, placeholder, modelName, members }) => {
  const isGap = ({ isRequire, items }: CostLine) => isRequire && (type === 'input' ? !items[0]?.selectName : !items.length)
  const missing = isHide ? undefined : members.find(isGap)
  const owner = missing?.memberName ? `${missing.memberName}的` : ''
  const message = `${type === 'input' ? '请填写' : '请选择'}${owner}${placeholder || modelName}`
  return passes(!missing, message, modelName, missing?.memberName ?? '')
})

/** The enterprise's cost fields for a form's travellers. */
export function costModuleMixin(host: CostHost) {
  const page = usePage()
  const timers = pageTimers()
  const state = shallowReactive({
    data: [] as CostGroup[],
    changeData: [] as CostChoice[],
    loading: false,
    hasFailed: false,
    failure: '',
    /** False from a query until shortly after its success. */
    isLoaded: true,
  })
  /** Those of the newest query. */
  let trips: CostTrip[] = []
  let loadedMark: ReturnType<typeof timers.after> | undefined

  /** What an order carries, hidden fields included. */
  const groups = computed(() => applicable(withChoices(state.data, state.changeData)))
  const showData = computed(() => groups.value.filter(({ isHide }) => !isHide))

  async function getData() {
    const { businessTripForTravelers } = GetSettings()
    const applications = host.instanceList?.() ?? []
    const queryTripList = trips = host.persons().map(person => tripOf(person, applications, state.changeData, businessTripForTravelers))
    const isWanted = () => trips === queryTripList && pages.includes(page)
    timers.stop(loadedMark)
    if (!trips.length) return void Object.assign(state, { data: [], loading: false, hasFailed: false, isLoaded: true })

    Object.assign(state, { loading: true, hasFailed: false, isLoaded: false })
    try {
      // Another form may be waiting for its own fields.
      const { data } = await $request({ apiName: queryEnterpriseBelongApi, params: { queryTripList }, config: { notNeedAbort: true } })
      if (!isWanted()) return
      Object.assign(state, { data: (data?.belongInfos ?? []).map(withLists), loading: false })
      loadedMark = timers.after(300, () => (state.isLoaded = true))
    }
    catch (error) {
      if (!isWanted()) return
      Object.assign(state, { loading: false, hasFailed: true, failure: failureText(error) })
      tellRefusal(error)
    }
  }

  function retry() {
    if (state.hasFailed) void getData()
  }

  /** For whoever checks or sends them: other people or applications have other fields. False once he was told why there are none. */
  async function demand() {
    retry()
    await nextTick()
    const isSettled = () => state.isLoaded || state.hasFailed
    if (!isSettled()) await new Promise<void>(resolve => watch(isSettled, () => resolve(), { once: true }))
    return !state.hasFailed
  }

  /** Those from before a reload, but for what he has chosen since. */
  function restore(choices: CostChoice[]) {
    for (const choice of choices) if (!choiceIn(state.changeData, choice.modelCode, choice)) updateData(choice)
  }

  function updateData(choice: CostChoice) {
    const earlier = choiceIn(state.changeData, choice.modelCode, choice)
    state.changeData = [...state.changeData.filter(one => one !== earlier), choice]
    if (choice.modelCode === costCenterCode) void getData()
  }

  function handleInput(selectName: string, { memberId, memberName, items }: CostLine, { modelCode }: CostGroup) {
    updateData({ modelCode, memberId, memberName, selected: [{ ...items[0], selectName }] })
  }

  function handleMemberClick(line: CostLine, { modelName, modelCode }: CostGroup) {
    const { memberId, memberName, items, canEdit, multiSelect, otherDept, isRequire } = line
    if (state.loading || !canEdit) return
    const tripExternalId = trips.find(trip => isSameId(trip.memberId, memberId))?.tripExternalId ?? ''
    const query = { modelName, modelCode, memberId, memberName, isMultiSelect: multiSelect, otherDept, isRequire, tripExternalId }
    openPicker(asSelection(items), query)
  }

  // Outside guests have no `CustomerId`: only their `Id` tells that one has taken another's place. The lines bear the names.
  const whoTravels = () => JSON.stringify([
    host.persons().map(({ CustomerId, Id, Name }) => [CustomerId || Id, Name]),
    host.instanceList?.().map(({ ProcessInstanceId }) => ProcessInstanceId),
  ])
  watch(whoTravels, getData, { immediate: true })

  const openPicker = pickerPage<CostChoice, CostItem[]>('/pages/bill/costModule/select', host.name ?? 'costs', updateData)

  return reactive({
    ...toRefs(state),
    groups,
    showData,
    /** What a tap commits him to, by its rows. */
    commitment: () => personalRows(showData.value.flatMap(({ modelName, members }) => members.map(({ memberName, items }) => {
      const chosen = items.map(({ selectName }) => selectName).join('、')
      return [`${memberName ? `${memberName}的` : ''}${modelName}`, chosen] as [string, string]
    }))),
    retry,
    demand,
    updateData,
    restore,
    handleInput,
    handleMemberClick,
    /** Whether the fields have come, and every required one is filled; the first gap is told. */
    check() {
      retry()
      return passes(!state.loading, '请选择成本中心') && checkCostModuleRequire(groups.value)
    },
  })
}
export type Costs = ReturnType<typeof costModuleMixin>
