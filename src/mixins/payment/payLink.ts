import type { Query } from '@/kit/page'
import { GetSettings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** An outside party's page of the order that it has sent to the cashier. */
    htOrderDetailUrl?: string
    /** WeChat's code for whoever has come by an outside pay link. */
    WXCode?: string
    /** Whose order an outside pay link is for. */
    outPayer?: { MemberId: string, Token: string }
  }
}

/** What an outside party's pay link has left, for the cashier that it opens and that one's result page only. */
export function payLinkOf({ isoutpay }: Query) {
  const { htOrderDetailUrl = '', WXCode, outPayer, MemberInfo } = isoutpay === '1' ? GetSettings() : {}
  return {
    WXCode,
    payer: outPayer,
    /** Somebody else is signed in, and must not see the order. */
    isForOther: !!outPayer && outPayer.MemberId !== MemberInfo?.MemberId,
    /** Only a web page: another scheme could run a script with the app's rights. */
    resultUrl: /^https?:\/\//i.test(htOrderDetailUrl) ? htOrderDetailUrl : '',
  }
}
