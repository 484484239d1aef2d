import { navigateTo } from '@/kit/page'
import { Confirm } from '@/common/feedback'
import { GetSettings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** 1: the enterprise has opened its payment by Alipay. */
    enterpriseOpenStatus?: number
    /** 1: the member has bound his Alipay account to it. */
    personalBindStatus?: number
  }
}

const enterpriseAlipay = 6

export function aliPayBindCheckMixin() {
  /** Whether a business booking may go on; if not, the member sees what is missing. */
  function checkNeedBindALiPay(): boolean {
    const { DebitType, enterpriseOpenStatus, personalBindStatus } = GetSettings()
    if (DebitType !== enterpriseAlipay) return true
    if (enterpriseOpenStatus !== 1) void Confirm('', '请联系您的企业管理员开通“支付宝(单位代付)”', '知道了')
    else if (personalBindStatus !== 1) navigateTo('/pages/index2.0/businessCard', { type: 1 })
    else return true
    return false
  }

  return { checkNeedBindALiPay }
}
