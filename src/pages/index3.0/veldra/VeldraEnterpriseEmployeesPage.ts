import { computed, reactive } from 'vue'
import { navigateTo, onLoad, onShow } from '@/kit/page'
import { type EnterpriseEmployee, getBelongEnterpriseCustomerInfosApi } from '@/common/endpoints/enterprise/employees'
import { $request } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { getUnknownMember } from '@/common/members/customer'
import { pageListMixin } from '@/mixins/lists/pageList'
import { editedEmployee } from './editedEmployee'

/** The employees of the member's enterprises; the new ones, who have not confirmed yet, come first. */
export function VeldraEnterpriseEmployeesPage() {
  const store = useCommonStore()
  const isManage = computed(() => shownSettings.value.IsManage === 1)
  let key = ''

  const { list, reload, ...more } = pageListMixin('id', async (Index) => {
    const { Data } = await $request({ apiName: getBelongEnterpriseCustomerInfosApi, params: { Key: key, Page: { Index, Size: 10 } } })
    const { PendingEnterpriseCustomerInfos: pending = [], EnterpriseCustomerInfos: confirmed = [], PageInfo } = Data ?? {}
    return { rows: Index === 1 ? [...pending, ...confirmed] : confirmed, isLast: Index >= (PageInfo?.PageNums ?? 0) }
  })
  onLoad(getUnknownMember)
  onShow(reload)

  function search(text: string) {
    key = text
    list.clear()
    return reload()
  }

  /** To add an employee, or to edit one. */
  const openForm = (employee?: EnterpriseEmployee) =>
    editedEmployee.give(employee, () => navigateTo('/pages/index3.0/veldra/addEnterpriseEmployees'))

  return reactive({ ...more, list, isManage, mayAdd: computed(() => isManage.value || store.isVeldraSale), search, openForm })
}
