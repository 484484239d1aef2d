import { reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import type { BillCommonInfo } from '@/common/endpoints/bills/create'
import { type ClaimDetail, GetIsShowProjectAttribution } from '@/common/endpoints/bills/reimbursements'
import { SearchStuffAndDepartment } from '@/common/endpoints/enterprise/costCenters'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useEntries } from '@/mixins/common/entries'
import { knownMixin } from '@/mixins/common/known'
import { takeChosenMember } from './memberPicker'
import type { ClaimModule } from './modules'

const tell = (error: unknown) => Toast(refusalText(error))

/** For whom the claim is written, and what follows from that: the loans to write off, and whether projects are asked for. */
export function claimantMixin({ hasProjects, openLoans }: ClaimModule) {
  const { MemberInfo, MemberName } = GetSettings()
  const state = reactive({
    checkMemberId: MemberInfo?.MemberId ?? '',
    // `CustomerName` is missing until a home page has loaded.
    checkMemberName: MemberInfo?.CustomerName || MemberName || '',
    checkMemberNameDep: { DepartmentId: 0, DepartmentName: '' },
    isShowProject: false,
    /** Whether it is so for this claimant's department too is still to be told. */
    lacksProjectRule: false,
  })

  /** Those that the claim may write off. */
  const loans = knownMixin(async () => await openLoans(state.checkMemberId) ?? [])

  async function setMember(checkMemberId: string, checkMemberName: string) {
    const isOther = checkMemberId !== state.checkMemberId
    Object.assign(state, { checkMemberId, checkMemberName })
    if (!isOther) return
    loans.forget()
    await loans.load()
  }

  /** For the writer's own the form's information has told already whether projects are asked for. */
  async function setDepartment({ DepartmentId, DepartmentName }: typeof state.checkMemberNameDep, isOwn = false) {
    if (!hasProjects) return
    state.checkMemberNameDep = { DepartmentId, DepartmentName }
    state.lacksProjectRule = !isOwn
    await $request({ apiName: GetIsShowProjectAttribution, params: { departmentName: DepartmentName } }).then(({ Data }) =>
      Object.assign(state, { isShowProject: !!Data?.IsShowProjectAttribution, lacksProjectRule: false }), tell)
  }

  /** A claim must not go without its projects because their question got no answer: it is asked again. */
  function knowsProjectRule() {
    if (state.lacksProjectRule) void setDepartment(state.checkMemberNameDep)
    return !state.lacksProjectRule
  }

  const entries = useEntries()
  entries.keep(state, 'checkMemberNameDep', 'isShowProject', 'lacksProjectRule')
  entries.keepAs('claimant', () => ({ id: state.checkMemberId, name: state.checkMemberName }), ({ id, name }) => void setMember(id, name))
  entries.onChoice(takeChosenMember, chosen => Promise.all([setMember(chosen.Id, chosen.Name), setDepartment(chosen)]))

  /** At first the signed-in member's own. */
  function takeCommonInfo({ IsShowProject, DepartmentList }: BillCommonInfo) {
    if (!hasProjects || entries.isResumed || state.checkMemberNameDep.DepartmentId) return
    state.isShowProject = !!IsShowProject
    if (DepartmentList?.[0]) void setDepartment(DepartmentList[0], true)
  }

  /** A stored claim does not tell it. */
  async function findDepartment(id: string, Key: string) {
    const { Result } = await $request({ apiName: SearchStuffAndDepartment, params: { Key, RequestType: 2 } })
    const employee = Result?.StuffList?.find(({ Id }) => Id === id)
    if (employee && id === state.checkMemberId) await setDepartment(employee)
  }

  function prefillMember({ ReimbursementPersonId: id, ReimbursementPerson: name = '' }: ClaimDetail) {
    if (!id || id === state.checkMemberId) return
    void setMember(id, name)
    if (hasProjects) void findDepartment(id, name).catch(tell)
  }

  const checkReimbursementMember = () => navigateTo('/components/bill/checkReimbursementMember')
  return reactive({ ...toRefs(state), loans, knowsProjectRule, takeCommonInfo, prefillMember, checkReimbursementMember })
}
