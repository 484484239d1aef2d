import { navigateTo } from '@/kit/page'
import { Confirm } from '@/common/feedback'
import { whenKnown } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import type { Settings } from '@/common/settings'
import { initTripay } from '@/mixins/home/tripay'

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
  const checkNeedBindALiPay = async (): Promise<boolean> => !!await whenKnown(getCustomerIndexInfo, ({ DebitType }) =>
    DebitType !== enterpriseAlipay || whenKnown(initTripay, settings => hasBound(settings) || tellUnbound(settings), hasBound))

  return { checkNeedBindALiPay }
}

const hasBound = ({ enterpriseOpenStatus, personalBindStatus }: Settings) => enterpriseOpenStatus === 1 && personalBindStatus === 1

function tellUnbound({ enterpriseOpenStatus }: Settings) {
  if (enterpriseOpenStatus === 1) navigateTo('/pages/index2.0/businessCard', { type: 1 })
  else void Confirm('', '请联系您的企业管理员开通“支付宝(单位代付)”', '知道了')
  return false
}
