import { navigateTo, reLaunch } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { inChannel } from '@/common/channels'
import { callPhone } from '@/common/app'
import { openCustomerService } from '@/common/customerService'
import { somethingFailed } from '@/common/endpoint'
import { GetPassengersAndReasons, operations, type PassengersAndReasons } from '@/common/endpoints/flight/changeAndRefund'
import { CancelFlightOrder, type ChangeNotice } from '@/common/endpoints/flight/order'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { agrees, Confirm, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'
import { openLineIndex } from './home'
import type { ButtonTable, orderPageMixin } from './orderPage'
import type { PassengerButton } from './passengers'

declare module '@/common/globalData' {
  interface GlobalData {
    /** The airline's notice, for the newest page that shows it and for the older one. */
    ChangeSmsContent?: ChangeNotice
    ChangeSmsContentQas?: ChangeNotice
  }
}

type OrderPage = Pick<
  ReturnType<typeof orderPageMixin>,
  'orderNo' | 'statusEntity' | 'leaveFor' | 'confirm' | 'act' | 'showOrder' | 'pay' | 'revoke'
>
type Operation = keyof typeof operations

const generations = {
  1: { helpsOnline: false, followsLink: false, knowsPrivateEdition: false, warnsOfChange: false },
  2: { helpsOnline: false, followsLink: false, knowsPrivateEdition: false, warnsOfChange: true },
  3: { helpsOnline: true, followsLink: true, knowsPrivateEdition: true, warnsOfChange: true },
}

const productType = productTypeConfig.flight
const afterSalesPages = { change: '/pages/order3.0/flight/rebook/index', refund: '/pages/order3.0/flight/refund/index' } as const

export const callService = (phoneNumber = '') => phoneNumber && callPhone(phoneNumber)

interface Own {
  generation: keyof typeof generations
  openHelp: () => unknown
  /** Its change and refund lead back to the page for flights abroad. */
  isInternational?: () => boolean | undefined
  /** For the search page, when the user books again. */
  searchQuery?: () => Record<string, string>
}

/** The buttons of a flight order and of its passengers. */
export function flightOrderMixin(page: OrderPage, own: Own) {
  const { helpsOnline, followsLink, knowsPrivateEdition, warnsOfChange } = generations[own.generation]
  const { submit } = submitMixin()

  async function offerCall(message: string, phoneNumber?: string) {
    if ((await Confirm('提示', message, '知道了', '联系客服', true)).cancel) await callService(phoneNumber)
  }

  async function offerHelp(message: string, phoneNumber?: string, orderNo = page.orderNo.value) {
    if (!helpsOnline) return offerCall(message, phoneNumber)
    const confirm = await agrees(message, '在线客服', '知道了')
    if (confirm) await openCustomerService({ productType, orderNo, orderStatus: page.statusEntity.value.title })
  }

  /** Opens the change or the refund, or tells why not. A button without a passenger is for whoever may. */
  async function checkEligibility(operation: Operation, { Link, passenger }: OrderButton & Partial<PassengerButton>) {
    const OrderSerialNo = (followsLink && !passenger && Link) || page.orderNo.value
    const id = passenger?.PassengerId
    const PassengerIds = id === undefined ? [] : [id]
    const params = { OperationTypeEnum: operations[operation], PassengerIds, OrderSerialNo }
    let reply: PassengersAndReasons = {}
    if (!await submit(async () => (reply = await $request({ apiName: GetPassengersAndReasons, params })))) return

    const meant = reply.PassengerList?.filter(({ PassengerId }) => id === undefined || String(PassengerId) === String(id)) ?? []
    const isAllowed = meant.some(({ IsOperationable }) => IsOperationable)
    const isInternational = own.isInternational?.() || undefined
    if (isAllowed) page.leaveFor(afterSalesPages[operation], { PassengerId: id ?? '', OrderSerialNo, isInternational })
    else if (meant[0]) await offerHelp(meant[0].DialogMsg || somethingFailed, reply.HelpPhoneNum, OrderSerialNo)
    else Toast('未找到乘机人，请刷新后重试')
  }

  const rebook = (goOn: string) => async (button: OrderButton) => {
    const warning = warnsOfChange && button.DescText
    if (!warning || (await Confirm('友情提醒', warning, goOn, '取消', true)).confirm) await checkEligibility('change', button)
  }
  const returnTicket = (button: OrderButton) => checkEligibility('refund', button)

  async function cancel(button: OrderButton) {
    if (!await page.confirm(button, '确认取消订单?')) return
    const params = { OrderSerialNo: button.Link }
    await page.act(() => $request({ apiName: CancelFlightOrder, params }), '取消成功')
  }

  function bookAgain() {
    if (inChannel('rebooksOnOlderSearch')) return navigateTo('/pages/product2.0/lineIndex', { productType })
    if (knowsPrivateEdition && isEdition('pellix')) return openLineIndex(productType)
    const isPrivate = Number(page.statusEntity.value.isTravelBussiness) === 1 ? 0 : 1
    reLaunch('/pages/product3.0/integratedTraffic/index', { productType, isPrivate, ...own.searchQuery?.() })
  }

  const buttons: ButtonTable = {
    6: cancel,
    100: page.pay,
    303: own.openHelp,
    304: bookAgain,
    601: rebook('确定'),
    602: returnTicket,
    607: ({ DescText, Link }) => offerHelp(DescText, Link),
    613: page.revoke,
  }
  const passengerButtons: ButtonTable<PassengerButton> = {
    5: page.showOrder,
    601: rebook('继续改签'),
    602: returnTicket,
    607: ({ DescText, Link }) => offerCall(DescText, Link),
  }

  return { buttons, personBtnClick: (button: PassengerButton) => passengerButtons[Number(button.Type)]?.(button) }
}
