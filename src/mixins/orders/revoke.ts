import { RevokeOrder } from '@/common/endpoints/approval/orders'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { Confirm } from '@/common/feedback'
import { $request } from '@/common/request'

type Act = (send: () => Promise<unknown>, done: string) => unknown

/** Takes an order back from its approvers. `act` sends the command and tells of its success. */
export async function revokeOrder({ Link, DescText }: OrderButton, act: Act, purpose: { IsTravelBussiness?: number } = {}) {
  const { confirm } = await Confirm('提示', DescText, '确认', '取消', true)
  if (confirm) await act(() => $request({ apiName: RevokeOrder, params: { ...purpose, OrderSerialNo: Link } }), '撤销成功')
}
