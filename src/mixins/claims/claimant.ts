import { computed, reactive } from 'vue'
import { navigateTo } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { BillCommonInfo } from '@/common/endpoints/bills/create'
import { type ClaimDetail, GetIsShowProjectAttribution } from '@/common/endpoints/bills/reimbursements'
import { SearchStuffAndDepartment } from '@/common/endpoints/enterprise/costCenters'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { answerMixin } from '@/mixins/common/answer'
import { useEntries } from '@/mixins/common/entries'
import { chosenClaimant } from './memberPicker'
import type { ClaimModule } from './modules'

interface Claimant {
  id: string
  name: string
  /** A stored claim does not tell it. */
  department?: { DepartmentId: number, DepartmentName: string }
  /** Whether the stored claim names projects. It decides when the staff search no longer lists him. */
  hadProjects?: boolean
}

/** For whom the claim is written, and whether his department asks for projects. */
export function claimantMixin({ hasProjects }: ClaimModule, info: () => BillCommonInfo | undefined) {
  const { MemberInfo, MemberName } = GetSettings()
  // `CustomerName` is missing until a home page has loaded.
  const writer: Claimant = { id: MemberInfo?.MemberId ?? '', name: MemberInfo?.CustomerName || MemberName || '' }
  const state = reactive({ claimant: writer })
  useEntries().keep(state, 'claimant')
  chosenClaimant.onGiven(({ Id: id, Name: name, DepartmentId, DepartmentName }) =>
    (state.claimant = { id, name, department: { DepartmentId, DepartmentName } }))

  const isWriter = () => isSameId(state.claimant.id, writer.id)
  const ofProjects = { row: '报销人', neededIf: () => true }
  const department = answerMixin(() => {
    const { id, name, department } = state.claimant
    return hasProjects && !department && !isWriter() ? { id, name } : undefined
  }, async ({ id, name: Key }) => {
    const { Result } = await $request({ apiName: SearchStuffAndDepartment, params: { Key, RequestType: 2 } })
    return Result?.StuffList?.find(({ Id }) => isSameId(Id, id))
  }, ofProjects)
  const checkMemberNameDep = computed(() => state.claimant.department ?? (isWriter() ? info()?.DepartmentList?.[0] : department.value))

  const projectRule = answerMixin(() => hasProjects ? checkMemberNameDep.value?.DepartmentName : undefined, async departmentName =>
    !!(await $request({ apiName: GetIsShowProjectAttribution, params: { departmentName } })).Data?.IsShowProjectAttribution, ofProjects)
  const isShowProject = computed(() => hasProjects
    && !!(projectRule.value ?? (isWriter() ? info()?.IsShowProject : state.claimant.hadProjects)))

  function prefillMember({ ReimbursementPersonId: id, ReimbursementPerson: name = '', ReimbursementBillDetailList: groups }: ClaimDetail) {
    const hadProjects = groups?.some(group => group.ProjectAttributionName)
    if (id && !isSameId(id, writer.id)) state.claimant = { id, name, hadProjects }
  }

  return reactive({
    checkMemberId: computed(() => state.claimant.id),
    checkMemberName: computed(() => state.claimant.name),
    isWriter: computed(isWriter),
    checkMemberNameDep,
    isShowProject,
    /** For the writer the form's information has told it already. */
    knowsProjectRule: async () => isWriter() || (await department.demand() && await projectRule.demand()),
    prefillMember,
    checkReimbursementMember: () => navigateTo('/components/bill/checkReimbursementMember'),
  })
}
