import { same } from '../compare.mjs'
import { textOf } from '../page.mjs'

/** A faster search is bought for a train that is sold out. */
export default {
  member: ['owner'],
  open: ['/pages/order3.0/train/detail?orderNo=T20260403', /^立即加速$/],
  page: 'pages/order3.0/train/detail',
  popup: /成功率/,
  submit: /^确认购买$/,
  sends: 'UpgradeGrabOrder',
  but: /^(关闭|取消)$/,
  taps: [[3, /抢票 成功率/]],
  look: (_, page) => ({ speed: textOf(page.querySelector('[role=radio][aria-checked=true]')) }),
  compare({ speed }, sent, { subject }) {
    // The order has the second one already.
    const [, own, ...faster] = subject('trains/tickets').grabPackages
    const bought = faster.find(({ ProductId }) => ProductId === sent.ProductId)
    return [
      same('order', 'T20260403', sent.SerialNo),
      same('speed', speed.split(' ')[0], bought?.Title),
      same('price', /\+￥([\d.]+)/.exec(speed)?.[1], bought?.Price - own.Price),
    ].flat()
  },
}
