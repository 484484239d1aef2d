import { draft } from '@/kit/draft'
import type { ListedMail } from '@/common/endpoints/invoices/mail'
import { type OrderSelection, payCategories } from '@/common/endpoints/invoices/settlement'
import {
  GetInvoiceTitleInfo,
  type ListedTitle,
  type MemberInvoiceTitle,
  pageMemberInvoiceApi,
  titleKinds,
} from '@/common/endpoints/invoices/titles'
import { globalData } from '@/common/globalData'
import { handOver } from '@/common/handOver'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'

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

declare module '@/common/settings' {
  interface Settings {
    /** The orders for which paper invoices are being requested, and whose they are. */
    OrderSerialNoList?: string[]
    InvoiceType?: number
    /** Also the title of a hotel order form. */
    invoiceTitle?: ChosenTitle | null
    invoiceAddress?: ListedMail | null
    invoiceTitlePhone?: string
  }
}

declare module '@/common/globalData' {
  interface GlobalData {
    /** It stays until the next choice, since the form and its list of orders both read it. */
    applyInvoiceDetail?: ApplyInvoiceDetail
  }
}

/** The chosen orders, for a page that has them also after a reload. */
export function keptOrderChoice() {
  const kept = draft('orders', () => globalData.applyInvoiceDetail)()
  return globalData.applyInvoiceDetail ??= kept
}

export const selectionOf = ({ isAll, checkOrderSerialNos, payCategory, selectEnterpriseId }: ApplyInvoiceDetail): OrderSelection =>
  ({ enterpriseId: selectEnterpriseId, payCategory, isAll, orderSerialNos: isAll ? [] : checkOrderSerialNos })

export const keepTitle = ({ Tid, Title, Type, No = '' }: ListedTitle) => void changeSettings((settings) => {
  const { invoiceTitle: held } = settings
  // With the phone that a hotel's form has saved: by it that form knows its title, and takes what was corrected.
  settings.invoiceTitle = { ...held?.Tid === Tid && held, Tid, Title, No: Type ? No : '' }
})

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
    const title = results?.find(one => one.id === id)
    if (title || !(pageIndex * params.pageSize < total)) return title
  }
}

/** The title that is to be edited. */
export const invoiceDetail = handOver<MemberInvoiceTitle>()
/** The title that was chosen for a request. */
export const checkInvoiceTitle = handOver<MemberInvoiceTitle>()
