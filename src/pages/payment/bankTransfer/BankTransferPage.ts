import { reactive, toRefs } from 'vue'
import { navigateBack, usePage } from '@/kit/page'
import { RechargeOffline } from '@/common/endpoints/payment/recharge'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'

/** Reports money that has been sent to the agency's bank account. */
export function BankTransferPage() {
  const state = reactive({ price: usePage().query.price ?? '', account: '' })
  const sending = submitMixin()

  async function submit() {
    if (!state.price) return Toast('请输入充值金额')
    if (!state.account) return Toast('请输入您充值的帐户')
    const params = { PayeeType: 3, Account: state.account, RechargePrice: state.price, RechargeRecordType: 1 } as const
    if (await sending.submit(() => $request({ apiName: RechargeOffline, params }), '提交中...')) navigateBack(2)
  }

  return reactive({ ...toRefs(state), submit })
}
