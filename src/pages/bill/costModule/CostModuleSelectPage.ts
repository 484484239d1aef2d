import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { currentPage, navigateBack, onLoad, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { isSameId } from '@/common/endpoint'
import { type CostItem, projectCenterCode, queryEnterpriseBelongPageApi } from '@/common/endpoints/costs/costModules'
import { publicConfigKey } from '@/common/products'
import { $request } from '@/common/request'
import { addProjectMixin } from '@/mixins/costs/addProject'
import { asSelection, type CostChoice } from '@/mixins/costs/handOver'
import { pageListMixin } from '@/mixins/lists/pageList'
import { getPublicConfigByKeys } from '@/mixins/member/enterpriseConfig'
import { takeAskedRow } from '@/mixins/pickers/picker'

const pageSize = 20

/** One or several values of a cost field, for one traveller. */
export function CostModuleSelectPage() {
  const page = usePage()
  const { modelName = '', modelCode = '', memberId = '', memberName, tripExternalId = '' } = page.query
  const isOn = (flag: string) => page.query[flag] === 'true'
  const isMultiSelect = isOn('isMultiSelect')
  const isProject = modelCode === projectCenterCode
  const timers = pageTimers()
  const { add, ...newProject } = addProjectMixin()
  const state = reactive({ keyword: '', selected: [] as CostItem[], showAddProject: false, isAdding: false })
  const { current, answer } = takeAskedRow<CostChoice, CostItem[]>()
  const kept = draft('ticks', (): CostItem[] => asSelection([...state.selected, ...awaited]))()
  /** The service lists these first. */
  let defaultSelected = kept ?? current ?? []
  /** Those of them that are ticked once they appear: a search must not bring back what the user has changed. */
  let awaited = defaultSelected
  /** Those that are still awaited then are no longer offered. */
  let isListed = false
  let waiting: ReturnType<typeof timers.after> | undefined

  const among = (items: CostItem[]) => ({ id }: CostItem) => items.some(item => isSameId(item.id, id))

  const { list, next, reload } = pageListMixin<CostItem>('id', async (currentIndex) => {
    const name = state.keyword
    const field = { memberId, modelCode, otherDept: isOn('otherDept'), tripExternalId }
    const params = { ...field, name, currentIndex, pageSize, selectedList: name ? [] : defaultSelected }
    const { data } = await $request({ apiName: queryEnterpriseBelongPageApi, params })
    const rows = data?.list ?? []
    if (currentIndex === 1) {
      // Who searches before the first list has come has not taken them back.
      const known = name && !isListed ? awaited : rows.filter(among(awaited))
      state.selected.push(...known)
      awaited = awaited.filter(item => !among(known)(item))
      isListed ||= !name
    }
    const total = data?.total ?? 0
    return { rows, total, isLast: !rows.length || currentIndex * pageSize >= total }
  })

  function getData() {
    list.clear()
    return reload()
  }

  async function getEnterpriseConfigList() {
    const configs = await getPublicConfigByKeys([{ ConfigType: publicConfigKey.canAddProject, ProductType: 0 }])
    state.showAddProject = configs?.get(publicConfigKey.canAddProject) === '1'
  }
  onLoad(getData)
  onLoad(getEnterpriseConfigList)

  function onSearch(keyword: string) {
    timers.stop(waiting)
    waiting = timers.after(200, () => {
      if (keyword === state.keyword) return
      state.keyword = keyword
      void getData()
    })
  }

  const isChosen = (item: CostItem) => among(state.selected)(item)

  function onItemClick(item: CostItem) {
    const others = isMultiSelect ? state.selected.filter(({ id }) => !isSameId(id, item.id)) : []
    state.selected = isChosen(item) ? others : [...others, item]
    awaited = isMultiSelect ? awaited.filter(({ id }) => !isSameId(id, item.id)) : []
  }

  const canConfirm = computed(() => !isOn('isRequire') || state.selected.length > 0)

  function handleSelectedBack() {
    if (!canConfirm.value || currentPage() !== page) return
    answer({ modelCode, memberId, memberName, selected: state.selected })
    navigateBack()
  }

  async function onAddProjectPopupOk() {
    if (!await add(newProject.projectName.value.trim())) return
    defaultSelected = asSelection(state.selected)
    newProject.projectName.value = ''
    state.isAdding = false
    await getData()
  }

  return reactive({
    ...toRefs(state),
    ...newProject,
    list,
    next,
    modelName,
    isProject,
    isMultiSelect,
    canConfirm,
    offersAdding: computed(() => isProject && state.showAddProject && (!state.keyword || list.rows.length > 0)),
    isChosen,
    onSearch,
    onItemClick,
    handleSelectedBack,
    onAddProjectPopupOk,
  })
}

/** The keyword as the text spells it, wherever it occurs in whatever case. */
export const spellingsIn = (text: string, keyword: string) =>
  Array.from(text, (_, at) => text.slice(at, at + keyword.length)).filter(part => part && part.toLowerCase() === keyword.toLowerCase())
