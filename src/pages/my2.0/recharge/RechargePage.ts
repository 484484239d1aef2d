import { computed, reactive, ref, toRefs } from 'vue'
import { currentPage, navigateBack, usePage } from '@/kit/page'
import type { PaymentProvider } from '@/kit/phone'
import { GetPayInfoByPayType, payTypes } from '@/common/endpoints/payment/pay'
import {
  bankTransfer,
  otherAmount,
  type RechargeAmountOption,
  type RechargePayType,
  rechargeProduct,
  rechargeTipsApi,
} from '@/common/endpoints/payment/recharge'
import { inform, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { formatAmountInput } from '@/mixins/bills/fields/amount'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { transferMixin } from '@/mixins/payment/transfer'

const providers: Record<number, PaymentProvider> = { [payTypes.alipay]: 'alipay', [payTypes.weChat]: 'wxpay' }

/** Tops up the enterprise's account: at once by a payment app, or by a bank transfer that the agency checks. */
export function RechargePage() {
  const page = usePage()
  const state = reactive({
    checkPayItem: undefined as RechargePayType | undefined,
    /** It outlasts a change of the pay type. */
    checkPriceItem: undefined as RechargeAmountOption | undefined,
    onlinePayAmount: '',
    /** For a bank transfer: how much, and from where. */
    rechargeAmount: '',
    PayAccount: '',
  })
  const transferText = () => `${amount.value} ${state.PayAccount}`
  /** The transfer that was told last. The form keeps it, and must not tell it twice. */
  const reported = ref('')

  let ways: RechargePayType[] = []
  const entries = useEntries()
  entries.keep(state, 'checkPriceItem', 'onlinePayAmount', 'rechargeAmount')
  entries.keepAs('way', () => state.checkPayItem?.Type, type => (state.checkPayItem = ways.find(({ Type }) => Type === type) ?? ways[0]))

  const opening = openingMixin(async () => {
    ways = (await $request({ apiName: rechargeTipsApi })).PayTypeList ?? []
    state.checkPayItem = ways[0]
    await entries.resume()
    return ways
  })

  const isTransfer = computed(() => state.checkPayItem?.Type === bankTransfer)
  const isReported = computed(() => isTransfer.value && transferText() === reported.value)
  const isOther = computed(() => state.checkPriceItem?.AmountType === otherAmount)
  const amount = computed(() => !isTransfer.value && !isOther.value
    ? state.checkPriceItem?.PaymentAmount
    : formatAmountInput(isTransfer.value ? state.rechargeAmount : state.onlinePayAmount))
  const isChosen = (option: RechargeAmountOption) => !!state.checkPriceItem && option.PaymentAmount === state.checkPriceItem.PaymentAmount

  const { submit } = submitMixin()
  const { reportTransfer, payInApp } = transferMixin()

  async function report() {
    if (!Number(amount.value)) return Toast('请输入充值金额')
    if (!state.PayAccount) return Toast('请输入您的充值账户')
    const own = transferText()
    if (!await reportTransfer(String(amount.value), state.PayAccount)) return
    reported.value = own
    void inform('提交审核成功，已通知客服专员进行审核')
  }

  async function payOnline() {
    if (!state.checkPriceItem?.AmountType) return Toast('请选择充值金额')
    if (isOther.value && !Number(amount.value)) return Toast('请输入充值金额')
    const params = { Type: state.checkPayItem!.Type, ProductType: rechargeProduct, RechargePrice: amount.value }
    const provider = providers[params.Type]
    if (!provider) return Toast('支付失败')
    let orderInfo = ''
    const prepare = async () => (orderInfo = (await $request({ apiName: GetPayInfoByPayType, params })).PayPram ?? '')
    if (!await submit(prepare, '支付中...')) return
    if (await payInApp(provider, orderInfo) && currentPage() === page) navigateBack()
  }

  /** Also while the payment app is opening. */
  let isBusy = false
  async function toRecharge() {
    if (isBusy || isReported.value) return
    isBusy = true
    await (isTransfer.value ? report() : payOnline()).finally(() => (isBusy = false))
  }

  return reactive({ ...toRefs(state), ...opening, isTransfer, isReported, isOther, amount, isChosen, toRecharge })
}
