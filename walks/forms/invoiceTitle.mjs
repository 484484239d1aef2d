import { same } from '../compare.mjs'

/** A title for electronic invoices is added or changed. */
export default {
  member: ['treasurer', 'traveller'],
  open: ['/pages/my2.0/invoice/titleList', /新增发票抬头|编辑/],
  page: 'pages/my2.0/invoice/addTitle',
  submit: /^确认$/,
  patience: 10,
  sends: 'member/invoice/save',
  taps: [[3, /公司|个人/]],
  compare: ({ fields, chosen }, sent) => [
    same('kind', chosen.类型, sent.type === 1 ? '公司' : '个人'),
    same('title', fields.抬头, sent.invoiceTitle),
    same('mail', fields.邮箱, sent.email),
    same('company', [fields.税号, fields.地址, fields.电话, fields.开户行],
      [sent.invoiceTax, sent.companyAddress, sent.companyPhone, sent.companyBankName]),
  ],
}
