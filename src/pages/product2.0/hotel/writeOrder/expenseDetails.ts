import { type Amount, sumYuan, timesYuan } from '@/common/utils/money'
import type { ChosenCoupon } from '@/mixins/coupons/chosenCoupon'
import type { Bill } from '@/mixins/hotel/order/priceRules'
import type { FeeDetail } from '@/mixins/orders/feeDetail'

const once = (name = '', price = 0) => ({ name, count: 1, price })

/** Of a stay at home. The agency's fee is in the room's price, and the insurance is free. */
export function setExpenseDetails(bill: Bill, total: number, coupon: ChosenCoupon | undefined, serviceFee: Amount): FeeDetail {
  const { roomName, unitPrice, rooms, nights, gift, supplierCoupons, isInsured } = bill
  const discounts = [
    ...coupon ? [once(coupon.Name, -(coupon.Price ?? 0))] : [],
    ...supplierCoupons.map(({ Name, Amount }) => once(Name, -Amount)),
  ]
  return {
    total,
    priceTypeName: '房费',
    priceValue: timesYuan(unitPrice, rooms * nights),
    prices: [
      { name: roomName, count: `${rooms}间`, night: `${nights}晚`, price: unitPrice },
      ...Number(serviceFee) ? [{ name: '含Norvant服务费', value: `￥${serviceFee}` }] : [],
    ],
    pack: { typeName: '礼包费用', items: gift ? [once(gift.ProductName, gift.SalsePrice)] : [] },
    insuranceExpense: { typeName: '保险费用', total: 0, items: isInsured ? [once('酒店取消险')] : [] },
    coupon: { typeName: '优惠', total: sumYuan(...discounts.map(({ price }) => price)), items: discounts },
  }
}
