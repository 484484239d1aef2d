import { reactive, ref } from 'vue'
import { draft } from '@/kit/draft'
import { onEvent } from '@/kit/events'
import { navigateBack, navigateTo, onLoad, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { deleteMemberInvoiceApi, type MemberInvoiceTitle, pageMemberInvoiceApi } from '@/common/endpoints/invoices/titles'
import { Confirm, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { deletion, submitMixin } from '@/mixins/common/pageRequests'
import { chosenTitle, editedTitle, titleTypeFor } from '@/mixins/invoices/handOver'
import { pageListMixin } from '@/mixins/lists/pageList'

const pageSize = 10

/** The member's titles for electronic invoices; with `isCheckTitle` he chooses one for a request. */
export function InvoiceTitleListPage() {
  const { isCheckTitle, payType } = usePage().query
  const type = titleTypeFor(Number(payType))
  /** Also while its page of the list isn't loaded. */
  const chosen = ref<MemberInvoiceTitle>()
  chosen.value = draft('tick', () => chosen.value)()

  const { list, reload, ...paging } = pageListMixin('id', async (pageIndex) => {
    const params = { selectEnterpriseId: GetSettings().EnterpriseId, pageIndex, pageSize, type }
    const { data } = await $request({ apiName: pageMemberInvoiceApi, params })
    const rows = data.results ?? []
    chosen.value = rows.find(({ id }) => isSameId(id, chosen.value?.id)) ?? chosen.value
    return { rows, total: data.total, isLast: pageIndex * pageSize >= data.total }
  }, { isQuiet: true })
  onLoad(reload)

  function listAnew() {
    list.clear()
    return reload()
  }
  onEvent('handleInvoiceTitleSuccess', () => {
    chosen.value = undefined
    void listAnew()
  })

  const edit = (title?: MemberInvoiceTitle) =>
    editedTitle.give(title, () => navigateTo('/pages/my2.0/invoice/addTitle', { id: title?.id }))

  const { submit } = submitMixin()
  async function remove({ id }: MemberInvoiceTitle) {
    function forget() {
      if (isSameId(chosen.value?.id, id)) chosen.value = undefined
    }
    const { confirm } = await Confirm('提醒', '确定删除该发票抬头吗?', '确定', '取消', true)
    if (!confirm || !await submit(() => deletion($request({ apiName: deleteMemberInvoiceApi, params: { id } }), forget))) return
    Toast('删除成功')
    await listAnew()
  }

  function confirm() {
    if (!chosen.value) return Toast('请选择发票抬头')
    chosenTitle.give(chosen.value)
    navigateBack()
  }

  return reactive({ ...paging, list, isCheckTitle: isCheckTitle === '1', chosen, edit, remove, confirm })
}
