import { same } from '../compare.mjs'

/** An address for paper invoices is added or changed. */
export default {
  member: ['accountant'],
  open: ['/pages/invoice/address/address', /新增|编辑/],
  page: 'pages/invoice/address/addAddress',
  submit: /^保存$/,
  patience: 10,
  sends: 'SubmitMailInfo',
  taps: [[3, /所在地区/]],
  compare({ fields, text }, sent, { subject }) {
    const region = subject('cities/districts').regionWithIds(sent.CityId, sent.DisAreaId)
    return [
      same('receiver', fields.收件人, sent.ContactName),
      same('phone', fields.手机号, sent.ContactPhone),
      same('address', fields.详细地址, sent.Address),
      same('region', /所在地区 (\S+)/.exec(text)?.[1], [region?.ProvinceName, region?.CityName, region?.DisAreaName].filter(Boolean).join('/')),
    ].flat()
  },
}
