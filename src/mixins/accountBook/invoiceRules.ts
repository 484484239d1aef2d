type Need = 'required' | 'optional' | 'hidden'

/** What the invoice form asks for. Number and date are required unless the invoice is only saved. */
export interface InvoiceRule {
  onlySave: boolean
  code: Need
  needCheckCode: boolean
  amount: Need
  amountHint: string
}

export interface InvoiceForm {
  /** By type code; an invoice of any other type is only saved. */
  verified: [types: number[], rule: Partial<InvoiceRule>][]
  onlySaved: Partial<InvoiceRule>
  numberHint: string
  dateMessage: string
}

const withCheckCode = [10004, 10010, 10011, 10014]

export const classicInvoiceForm: InvoiceForm = {
  verified: [
    [[10001, 10002, 10003], {}],
    [withCheckCode, { needCheckCode: true, amount: 'optional', amountHint: '发票金额' }],
    [[10015], { amountHint: '价税合计' }],
    [[10016, 10017], { code: 'hidden', amountHint: '价税合计' }],
  ],
  onlySaved: { amount: 'optional', amountHint: '发票金额' },
  numberHint: '请输入发票号码',
  dateMessage: '请选择发票日期',
}

export const newInvoiceForm: InvoiceForm = {
  verified: [
    [[10001, 10003], {}],
    [withCheckCode, { needCheckCode: true, amount: 'hidden' }],
    [[10015], { amountHint: '车价合计' }],
  ],
  onlySaved: {},
  numberHint: '8位数字',
  dateMessage: '请填选择开票日期',
}

export function invoiceRuleOf({ verified, onlySaved }: InvoiceForm, type: number | string): InvoiceRule {
  const own = verified.find(([types]) => types.includes(Number(type)))?.[1] ?? { onlySave: true, code: 'optional', ...onlySaved }
  return { onlySave: false, code: 'required', needCheckCode: false, amount: 'required', amountHint: '不含税金额', ...own }
}
