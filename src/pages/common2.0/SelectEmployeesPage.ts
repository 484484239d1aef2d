import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type CustomerBaseInfo, getCustomerBaseInfoListApi } from '@/common/endpoints/member/profile'
import { Toast } from '@/common/feedback'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { chosenApprover, openLevel } from '@/mixins/approvalFlow/handOver'
import { answerMixin } from '@/mixins/common/answer'
import { chooseMixin } from '@/mixins/pickers/picker'

/** Chooses the approver of a level that leaves this to the submitter. */
export function SelectEmployeesPage() {
  const kept = draft('ticked', () => state.chosen?.Customer?.MemberId)()
  const { designatedPersons: CustomerIds = [], AuditLevel, checkCustomerId, checkCustomermaxCount: maxCount = 1 } = openLevel.take() ?? {}
  const ticked = kept ?? checkCustomerId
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
    if (found.failure) return void (state.persons.length && Toast(found.failure))
    state.persons = found.value ?? []
    if (ticked) state.chosen ??= state.persons.find(({ Customer }) => Customer?.MemberId === ticked)
  }
  onLoad(() => search(''))

  const { choose } = chooseMixin<CustomerBaseInfo>(({ Customer }) => chosenApprover.give({
    AuditLevel,
    AuditorId: Customer?.MemberId ?? '',
    AuditorName: Customer?.CustomerName ?? '',
    AuditorMobile: Customer?.CustomerPhone ?? '',
  }))

  return reactive({
    ...toRefs(state),
    maxCount,
    found,
    search,
    isChosen: ({ Customer }: CustomerBaseInfo) => !!Customer && isSameId(Customer.MemberId, state.chosen?.Customer?.MemberId),
    confirm: () => state.chosen ? choose(state.chosen) : Toast('请选择人员'),
  })
}
