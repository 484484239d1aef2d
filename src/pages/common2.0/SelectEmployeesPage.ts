import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { getCustomerBaseInfoListApi } from '@/common/endpoints/member/profile'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings } from '@/common/settings'
import type { ChosenEmployee } from '@/mixins/approvalFlow/handOver'
import { chooseMixin } from '@/mixins/pickers/picker'

/** Chooses the approver of a level that leaves this to the submitter. */
export function SelectEmployeesPage() {
  const kept = draft('approver', (): { among: string[], ticked?: string } =>
    ({ among: CustomerIds, ticked: state.chosen?.Customer?.MemberId }))()
  const { designatedPersons: CustomerIds = kept?.among ?? [], checkCustomerId, checkCustomermaxCount: maxCount = 1 } = globalData
  const state = reactive({
    persons: [] as ChosenEmployee[],
    /** Idle while there is nobody to ask for. */
    status: 'idle' as 'idle' | 'loading' | 'failed' | 'loaded',
    keyword: '',
    /** Why nobody is listed. */
    message: '',
    chosen: undefined as ChosenEmployee | undefined,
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
    if (kept?.ticked) state.chosen ??= state.persons.find(({ Customer }) => Customer?.MemberId === kept.ticked)
  })

  const { choose } = chooseMixin<ChosenEmployee>(person => changeSettings({ selTogetherPassengerList: [{ ...person, isSelect: true }] }))

  return reactive({
    ...toRefs(state),
    maxCount,
    search,
    isChosen: ({ Customer }: ChosenEmployee) => Customer?.MemberId === (state.chosen?.Customer?.MemberId ?? checkCustomerId),
    confirm: () => state.chosen ? choose(state.chosen) : Toast('请选择人员'),
  })
}
