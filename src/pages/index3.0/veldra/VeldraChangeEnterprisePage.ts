import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, onLoad, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type BelongEnterprise, getBelongEnterprisesApi } from '@/common/endpoints/enterprise/employees'
import { Toast } from '@/common/feedback'
import { enterprisesOf, learnAccounts } from '@/common/members/login'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useTempVeldraStore } from '@/common/store/tempVeldra'
import { pageListMixin } from '@/mixins/lists/pageList'
import { switchEnterprise } from '@/mixins/member/switchEnterprise'
import { takeAskedRow } from '@/mixins/pickers/picker'

/** The member's enterprises: he switches to one, or chooses one for the page that has opened this. */
export function VeldraChangeEnterprisePage() {
  const { changeEnterprise, currentEnterpriseId } = usePage().query
  const isSwitch = changeEnterprise === '1'
  const { answer } = takeAskedRow<Partial<BelongEnterprise>>()
  const state = reactive({ key: '', selected: undefined as BelongEnterprise | undefined })
  const ticked = draft('tick', () => state.selected?.EnterpriseId)()

  const { list, reload, ...more } = pageListMixin('EnterpriseId', async () => {
    const { Data } = await $request({ apiName: getBelongEnterprisesApi })
    const rows = Data?.Customers ?? []
    if (isSwitch) void learnAccounts(rows)
    state.selected = rows.find(({ EnterpriseId }) => isSameId(EnterpriseId, ticked))
      ?? (isSwitch ? rows[0] : rows.find(({ EnterpriseId }) => String(EnterpriseId) === currentEnterpriseId))
    return { rows, isLast: true }
  })
  onLoad(reload)

  const companys = computed(() => list.rows.filter(({ EnterpriseName }) => EnterpriseName.includes(state.key)))

  function confirm() {
    const { selected } = state
    // The ticked one may not be among those that he has searched for.
    if (selected && companys.value.every(({ EnterpriseId }) => !isSameId(EnterpriseId, selected.EnterpriseId))) return Toast('请选择所属公司')
    if (isSwitch) {
      // The list names his first work number there, though he may have used another.
      switchEnterprise(enterprisesOf(GetSettings()).find(({ EnterpriseId }) => isSameId(EnterpriseId, selected!.EnterpriseId))!)
      useTempVeldraStore().setVeldraProperty({ key: 'isEnterpriseChange', value: true })
    }
    else answer(selected ?? {})
    navigateBack()
  }

  return reactive({
    ...toRefs(state),
    ...more,
    list,
    isSwitch,
    companys,
    confirm,
  })
}
