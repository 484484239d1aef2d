import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { type CustomerBaseInfo, getCustomerBaseInfoListApi } from '@/common/endpoints/member/profile'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { chosenApprover, openLevel } from '@/mixins/approvalFlow/handOver'
import { chooseMixin } from '@/mixins/pickers/picker'

/** Chooses the approver of a level that leaves this to the submitter. */
export function SelectEmployeesPage() {
  const ticked = draft('ticked', () => state.chosen?.Customer?.MemberId)()
  const { designatedPersons: CustomerIds = [], AuditLevel } = openLevel.take() ?? {}
  const state = reactive({
    persons: [] as CustomerBaseInfo[],
    /** Idle while there is nobody to ask for. */
    status: 'idle' as 'idle' | 'loading' | 'failed' | 'loaded',
    keyword: '',
    /** Why nobody is listed. */
    message: '',
    chosen: undefined as CustomerBaseInfo | undefined,
  })

  let latest = 0
  async function search(NameKeyword: string) {
    const run = ++latest
    state.keyword = NameKeyword
    if (!NameKeyword && !CustomerIds.length) return void Object.assign(state, { persons: [], status: 'idle' })
    state.status = 'loading'
    const reply = await ask(getCustomerBaseInfoListApi, { NameKeyword, CustomerIds })
    if (run !== latest) return
    const isFound = GetResultState(reply)
    state.status = isFound ? 'loaded' : 'failed'
    state.message = (!isFound && refusalText(reply ?? null)) || '无搜索结果'
    if (isFound) state.persons = reply!.Data?.CustomerBaseInfos ?? []
    else if (state.persons.length) Toast(state.message)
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
    search,
    isChosen: ({ Customer }: CustomerBaseInfo) => !!Customer && Customer.MemberId === state.chosen?.Customer?.MemberId,
    confirm: () => state.chosen ? choose(state.chosen) : Toast('请选择人员'),
  })
}
