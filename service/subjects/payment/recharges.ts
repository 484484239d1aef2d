/*
 * Lets an enterprise top up its account: offers the ways and amounts, makes online recharges
 * payable at the cashier, and lists past ones page by page. Online recharges raise the balance
 * when they are settled, while reported bank transfers are merely listed as waiting. Offer and
 * payment are for managers only; the list shows the records of all members of the enterprise.
 */
import { payTypes } from '../../../src/common/endpoints/payment/pay'
import {
  bankTransfer,
  otherAmount,
  rechargeListApi,
  rechargeProduct,
  rechargeTipsApi,
} from '../../../src/common/endpoints/payment/recharge'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import { worldPart } from '../../machinery/world'
import { memberNamed } from '../orders/orders'
import { timeText } from '../orders/views'
import { acceptPayables } from './payables'
import { isAmount, transfersOf } from './transfers'

/**
 * Yuan for a single online recharge, shown in the tips and enforced by the payable. Exactly this
 * much is still allowed.
 */
const onlineLimit = 50000
const managersOnly = '只有企业管理员可以充值'

/** What has been paid in online, the newest first. */
const rechargesOf = worldPart(world => Array.from({ length: 12 }, (_, index) => ({
  member: memberNamed(world, 'treasurer'),
  amount: 5000 + 1000 * (index % 4),
  at: world.clock.now().subtract(3 + 14 * index, 'day'),
})))

/**
 * The entry for a free amount comes last and has no `PaymentAmount`.
 */
const online = (Type: number, Title: string, amounts: number[]) => ({
  Type,
  Title,
  Body: '支付后实时到账',
  SpecialTip: `单笔最高${onlineLimit}元`,
  PaymentAmountInfo: [...amounts.map(PaymentAmount => ({ AmountType: 1, PaymentAmount })), { AmountType: otherAmount }],
})

answer(rechargeTipsApi, (_, { member }) => {
  if (!member.customer.IsManage) return refuse(managersOnly)
  const amounts = [1000, 2000, 5000, 10000, 20000]
  const PaymentAccount = {
    Title: '收款账户',
    SubTitle: '请转账至以下账户，再提交审核',
    BankAccountNo: '0000 0000 0000 1020',
    BankName: '示例银行上海分行',
    BankAccountName: 'Norvant商旅（本地试用）',
  }
  return okFields({
    PayTypeList: [
      online(payTypes.alipay, '支付宝', amounts),
      online(payTypes.weChat, '微信支付', amounts),
      { Type: bankTransfer, Title: '银行转账', Body: '线下转账，审核后到账', SpecialTip: '到账后10分钟内核实', PaymentAccount },
    ],
  })
})

acceptPayables('recharges', ({ ProductType, RechargePrice }, { world, member }) => {
  if (Number(ProductType) !== rechargeProduct) return undefined
  // Nothing is stored before payment, so the price has to come with the key each time the payable
  // is looked up.
  const amount = Number(RechargePrice)
  const account = member.enterprise.index
  // The first objection that is not false wins: the member's role, then the form of the amount,
  // then the limit. 60000 passes `isAmount` and stops at the limit, while 1.234 already fails the
  // form.
  return {
    serialNo: '',
    productType: rechargeProduct,
    title: `${account.EnterpriseName} 账户充值`,
    amount,
    objection: [
      !member.customer.IsManage && managersOnly,
      !isAmount(String(RechargePrice)) && '充值金额不正确',
      amount > onlineLimit && `单笔最高${onlineLimit}元，大额请使用银行转账`,
    ].find(objection => objection !== false),
    // The balance is raised here because `takePayment` books nothing for a recharge: it has no
    // enterprise share, so the charge there is 0.
    settle() {
      account.AccountBalance = Math.round(((account.AccountBalance ?? 0) + amount) * 100) / 100
      rechargesOf(world).unshift({ member, amount, at: world.clock.now() })
      return undefined
    },
  }
})

// Both lists are merged and sorted newest first, and the numbers count down with them. For
// enterprise 7 with 14 records the newest is R7014 and the oldest R7001, so a record keeps its
// number when newer ones arrive.
answer(rechargeListApi, ({ Page }, { world, member: { enterprise } }) => {
  const records = [
    ...transfersOf(world).map(transfer => ({ ...transfer, Status: '待审核' })),
    ...rechargesOf(world).map(recharge => ({ ...recharge, Status: '充值成功' })),
  ]
    .filter(({ member }) => member.enterprise === enterprise)
    .sort((one, other) => other.at.diff(one.at))
    .map(({ amount, at, Status }, index, { length }) => ({
      ROrderSerialNo: `R${enterprise.index.EnterpriseId * 1000 + length - index}`,
      PayTime: timeText(at),
      Status,
      PayPrice: amount,
      EnterpriseName: enterprise.index.EnterpriseName,
    }))
  // A last page that is only partly filled counts as well: 14 records at 10 a page make 2.
  const PageInfo = { PageNums: Math.ceil(records.length / Page.Size) }
  return { ...ok({ RechargeList: pageOf(records, Page.Index, Page.Size) }), fields: { PageInfo } }
})
