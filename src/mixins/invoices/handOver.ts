import { choice, gift } from '@/kit/draft'
import { isSameId } from '@/common/endpoint'
import { type OrderSelection, payCategories } from '@/common/endpoints/invoices/settlement'
import {
  GetInvoiceTitleInfo,
  type ListedTitle,
  type MemberInvoiceTitle,
  pageMemberInvoiceApi,
  titleKinds,
} from '@/common/endpoints/invoices/titles'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'

export interface ChosenTitle {
  Tid: string
  Title: string
  /** Empty for a person. */
  No: string
  Mobile?: string
}

/** The orders for which electronic invoices are being requested. */
export interface ApplyInvoiceDetail {
  isAll: boolean
  checkOrderSerialNos: string[]
  payCategory: number
  totalCount: number
  selectEnterpriseId?: number
}

/** The orders for which paper invoices are being requested, and whose they are. */
export const ordersOnPaper = gift<{ OrderSerialNoList: string[], InvoiceType: number }>('orders')
export const ordersToInvoice = gift<ApplyInvoiceDetail>('orders')

export const selectionOf = ({ isAll, checkOrderSerialNos, payCategory, selectEnterpriseId }: ApplyInvoiceDetail): OrderSelection =>
  ({ enterpriseId: selectEnterpriseId, payCategory, isAll, orderSerialNos: isAll ? [] : checkOrderSerialNos })

export const asChosen = ({ Tid, Title, Type, No = '' }: ListedTitle): ChosenTitle => ({ Tid, Title, No: Type ? No : '' })

/** For whoever sends a title's text along with its id: it may have been corrected since it was chosen. */
export async function titleNow(Tid: string) {
  const { Title, Type, No = '' } = (await $request({ apiName: GetInvoiceTitleInfo, params: { Tid } })).TitleInfo
  return { InvoiceTitleId: Tid, InvoiceTitle: Title, InvoiceTaxNum: Type ? No : '' }
}

export const titleTypeFor = (payCategory?: number) => payCategory === payCategories.company ? titleKinds.company : 0

/** The same for electronic invoices, whose titles only their list tells; none when it is gone, or no longer for such orders. */
export async function memberTitleNow(id: number, payCategory?: number) {
  for (let pageIndex = 1; ; pageIndex++) {
    const params = { selectEnterpriseId: GetSettings().EnterpriseId, pageIndex, pageSize: 10, type: titleTypeFor(payCategory) }
    // Whoever submits waits for it, also when his page shows again meanwhile and reads it too.
    const { results, total } = (await $request({ apiName: pageMemberInvoiceApi, params, config: { notNeedAbort: true } })).data
    const title = results?.find(one => isSameId(one.id, id))
    if (title || !(pageIndex * params.pageSize < total)) return title
  }
}

export const editedTitle = gift<MemberInvoiceTitle>('edited')
export const chosenTitle = choice<MemberInvoiceTitle>('chosenTitle')
