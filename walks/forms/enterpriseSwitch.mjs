import { same } from '../compare.mjs'
import { labelOf } from '../page.mjs'
import { service } from '../phone.mjs'

/** He goes on with another of his accounts. */
export default {
  member: ['traveller', 'consultant', 'sales'],
  open: ['/pages/my2.0/userInfo/userInfo', /^(切换企业|工号)/],
  page: 'pages/my2.0/userInfo/userInfo',
  popup: /当前登录/,
  submit: /有限公司|集团|\d+-\d{4}$/,
  orders: 3,
  sends: 'updateCustomerEnterpriseLogin',
  look(hand, _, random) {
    const rows = hand.matching(this.submit)
    const button = rows.length ? random.of(rows) : undefined
    return !!button && { button, chosen: labelOf(button) }
  },
  compare({ chosen }, _, { member }) {
    const { EnterpriseId, EnterpriseName } = member?.enterprise.index ?? {}
    return chosen.includes(EnterpriseName) || chosen.includes(`${EnterpriseId}-`) ? [] : same('account', chosen, EnterpriseName)
  },
  atEnd(hand) {
    const { app, world } = hand.phone
    const { MemberInfo, CompanyName, EnterpriseId } = app.GetSettings()
    const account = service.subject('members/members').membersOf(world).all.find(({ MemberId }) => MemberId === MemberInfo?.MemberId)
    const { EnterpriseName, EnterpriseId: id } = account.enterprise.index
    const isShown = hand.route() !== this.page || hand.layer().kind !== 'page' || hand.page().textContent.includes(EnterpriseName)
    const inRecord = [CompanyName, EnterpriseId, MemberInfo.EnterpriseId]
    return [same('record', [EnterpriseName, id, id], inRecord), same('on the page', true, isShown)].flat()
  },
}
