import { productTypeConfig } from '@/common/products'
import type { OverRecord } from '@/mixins/orderForm/v1/rules'

export const productWords: Partial<Record<number, string>> = { 1: '酒店', 5: '机票', 51: '机票', 6: '火车票', 10: '外卖' }

/** One for each room or passenger and leg; those within the standard come first. */
export function overReasonLines(records: OverRecord[], productType: number, isRoundTrip: boolean) {
  const sorted = [...records].sort((one, other) => Number(!!one.IsOver) - Number(!!other.IsOver))
  return sorted.flatMap((record, place) => {
    const { RoomId, CustomerNames, CustomerIds, IsOver, IsBackOver } = record
    const lead = productType === productTypeConfig.hotel ? `房间${RoomId}：` : isRoundTrip ? `出行人${place + 1}：` : ''
    const isOutsider = !!CustomerNames && CustomerIds.includes('')
    const line = (leg: string, isOver: boolean | undefined, field: 'writeOverReason' | 'backWriteOverReason') =>
      ({ record, field, isOver, text: `${lead}${CustomerNames}（${isOutsider ? '外部人员' : `${leg}${isOver ? '超标' : '未超标'}`}）` })
    if (!isRoundTrip) return line('', IsOver, 'writeOverReason')
    return [line('去程', IsOver, 'writeOverReason'), line('返程', IsBackOver, 'backWriteOverReason')]
  })
}
