import { same } from '../compare.mjs'
import { inputsIn } from '../page.mjs'

/** A meal that is sent elsewhere than the trip leads needs a reason before it is paid. */
export default {
  member: ['traveller', 'tripDiner'],
  prepare(subject, world, booker) {
    subject('orders/orders').createOrder(world, {
      product: 'takeout', booker, levels: [], selfPaid: 18,
      business: { department: '产品部', reason: '出差用餐', applicationIds: [], costCenters: [] },
      contact: { name: booker.person.name, phone: booker.person.phone },
      lines: [{ kind: 'fare', name: '餐费', price: 68, count: 1 }],
      details: { restaurant: '江南小厨', content: '双人套餐', address: '苏州市工业园区星湖街328号', arrives: world.clock.now().add(45, 'minute') },
    })
  },
  open: ['/components/overStandard?productType=10&serialNo=W20269001&isjourney=1'],
  page: 'components/overStandard',
  submit: /^(提交|确定|确认|继续预订|下一步|预订|去支付|支付)$/,
  sends: 'order/addOverReason',
  look: (_, page) => ({ reason: inputsIn(page)[0]?.value }),
  compare: ({ form, reason }, sent) => [
    same('order', form.query.serialNo, sent.orderSerialNo),
    same('reason', reason, sent.journeyChangeReason),
  ].flat(),
}
