import { amount, day, row, same } from '../compare.mjs'

/** Of each account. */
const misread = {}

/** An invoice that could not be read is typed, in the newer expense module. */
export default {
  member: ['traveller', 'marketer'],
  prepare(subject, world, account) {
    misread[account.MemberId] = subject('accountBook/store').addInvoice(world, account, 88, { ErrorType: 5, InvoiceNumber: '' })
  },
  open: [(_, app) => `/pages/expenseControl/editInvoice?invoiceId=${misread[app.GetSettings().MemberInfo.MemberId].InvoiceId}`],
  page: 'pages/expenseControl/editInvoice',
  submit: /^保存(并验真)?$/,
  patience: 20,
  sends: 'CostInvoice/AddCostInvoices',
  taps: [[3, /发票类型|开票日期/]],
  compare({ rows }, sent, { calls }) {
    const { result } = calls.find(({ path, result }) => path.endsWith('GetInvoiceTypeList') && result?.fields)
    const type = result.fields.Result.InvoiceTypeList.find(({ Key }) => String(Key) === String(sent.InvoiceType))
    return [
      same('type', rows.发票类型, type?.Value),
      row('code', rows.发票代码, sent.InvoiceCode),
      row('number', rows.发票号码, sent.InvoiceNumber),
      day('day', rows.开票日期, sent.InvoiceDate),
      row('check code', rows.校验码, sent.CheckCode || ''),
      amount('amount', rows.发票金额, sent.InvoiceAmount),
    ].flat()
  },
}
