import { applications, costs, department, finance, phone, same } from '../compare.mjs'

const uses = { 1: '出差', 2: '加班', 3: '其它' }

/** What the enterprise wants to know of a meal, before the partner's page opens. */
export default {
  member: ['traveller', 'applicant', 'tripDiner', 'voyager', 'commuter', 'noMeals', 'marketer'],
  open: ['/pages/product3.0/takeout/index'],
  page: 'pages/product3.0/takeout/index',
  submit: /^开始点单$/,
  sends: 'order/presave',
  taps: [[4, /^(出差|加班|其它|因私|因公)/], [3, /出差申请|部门|成本中心|项目中心/]],
  look: (_, page) => ({ reason: page.querySelector('[aria-label=外卖事由]')?.value }),
  compare(shown, sent, world) {
    // Private meals have none.
    const purpose = shown.chosen.预订事由 ?? shown.chosen.外卖事由
    return [
      phone(shown, sent.Phone),
      same('purpose', purpose, sent.IsTravelBussiness ? uses[sent.UseType] : undefined),
      sent.IsTravelBussiness
        ? [
            sent.UseType === 3 ? same('reason', shown.reason, sent.Reason) : [],
            applications(shown, sent.ExternalBusinessOrderIds, world),
            department(shown, sent.DepartmentId, world),
            costs(shown, sent.CostCenterListV2),
            finance(shown, sent, world),
          ].flat()
        : [],
    ].flat()
  },
}
