import { covering } from '@/kit/cover'
import { closeDingTalkPage } from '@/kit/phone/dingTalk'
import { currentPage, navigateBack, onLoad, type PageAddress, redirectTo, usePage } from '@/kit/page'
import { GetOrderParams } from '@/common/endpoints/orders/shared'
import { Confirm } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { initBaseData, singleSignOn } from '@/mixins/common/initialize'
import { homeMixin } from '@/mixins/home/member'
import { type Lead, sharedSearches } from './sharedSearch'

const home: PageAddress = '/pages/index/index'

/** Turns a shared order into a search for the same hotel, flight or train, and gives way to it. */
export function TripSharePage() {
  const page = usePage()
  const { orderNo = '', permissionType } = page.query
  const isManage = permissionType === 'admin'
  const { appLoad } = homeMixin()
  const isInFront = () => currentPage() === page
  const trip = useTrip()

  onLoad(async () => {
    if (!orderNo) return closeWithoutOrder()
    initBaseData()
    const lead = await covering(() => signOn().then(lookUp, (refusal: unknown): Lead => ({ target: home, message: refusalText(refusal) })))
    if (lead?.message && isInFront()) await Confirm('提醒', lead.message, '知道了')
    if (!lead || !isInFront()) return
    const open = () => redirectTo(lead.target)
    if (lead.give) lead.give(open)
    else open()
  })

  async function closeWithoutOrder() {
    await Confirm('提醒', '请提供参数：订单号', '知道了')
    closeDingTalkPage()
    // Outside DingTalk nothing has closed the page.
    if (isInFront()) navigateBack()
  }

  /** Whoever was signed in before has been loaded with the page. */
  async function signOn() {
    const before = GetSettings().MemberInfo?.MemberId
    await singleSignOn()
    if (GetSettings().MemberInfo?.MemberId !== before) appLoad()
  }

  async function lookUp(): Promise<Lead | undefined> {
    if (!isInFront()) return
    const reply = await ask(GetOrderParams, { OrderSerialNo: orderNo })
    if (!isInFront()) return
    if (!GetResultState(reply)) return { target: home, message: refusalText(reply ?? null) }

    const { ProductType = 0, Param } = reply?.Data ?? {}
    trip.bookingMethod = isManage ? 1 : 0
    if (isManage) changeSettings({ RefId: '' })
    return (Param && sharedSearches[ProductType]?.(Param)) ?? { target: home }
  }

  return { orderNo, isManage }
}
