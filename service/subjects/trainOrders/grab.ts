/*
 * Lets a member cancel a train order while its tickets are being grabbed, or move it to a faster
 * grab package. An upgrade takes two steps: the request only notes the chosen package in
 * `upgradeTo`, and the payable built from that note makes it the order's `grabPackageId` once it
 * is settled. Both steps price the upgrade as the difference between the two packages.
 */
import { CancelGrabOrder, UpgradeGrabOrder } from '../../../src/common/endpoints/train/order'
import { answer, ok, refuse } from '../../machinery/answer'
import { cancelOrder } from '../orders/life'
import { noSuchOrder, ownOrder } from '../orders/orders'
import { productOf } from '../orders/products'
import { acceptPayables } from '../payment/payables'
import { grabPackages } from '../trains/tickets'
import type { TrainOrder } from './tickets'

const grabIsOver = '抢票已结束，请刷新后查看'

const isGrabbing = ({ state, details }: TrainOrder) => state === 'holding' && !!details.isGrab
const packageWith = (id?: number) => grabPackages.find(({ ProductId }) => ProductId === id)

/** Yuan for one passenger; nothing above 0 unless the package is faster than the order's. */
const surchargeOf = ({ details }: TrainOrder, id?: number) =>
  (packageWith(id)?.Price ?? 0) - (packageWith(details.grabPackageId)?.Price ?? 0)

answer(CancelGrabOrder, ({ SerialNo }, { world, member }) => {
  const order = ownOrder(world, member, SerialNo, 'train')
  if (!order) return refuse(noSuchOrder)
  const refusal = isGrabbing(order) ? cancelOrder(world, order) : grabIsOver
  return refusal ? refuse(refusal) : ok()
})

answer(UpgradeGrabOrder, ({ SerialNo, ProductId }, { world, member }) => {
  const order = ownOrder(world, member, SerialNo, 'train')
  if (!order) return refuse(noSuchOrder)
  if (!isGrabbing(order)) return refuse(grabIsOver)
  // An unknown id counts as price 0, so it is refused here along with the same or a cheaper
  // package. From a package at 10 to one at 30, the surcharge is 20.
  if (surchargeOf(order, ProductId) <= 0) return refuse('请选择更快的抢票速度')
  order.details.upgradeTo = ProductId
  return ok()
})

acceptPayables('faster grabs', ({ SerialNo = '', AdditionalValueAddedProductType }, { world, member }) => {
  const order = AdditionalValueAddedProductType && ownOrder(world, member, SerialNo, 'train')
  const faster = packageWith(order?.details.upgradeTo)
  if (!order || !faster) return undefined
  const price = surchargeOf(order, faster.ProductId)
  const line = { kind: 'pack' as const, name: `升级${faster.Title}`, price, count: order.travellers.length }
  // Settling leaves `upgradeTo` in place but makes it the current package, so the difference falls
  // to 0. A price of 0 therefore means that this upgrade has been paid.
  const objection = !price ? '订单已支付，请勿重复支付' : isGrabbing(order) ? undefined : grabIsOver

  return {
    serialNo: order.no,
    productType: productOf(order).type,
    title: line.name,
    amount: price * line.count,
    isBusiness: !!order.business && !faster.IsSelfPay,
    objection,
    settle(_payment, giveBack) {
      if (objection) return objection
      order.details.grabPackageId = faster.ProductId
      order.lines.push(line)
      // A package that the traveller pays for himself is not charged as business, so its sum is
      // kept apart.
      if (order.business && faster.IsSelfPay) order.selfPaid += price * line.count
      order.giveBack.push(giveBack)
    },
  }
})
