import { same } from '../compare.mjs'

/** A title for paper invoices is added or changed. */
export default {
  member: ['accountant'],
  open: ['/pages/invoice/title/title', /新增|编辑/],
  page: 'pages/invoice/title/addTitle',
  submit: /^保存$/,
  patience: 10,
  sends: 'SubmitInvoiceTitleInfo',
  taps: [[3, /类型|专用发票/]],
  look: (_, page) => ({ hasVat: !!page.querySelector('[role=switch][aria-checked=true]') }),
  compare({ fields, text, hasVat }, sent) {
    const isCompany = /类型 公司/.test(text)
    return [
      same('kind', isCompany ? hasVat ? 2 : 1 : 0, sent.Type),
      same('title', fields.抬头, sent.Title),
      isCompany ? same('tax number', fields.税号, sent.No) : [],
      hasVat && isCompany
        ? same('company', [fields.公司地址, fields.公司电话, fields.开户银行, fields.银行账号],
            [sent.RegisterAddress, sent.CompanyTel, sent.RegisterBank, sent.BankNum])
        : [],
    ].flat()
  },
}
