import { reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, usePage } from '@/kit/page'
import { Toast } from '@/common/feedback'
import { certificateNo } from '@/common/utils/text'
import { formatAmountInput } from '@/mixins/bills/fields/amount'
import { transferMixin } from '@/mixins/payment/transfer'

/** Reports money that has been sent to the agency's bank account. */
export function BankTransferPage() {
  const state = reactive({ price: usePage().query.price ?? '', account: '' })
  state.price = draft('price', () => state.price)() ?? state.price
  const { reportTransfer } = transferMixin()

  async function submit() {
    const amount = formatAmountInput(state.price)
    if (!Number(amount)) return Toast('请输入充值金额')
    if (!state.account) return Toast('请输入您充值的帐户')
    if (await reportTransfer(amount, certificateNo(state.account), '提交中...')) navigateBack(2)
  }

  return reactive({ ...toRefs(state), submit })
}
