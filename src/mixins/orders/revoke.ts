import { RevokeOrder } from '@/common/endpoints/approval/orders'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { $request } from '@/common/request'

interface Host {
  confirm: (button: OrderButton, question: string, answers: [yes: string, no: string]) => Promise<boolean>
  /** Sends the command and tells of its success. */
  act: (send: () => Promise<unknown>, done: string) => unknown
}

/** Takes an order back from its approvers. */
export async function revokeOrder(button: OrderButton, { confirm, act }: Host) {
  if (!await confirm(button, button.DescText, ['确认', '取消'])) return
  await act(() => $request({ apiName: RevokeOrder, params: { OrderSerialNo: button.Link } }), '撤销成功')
}
