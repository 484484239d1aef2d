import type { CollectionAccount, PayingUnit } from '../../../src/common/endpoints/bills/accounts'
import { type BillOption, GetPaymentBillDetail } from '../../../src/common/endpoints/bills/details'
import { defineBill } from './record'
import { answerClassicDetail } from './views'

declare module './record' {
  interface BillDetails {
    7: { payTime: string, account: CollectionAccount, payer: PayingUnit, purpose?: BillOption, urgency?: BillOption }
  }
}

defineBill(7, { name: '付款申请单', prefix: 'FK', row: ({ amount }) => ({ LoanAmount: amount }) })

answerClassicDetail(GetPaymentBillDetail, [7], ({ amount, details: { payTime, account, payer, purpose, urgency } }) => ({
  PayAmount: amount,
  PayTime: payTime,
  AccountDetial: account,
  PayerModel: { ...payer, EnterpriseName: payer.CETNCompanyName },
  PurposeOption: purpose,
  UrgentOption: urgency,
}), 'UpdateTime')
