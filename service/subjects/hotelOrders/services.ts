import { hotelValueAddService, type ValueService } from '../../../src/common/endpoints/orders/services'
import { answer, ok, refuse } from '../../machinery/answer'
import { insuranceView } from '../hotelAfterSales/insurance'
import { noSuchOrder, visibleOrder } from '../orders/orders'
import { hasFailed, type PriceLine } from '../orders/record'
import { pointsOf, sharedOut } from '../orders/views'

const giftPack = ({ name, price, count }: PriceLine): ValueService => ({
  UnitPrice: price,
  ProductNumber: count,
  YouxiangProduct: {
    YouXiangServiceInfo: { Title: name, TitleName: '含20元用车券及专属客服', FlightProductType: 2 },
    Gifts: [
      { Name: '用车券', WorthPrice: 20, TextList: ['接送机可用'], Description: '离店后发放，30天内有效。' },
      { Name: '专属客服', WorthPrice: 15, Description: '入住期间优先接入人工客服。' },
    ],
  },
})

answer(hotelValueAddService, ({ OrderSerialNo }, { world, member }) => {
  const order = visibleOrder(world, member, OrderSerialNo, 'hotel')
  if (!order) return refuse(noSuchOrder)
  if (hasFailed(order)) return ok({ IsHasValueAddService: false })

  const linesOf = (kind: PriceLine['kind']) => order.lines.filter(line => line.kind === kind)
  const insurance = order.details.insurance && insuranceView(order.details.insurance, order.no)
  const UsedCouponList = linesOf('coupon').map(({ name }) => ({ ProductName: name }))
  const ValueServiceList = linesOf('pack').map(giftPack)
  const cashBack = order.cashBack ? sharedOut(order, Math.round(order.cashBack * 100)) : []
  return ok({
    IsHasValueAddService: !!(UsedCouponList.length || ValueServiceList.length || insurance || order.cashBack || order.earnedPoints),
    UsedCouponList,
    ValueServiceList,
    OrderReturnCashInfo: {
      PassengerReturnCashDetailList: cashBack.map(({ name, amount }) => ({ CustomerName: name, ReturnCashAmt: amount / 100 })),
    },
    OrderBonusPointsInfo: { TotalBonusPointsAmount: order.earnedPoints, PassengerBonusPointsDetailList: pointsOf(order) },
    InsuranceList: insurance ? [{ ...insurance, IsCanClick: insurance.Status !== 20 && !!insurance.ButtomName }] : [],
    Reply: insurance?.Reply,
  })
})
