import { computed, reactive } from 'vue'
import { inChannel } from '@/common/channels'
import type { PriceDetail } from '@/common/endpoints/orderForm/types'
import { sumYuan } from '@/common/utils/money'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { Cost } from '@/mixins/orderForm/price'
import { afterCoupon, type Item, priceOf, type Purchase } from './priceRules'
import type { TrainFormSteps, TrainOrder } from './trainOrder'

/** What the order costs, and the extras that the user can add to it. */
export function trainPriceMixin(kit: OrderFormKit, order: TrainOrder, steps: TrainFormSteps) {
  const item = (name: string, price: number, isSelfPay?: boolean): Item =>
    ({ name, price, isPersonal: !!kit.isTravelBussiness && isSelfPay })

  function tickets() {
    if (order.grabTicketVO.IsGrabOrder) return [item('车票票价(按最高票面价计算)', order.seatMaxPrice)]
    return order.legs.map(({ SeatName = '' }, index) =>
      item(order.trainIsTransfer ? `${SeatName}票价` : '车票票价', order.trains[index]?.SalesPrice ?? 0))
  }

  const insured = () => order.InsuranceInfoList.filter(({ isChecked }) => isChecked)

  function purchase(): Purchase {
    const { speedPackage: speed, topspeedTicketInfo: topspeed, submitInfoData: { FreeCheckPriceInfo: charge } } = order
    return {
      count: order.passengerList.length,
      tickets: tickets(),
      speed: speed && order.grabTicketVO.IsGrabOrder ? item(speed.Title, speed.Price, speed.IsSelfPay) : undefined,
      modeCharge: charge?.Name ? item(charge.Name, charge.Price, charge.IsSelfPay) : undefined,
      topspeed: topspeed?.IsSelected ? item(topspeed.ProductName, topspeed.SalsePrice, topspeed.IsSelfPay) : undefined,
      insurances: insured().map(({ InsuranceName, SalsePrice, IsSelfPay }) => item(InsuranceName, SalsePrice, IsSelfPay)),
    }
  }

  const priced = computed(() => priceOf(purchase()))

  function cost(): Cost {
    const { total, personal } = priced.value
    const own = Math.min(sumYuan(personal, kit.isSelfPaid ? kit.overAmount : 0), total)
    return { beforeCoupon: total, total: off => afterCoupon(total, own, off), personal: () => own }
  }

  const periceDetailDataNew = computed((): PriceDetail => {
    const { off } = kit
    const coupon = kit.usedCoupons.length ? [{ Title: kit.couponInfo.Name ?? '', UnitPrice: -off }] : []
    return kit.withPoints({
      TotalAmount: kit.totalPrice,
      AmountOfPersonal: kit.amountOfPersonal,
      AmountOfCompany: sumYuan(kit.totalPrice, -kit.amountOfPersonal),
      FeeDetailList: [...priced.value.groups, { Title: '优惠', TotalAmount: sumYuan(-off), SubFeeLDetailist: coupon }],
    })
  })

  /** One channel's standard counts the extras too. */
  function extrasChanged() {
    if (inChannel('standardOfExtras', kit.refId)) steps.validataStandard()
  }

  function changeInsuranceChecked(index: number) {
    const insurance = order.InsuranceInfoList[index]
    if (!insurance || insurance.disabled || !order.isOnSale()) return
    insurance.isChecked = !insurance.isChecked
    order.ownInsurances[insurance.InsuranceId] = insurance.isChecked ? insurance.InsuranceName : ''
    extrasChanged()
  }

  function checkGift() {
    const { topspeedTicketInfo: topspeed } = order
    if (!topspeed || !order.isOnSale()) return
    topspeed.IsSelected = !topspeed.IsSelected
    extrasChanged()
  }

  function toCheckCoupon() {
    if (order.isOnSale()) kit.toCheckCoupon()
  }

  return reactive({ periceDetailDataNew, cost, changeInsuranceChecked, checkGift, toCheckCoupon })
}
