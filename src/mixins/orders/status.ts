import type { OrderButton, OrderData, OrderFields } from '@/common/endpoints/orders/detail'

/** What the head of an order's page shows. */
export interface StatusEntity {
  value: number
  title: string
  intro: string
  needCountdown: boolean
  /** Both by the service's clock. */
  expireTime: string
  systemTime: string
  buttonList: OrderButton[]
  /** 1 or true on business, 0 or false in private. */
  isTravelBussiness?: number | boolean
  /** It may have changed since it was read, so there is nothing to tell; `notice` says that the new one has not come. */
  isOutdated?: boolean
  notice?: string
}

export const noStatus: StatusEntity = {
  value: 0,
  title: '',
  intro: '',
  needCountdown: false,
  expireTime: '',
  systemTime: '',
  buttonList: [],
}

/** The service may leave out what a button has no use for. */
const buttonsOf = (buttons: OrderButton[] = []) => buttons.map(({ Link = '', DescText = '', ...button }) => ({ ...button, Link, DescText }))

/** Of the older details and the approval details. */
export function statusOfFields(order: OrderFields): StatusEntity {
  const [value, title, intro] = order.Status
  return {
    value: Number(value),
    title,
    intro: (intro ?? '').replace('ProccessTime', () => order.ProccessTime ?? ''),
    needCountdown: !!(order.Countdown || order.IsNeedCountDown),
    expireTime: order.ExpireTime ?? '',
    systemTime: order.SystemTime ?? '',
    buttonList: buttonsOf(order.ButtonList),
    isTravelBussiness: order.IsTravelBussiness,
  }
}

/** Of the newest details; each product has its own names for the rest. */
export const statusOfData = (
  { OrderStatusInfo, ExpireTime, ButtonList }: OrderData,
  own: Pick<StatusEntity, 'needCountdown' | 'systemTime' | 'isTravelBussiness'>,
): StatusEntity => ({
  value: Number(OrderStatusInfo.Status),
  title: OrderStatusInfo.StatusText,
  intro: OrderStatusInfo.Description ?? '',
  expireTime: ExpireTime ?? '',
  buttonList: buttonsOf(ButtonList),
  ...own,
})

export const filler: OrderButton = { Type: 10000, Name: '', Link: '', DescText: '' }

/** A row has at least three places, or none. */
export const withFillers = (buttons: OrderButton[]) =>
  buttons.length ? [...buttons, ...Array.from({ length: 3 - buttons.length }, () => filler)] : []
