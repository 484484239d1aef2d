import { computed, reactive, shallowReactive, toRefs, watch } from 'vue'
import { emitEvent, onEvent } from '@/kit/events'
import { currentPage, navigateTo, onShow, onUnload, pages, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import {
  costCenterCode,
  type CostGroup,
  type CostLine,
  type CostTrip,
  queryEnterpriseBelongApi,
} from '@/common/endpoints/costs/costModules'
import { Toast } from '@/common/feedback'
import { failureText, refusalText } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { passes } from '@/mixins/orderForm/passes'
import { applicable, choiceIn, type CostApplication, type CostPerson, tripOf, withChoices } from './costGroups'
import { asSelection, chosenCost, type CostChoice } from './handOver'

declare module '@/kit/events' {
  interface PageEvents {
    reloadSwiperItemHeight: void
  }
}

export interface CostHost {
  /** None while the form has no cost fields: they then count as loaded. */
  persons(): CostPerson[]
  instanceList?(): CostApplication[]
  /** For one of several on a page: whether its tab shows. */
  isActive?(): boolean
}

/** Every open form hears the picker's answer; it is meant for the one that opened it last. */
let asker: CostHost | undefined

/** Whether every required field is filled; the first gap is told. */
export const checkCostModuleRequire = (groups: CostGroup[]) => groups.every(({ type, isHide, placeholder, modelName, members }) => {
  const isGap = ({ isRequire, items }: CostLine) => isRequire && (type === 'input' ? !items[0]?.selectName : !items.length)
  const missing = isHide ? undefined : members.find(isGap)
  const owner = missing?.memberName ? `${missing.memberName}的` : ''
  const message = `${type === 'input' ? '请填写' : '请选择'}${owner}${placeholder || modelName}`
  return passes(!missing, message, modelName, missing?.memberName ?? '')
})

/** The enterprise's cost fields for a form's travellers. The store holds those of the form that shows. */
export function costModuleMixin(host: CostHost) {
  const page = usePage()
  const store = useCommonStore()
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

  function commit() {
    store.setCostModule(groups.value)
    store.setCostModuleLoad(state.isLoaded)
  }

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
      Object.assign(state, { data: data?.belongInfos ?? [], loading: false })
      loadedMark = timers.after(300, () => (state.isLoaded = true))
      emitEvent('reloadSwiperItemHeight')
    }
    catch (error) {
      if (!isWanted()) return
      Object.assign(state, { loading: false, hasFailed: true, failure: failureText(error) })
      Toast(refusalText(error))
    }
  }

  function retry() {
    if (state.hasFailed) void getData()
  }

  /** Those from before a reload, but for what he has chosen since. */
  function restore(choices: CostChoice[]) {
    for (const choice of choices) if (!choiceIn(state.changeData, choice.modelCode, choice.memberId)) updateData(choice)
  }

  function updateData(choice: CostChoice) {
    const earlier = choiceIn(state.changeData, choice.modelCode, choice.memberId)
    state.changeData = [...state.changeData.filter(one => one !== earlier), choice]
    if (choice.modelCode === costCenterCode) void getData()
  }

  function handleInput(selectName: string, { memberId, items }: CostLine, { modelCode }: CostGroup) {
    updateData({ modelCode, memberId, selected: [{ ...items[0], selectName }] })
  }

  function handleMemberClick(line: CostLine, { modelName, modelCode }: CostGroup) {
    const { memberId, items, canEdit, multiSelect, otherDept, isRequire } = line
    if (state.loading || !canEdit) return
    asker = host
    changeSettings({ isCostcenterBack: true, costModuleSelect: asSelection(items) })
    const tripExternalId = trips.find(trip => trip.memberId === memberId)?.tripExternalId ?? ''
    const query = { modelName, modelCode, memberId, isMultiSelect: multiSelect, otherDept, isRequire, tripExternalId }
    navigateTo('/pages/bill/costModule/select', query)
  }

  // Outside guests have no `CustomerId`: only their `Id` tells that one has taken another's place. The lines bear the names.
  const whoTravels = () => JSON.stringify([
    host.persons().map(({ CustomerId, Id, Name }) => [CustomerId || Id, Name]),
    host.instanceList?.().map(({ ProcessInstanceId }) => ProcessInstanceId),
  ])
  watch(whoTravels, getData, { immediate: true })

  const isInFront = () => currentPage() === page && (host.isActive?.() ?? true)
  function takeChoice() {
    // After a reload nobody knows who has asked.
    const choice = (asker ? asker === host : isInFront()) && chosenCost.take()
    if (!choice) return
    asker = undefined
    updateData(choice)
  }
  // A page that is put away under its picker comes back as another.
  onUnload(() => void (asker === host && (asker = undefined)))
  onEvent('handleSelectedBack', takeChoice)
  onShow(takeChoice)
  // A part of the page that comes late has missed that.
  if (page.isShown) takeChoice()
  watch([groups, () => state.isLoaded, isInFront], () => isInFront() && commit(), { immediate: true, flush: 'sync' })

  return reactive({
    ...toRefs(state),
    groups,
    showData: computed(() => groups.value.filter(({ isHide }) => !isHide)),
    retry,
    updateData,
    restore,
    handleInput,
    handleMemberClick,
    /** Whether the fields have come, and every required one is filled; the first gap is told. */
    check() {
      retry()
      commit()
      return passes(!state.loading, '请选择成本中心') && checkCostModuleRequire(groups.value)
    },
  })
}
export type Costs = ReturnType<typeof costModuleMixin>
