import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { type CustomerBaseInfo, getCustomerBaseInfoListApi } from '@/common/endpoints/member/profile'
import { Toast } from '@/common/feedback'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { chosenApprover, openLevel } from '@/mixins/approvalFlow/handOver'
import { answerMixin } from '@/mixins/common/answer'
import { chooseMixin } from '@/mixins/pickers/picker'

/** Chooses the approver of a level that leaves this to the submitter. */
export function SelectEmployeesPage() {
  const ticked = draft('ticked', () => state.chosen?.Customer?.MemberId)()
  const { designatedPersons: CustomerIds = [], AuditLevel } = openLevel.take() ?? {}
  const state = reactive({
    persons: [] as CustomerBaseInfo[],
    keyword: '',
    chosen: undefined as CustomerBaseInfo | undefined,
  })

  const found = answerMixin(
    () => state.keyword || CustomerIds.length ? { NameKeyword: state.keyword, CustomerIds } : undefined,
    async params => succeeded(await ask(getCustomerBaseInfoListApi, params)).Data?.CustomerBaseInfos ?? [],
    { isOnDemand: true },
  )
  async function search(keyword: string) {
    state.keyword = keyword
    await found.load()
    if (!found.failure) state.persons = found.value ?? []
    else if (state.persons.length) Toast(found.failure)
  }
  onLoad(async () => {
    await search('')
    if (ticked) state.chosen ??= state.persons.find(({ Customer }) => Customer?.MemberId === ticked)
  })

  const { choose } = chooseMixin<CustomerBaseInfo>(({ Customer }) => chosenApprover.give({
    AuditLevel,
    AuditorId: Customer?.MemberId ?? '',
    AuditorName: Customer?.CustomerName ?? '',
    AuditorMobile: Customer?.CustomerPhone ?? '',
  }))

  return reactive({
    ...toRefs(state),
    found,
    search,
    isChosen: ({ Customer }: CustomerBaseInfo) => !!Customer && Customer.MemberId === state.chosen?.Customer?.MemberId,
    confirm: () => state.chosen ? choose(state.chosen) : Toast('请选择人员'),
  })
}
