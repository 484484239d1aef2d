import { same } from '../compare.mjs'
import { labelOf } from '../page.mjs'
import { service } from '../phone.mjs'
import { fillsIn } from './payeeAccount.mjs'

const form = 'pages/index3.0/veldra/addEnterpriseEmployees'
/** Whose record each page was opened for. */
const opened = new Map()

/** An employee's record is corrected. */
export default {
  member: ['approver'],
  open: ['/pages/index3.0/veldra/enterpriseEmployees', /^编辑/],
  page: form,
  submit: /^确认$/,
  patience: 10,
  orders: 2,
  search: ['陈', '林', '周'],
  sends: 'Customer/RegisterCustomerInfo',
  more: [fillsIn],
  onStart: () => opened.clear(),
  onTap(control, phone) {
    const [, kind, name] = /^(编辑|新增企业员工)(\S*)/.exec(labelOf(control)) ?? []
    const page = phone.app.kit.currentPage()
    if (!kind || page.route !== form) return
    const found = service.subject('employees/employees').employeesOf(phone.world).filter(({ MemberName }) => MemberName === name)
    if (kind !== '编辑') opened.set(page.id, '')
    else if (found.length === 1) opened.set(page.id, found[0].MemberId)
  },
  compare: ({ fields, form }, sent) => [
    opened.has(form.id) ? same('whose', opened.get(form.id), sent.ModifiedCustomerId) : [],
    same('fields', [fields.姓名, fields.手机号码, fields.身份证号], [sent.Name, sent.Phone, sent.IdentityNo]),
  ].flat(),
}
