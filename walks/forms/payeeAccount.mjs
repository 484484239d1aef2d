import { same } from '../compare.mjs'
import { inputsIn } from '../page.mjs'

/** For a form whose messages name its fields otherwise than their rows do. */
export const fillsIn = [8, (hand, random) => {
  const empty = inputsIn(hand.page()).filter(({ value }) => !value)
  return empty.length && hand.type(random.of(empty))
}]

/** An account is added to which bills are paid out. */
export default {
  member: ['traveller', 'marketer'],
  open: ['/pages/expenseControl/components/saveCollectionInfo'],
  page: 'pages/expenseControl/components/saveCollectionInfo',
  submit: /^保存$/,
  patience: 15,
  sends: 'SaveReceiptAccountInfo',
  taps: [[3, /开户|供应商/]],
  more: [fillsIn],
  compare({ rows }, sent, { subject }) {
    const region = subject('cities/provinces').areaWithIds(sent.ProvinceId, sent.CityId)
    return [
      same('holder', rows.收款户名, sent.CollectionName),
      same('number', rows.银行账号, sent.BankAccount ?? sent.BranchBankNo),
      same('region', rows.开户行地区, [...new Set([region?.ProvinceName, region?.CityName])].join('')),
      same('branch', rows.开户支行 ?? rows.开户行名称, sent.BranchBankName),
      'BranchBankCode' in sent ? same('code of the branch', rows.支行行号, sent.BranchBankCode) : [],
    ].flat()
  },
}
