import { computed, reactive, ref } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateTo, onLoad, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { GetProjectAttributionList, type ProjectAttribution } from '@/common/endpoints/costs/projects'
import { GetEnterpriseConfigs } from '@/common/endpoints/enterprise/config'
import { deptAvailableList, GetMyCostCenter, SearchDepartmentOrProject } from '@/common/endpoints/enterprise/costCenters'
import { publicConfigKey } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { answerMixin } from '@/mixins/common/answer'
import { getPublicConfigByKeys } from '@/mixins/member/enterpriseConfig'
import { pickerMixin, takeAskedRow } from '@/mixins/pickers/picker'
import { costCenterKinds, type CostCenterRow, departmentRows, projectRows, withRow } from './costCenter'

const { department, project } = costCenterKinds
const { costCenterTab, canAddProject } = publicConfigKey

const searchIfChanged = ({ keyword, search }: ReturnType<typeof pickerMixin<CostCenterRow>>) => async (text: string) => {
  if (text !== keyword.value) await search(text)
}

/** The member's own departments and projects on one page; with `type` 1 or 2 only the one kind. */
export function CostCenterPickerPage() {
  const Type = Number(usePage().query.type) || 0
  const { current, answer } = takeAskedRow()
  const depList = ref<CostCenterRow[]>([])
  const showsDepartments = answerMixin(() => Type === project ? undefined : costCenterTab, async (ConfigType) => {
    const params = { ConfigType, ProductType: 0, Page: { Index: 1, Size: 10 } }
    const { Data } = await $request({ apiName: GetEnterpriseConfigs, params })
    return !Data?.IsValid || !Data.ConfigValue?.length || Data.ConfigValue.map(Number).includes(department)
  })

  const picker = pickerMixin<CostCenterRow>({
    key: 'selectId',
    reloadsOnShow: true,
    async fetchPage(KeyWord) {
      // Both come into view together.
      const [reply] = await Promise.all([$request({ apiName: GetMyCostCenter, params: { KeyWord, Type } }), showsDepartments.settled()])
      depList.value = departmentRows(reply)
      return { rows: projectRows(reply), isLast: true }
    },
    handOver: row => answer(withRow(current, row)),
  })

  return reactive({
    ...picker,
    search: searchIfChanged(picker),
    depList,
    showsDepartments,
    showsProjects: Type !== department,
    isChosen: (row: CostCenterRow) => isSameId(row.selectId, current?.selectId),
  })
}

const tabs = [
  { title: '部门搜索', type: department, placeholder: '搜索部门名称' },
  { title: '项目搜索', type: project, placeholder: '搜索项目名称' },
]

/**
 * Searches the enterprise's departments and projects: for a cost, with `financeType` only the one kind for its finance system, or with
 * `type` 3 for a budget.
 */
export function CostCenterSearchPage() {
  const { query } = usePage()
  const isBudget = query.type === '3'
  const financeType = Number(query.financeType) || 0
  const { current, answer } = takeAskedRow()
  const ownId = query.isSelf === '1' ? GetSettings().MemberInfo?.MemberId : ''
  const CustomerId = (financeType ? ownId : current?.CustomerId) ?? ''

  const fixedKind = financeType || (isBudget ? department : undefined)
  const onlyKind = ref(fixedKind)
  const tapped = asLeft({ kind: undefined as number | undefined })
  const searchType = ref(fixedKind ?? tapped.kind ?? department)
  const showAddProject = ref(false)
  let getTimes = 0
  const Size = 15
  let Amount = 0

  async function getCostData(KeyWord: string, Index: number) {
    const Type = searchType.value
    const params = { KeyWord, CustomerId, Type, Page: { Index, Size, Amount }, GetTimes: ++getTimes }
    const reply = await $request({ apiName: SearchDepartmentOrProject, params })
    Amount = reply.PageInfo?.Amount ?? 0
    const rows = Type === department ? departmentRows(reply) : projectRows(reply)
    // Departments may come all at once.
    return { rows, isLast: Index >= Amount || rows.length > Size }
  }

  async function getBudgetList(keyword: string) {
    const { data } = await $request({ apiName: deptAvailableList, params: { keyword, productType: Number(query.productType) || 0 } })
    const rows = (data ?? []).map(one => ({ selectId: one.deptId, selectName: one.deptName, selectType: null, path: one.pathName }))
    return { rows, isLast: true }
  }

  const picker = pickerMixin<CostCenterRow>({
    key: 'selectId',
    reloadsOnShow: true,
    fetchPage: isBudget ? getBudgetList : getCostData,
    handOver: row => answer(withRow(current, row)),
  })

  async function show(kind: number) {
    if (kind === searchType.value) return
    searchType.value = kind
    await picker.search(picker.keyword.value)
  }

  onLoad(async () => {
    if (fixedKind) return
    const configs = await getPublicConfigByKeys([costCenterTab, canAddProject].map(ConfigType => ({ ConfigType, ProductType: 0 })))
    showAddProject.value = configs?.get(canAddProject) === '1'
    const kinds = configs?.get(costCenterTab)
    if (!kinds) return
    onlyKind.value = tabs.find(({ type }) => String(type) === kinds)?.type
    await show(onlyKind.value ?? tapped.kind ?? (Number.parseInt(kinds) === project ? project : department))
  })

  return reactive({
    ...picker,
    searchType,
    tabList: computed(() => tabs.filter(({ type }) => type === (onlyKind.value ?? type))),
    placeholder: computed(() => tabs.find(({ type }) => type === searchType.value)!.placeholder),
    showsDepartments: computed(() => searchType.value === department),
    canAddProject: computed(() => showAddProject.value && searchType.value === project),
    isChosen: (row: CostCenterRow) => isSameId(row.selectId, current?.selectId),
    search: searchIfChanged(picker),
    searchChange: (kind: number) => show(tapped.kind = kind),
    toAddProject: () => navigateTo('/pages/project/addProject'),
  })
}

/** The attribution of one group of a claim. */
export function ExpenseProjectBelongPage() {
  const { current: chosenId, answer } = takeAskedRow<ProjectAttribution, number>()
  const picker = pickerMixin<ProjectAttribution>({
    key: 'Id',
    async fetchPage(name) {
      const { Data } = await $request({ apiName: GetProjectAttributionList, params: { name } })
      return { rows: Data?.List ?? [], isLast: true }
    },
    handOver: answer,
  })
  return reactive({ ...picker, isChosen: ({ Id }: ProjectAttribution) => isSameId(Id, chosenId) })
}
