import { reactive, ref } from 'vue'
import { draft } from '@/kit/draft'
import { onEvent } from '@/kit/events'
import { navigateBack, navigateTo, onLoad, usePage } from '@/kit/page'
import { payCategories } from '@/common/endpoints/invoices/settlement'
import { deleteMemberInvoiceApi, type MemberInvoiceTitle, pageMemberInvoiceApi, titleKinds } from '@/common/endpoints/invoices/titles'
import { Confirm, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { emitChoice } from '@/mixins/common/entries'
import { deletion, submitMixin } from '@/mixins/common/pageRequests'
import { checkInvoiceTitle, invoiceDetail } from '@/mixins/invoices/handOver'
import { pageListMixin } from '@/mixins/lists/pageList'

const pageSize = 10

/** The member's titles for electronic invoices; with `isCheckTitle` he chooses one for a request. */
export function InvoiceTitleListPage() {
  const { isCheckTitle, payType } = usePage().query
  const type = payType === String(payCategories.company) ? titleKinds.company : 0
  /** Also while its page of the list isn't loaded. */
  const chosen = ref<MemberInvoiceTitle>()
  chosen.value = draft('tick', () => chosen.value)()
  const deleted: number[] = []

  /** The newest first. After a reload the form hears only what is told last. */
  let told: MemberInvoiceTitle[] = []
  function tellForm(titles: MemberInvoiceTitle[]) {
    told = [...titles, ...told]
    if (isCheckTitle) emitChoice('titlesListed', { titles: told, deleted })
  }

  const { list, reload, ...paging } = pageListMixin(async (pageIndex) => {
    const params = { selectEnterpriseId: GetSettings().EnterpriseId, pageIndex, pageSize, type }
    const { data } = await $request({ apiName: pageMemberInvoiceApi, params })
    const rows = data.results ?? []
    chosen.value = rows.find(({ id }) => id === chosen.value?.id) ?? chosen.value
    tellForm(rows)
    return { rows, isLast: pageIndex * pageSize >= data.total }
  }, { isQuiet: true })
  onLoad(reload)

  function listAnew() {
    list.clear()
    return reload()
  }
  onEvent('handleInvoiceTitleSuccess', ({ id, ...title }) => {
    chosen.value = undefined
    // Its page of the list may not be loaded again, and a person's is none for a company's orders.
    if (id && type && title.type !== type) deleted.push(id)
    if (id) tellForm([{ id, ...title }])
    void listAnew()
  })

  function edit(title?: MemberInvoiceTitle) {
    if (title) invoiceDetail.put(title)
    navigateTo('/pages/my2.0/invoice/addTitle', { id: title?.id })
  }

  const { submit } = submitMixin()
  async function remove({ id }: MemberInvoiceTitle) {
    function forget() {
      deleted.push(id)
      if (chosen.value?.id === id) chosen.value = undefined
      tellForm([])
    }
    const { confirm } = await Confirm('提醒', '确定删除该发票抬头吗?', '确定', '取消', true)
    if (!confirm || !await submit(() => deletion($request({ apiName: deleteMemberInvoiceApi, params: { id } }), forget))) return
    Toast('删除成功')
    await listAnew()
  }

  function confirm() {
    if (!chosen.value) return Toast('请选择发票抬头')
    checkInvoiceTitle.put(chosen.value)
    navigateBack()
  }

  return reactive({ ...paging, list, isCheckTitle: isCheckTitle === '1', chosen, edit, remove, confirm })
}
