import { carButtons, carOrderStatus, type RideDetail } from '@/common/endpoints/car/order'
import { toFen } from '@/common/utils/money'

const { accepted, arrived, toPay, finished, cancelledLate } = carOrderStatus

/** While a new driver is being sought, the old one is still named. */
export const dispatchOf = (order?: RideDetail) => order?.IsReDispatch ? order.ReDispatchStatus === 100 ? 'running' : 'done' : ''

/** What a ride that is paid with points costs. The other amounts then tell the same in yuan. */
export const pointsOf = ({ BonusPointsUseAmount, totalPrice }: RideDetail) => BonusPointsUseAmount || totalPrice || 0

/** Who pays, or has paid; the rider's part of a shared fare comes apart, as `amount`. */
export function moneySuffix(detail: RideDetail): { text: string, amount?: number } | undefined {
  const { orderStatus, CompanyIsPayFinish, PersonalIsPayFinish, PersonalPaid } = detail
  if (![toPay, finished, cancelledLate].includes(orderStatus)) return undefined
  const [total, company, personal] = [toFen(detail.totalPrice), toFen(detail.CompanyPaid), toFen(PersonalPaid)]
  if (total === company) return { text: CompanyIsPayFinish ? '(企业已支付)' : '(需企业支付)' }
  if (personal > 0 && personal < total) return { text: PersonalIsPayFinish ? '(已自付' : '(需自付', amount: PersonalPaid }
  return personal === total ? { text: PersonalIsPayFinish ? '(已全额自付)' : '(需全额自付)' } : undefined
}

export const getStatusDesc = ({ orderStatus, departureTime, finishTime }: RideDetail) =>
  orderStatus === finished ? [{ text: '出发', time: departureTime }, { text: '到达', time: finishTime }] : []

/** The row of buttons, in the service's order. Paying has a place of its own. */
export function buttonsOf(codes: number[], orderStatus: number) {
  const texts: Record<number, string> = {
    [carButtons.callDriver]: '联系司机',
    [carButtons.callService]: '联系客服',
    [carButtons.cancel]: orderStatus === accepted || orderStatus === arrived ? '取消用车' : '取消订单',
    [carButtons.again]: '再次预订',
    90: '再次预订',
    100: '再次预订',
  }
  return codes.filter(code => texts[code]).map(code => ({ code, text: texts[code]! }))
}
