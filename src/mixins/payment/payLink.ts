import type { Query } from '@/kit/page'
import { lenderOf } from '@/common/members/lender'
import { lend, loan } from '@/common/members/loan'
import { GetSettings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** An outside party's page of the order that it has sent to the cashier. */
    htOrderDetailUrl?: string
    /** WeChat's code for whoever has come by an outside pay link. */
    WXCode?: string
  }
}

/** What an outside party's pay link has left, for the cashier that it opens and that one's result page only. */
export function payLinkOf({ isoutpay }: Query) {
  const { htOrderDetailUrl = '', WXCode } = isoutpay === '1' ? GetSettings() : {}
  return {
    WXCode,
    /** Only a web page: another scheme could run a script with the app's rights. */
    resultUrl: /^https?:\/\//i.test(htOrderDetailUrl) ? htOrderDetailUrl : '',
  }
}

/** The service calls the order of the page on top by another number, too. */
export function lendAlsoFor(orderNo?: string) {
  if (orderNo && loan?.orderNos && lenderOf()) lend({ ...loan, orderNos: [...new Set([...loan.orderNos, orderNo])] })
}
