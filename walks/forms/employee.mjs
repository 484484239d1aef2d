import { same } from '../compare.mjs'
import { fillsIn } from './payeeAccount.mjs'

/** An employee is added to an enterprise, by its own staff or by those who sell to it. */
export default {
  member: ['sales', 'approver'],
  open: ['/pages/index3.0/veldra/addEnterpriseEmployees'],
  page: 'pages/index3.0/veldra/addEnterpriseEmployees',
  submit: /^确认$/,
  patience: 10,
  sends: 'Customer/RegisterCustomerInfo',
  taps: [[3, /所属公司/]],
  more: [fillsIn],
  compare({ text, fields }, sent, { subject, world }) {
    const enterprises = subject('members/enterprises').enterprisesOf(world)
    const { index } = Object.values(enterprises).find(({ index }) => index.EnterpriseId === sent.EnterpriseId)
    return [
      same('enterprise', /所属公司 (\S+)/.exec(text)?.[1], index.EnterpriseName),
      same('name', fields.姓名, sent.Name),
      same('phone', fields.手机号码, sent.Phone),
      same('ID card', fields.身份证号, sent.IdentityNo),
    ].flat()
  },
}
