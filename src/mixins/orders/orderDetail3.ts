import { computed, ref } from 'vue'
import { usePage } from '@/kit/page'
import { shareLink } from '@/kit/phone/share'
import { getCurrentWebsiteUrl } from '@/common/addresses'
import type { OrderData } from '@/common/endpoints/orders/detail'
import { globalData } from '@/common/globalData'
import { lenderOf } from '@/common/members/lender'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { type OrderPageHost, orderPageMixin, readMemberId } from './orderPage'

declare module '@/common/globalData' {
  interface GlobalData {
    /** The booker of the order whose shared link has opened the app. */
    shareBookMemberId?: string
  }
}

/** The base of the newest details: an order may be somebody else's, and can be shared. */
export function orderDetail3Mixin<Order extends OrderData>(host: OrderPageHost<Order> & { productTypeName: string }) {
  const base = orderPageMixin(host)
  const { query } = usePage()
  const store = useCommonStore()
  const viewer = (lenderOf() ?? GetSettings().MemberInfo)?.MemberId ?? ''
  const isShare = query.isShare === '1'
  const BookerMemberId = readMemberId(query.BookerMemberId || (isShare ? globalData.shareBookMemberId : ''))
  const isShareOpen = ref(false)

  function createShareUrl(shareType: 'approval' | 'detail') {
    const fields = {
      shareType,
      orderNo: base.orderNo.value,
      productType: host.productType,
      shareTravelBusinessId: base.resData.value?.TravelBusinessId ?? '',
      shareBookMemberId: isShare ? BookerMemberId : viewer,
      // An approver may be signed in to another of his enterprises.
      shareEnterpriseId: GetSettings().EnterpriseId ?? '',
    }
    return `${store.hostUrl || getCurrentWebsiteUrl()}?${Object.entries(fields).map(field => field.join('=')).join('&')}`
  }

  function share(shareType: 'approval' | 'detail', what: string) {
    isShareOpen.value = false
    return shareLink(`${base.resData.value?.CreateName ?? ''}预订了${what}`, createShareUrl(shareType))
  }
  const handleShare = () => share('detail', '分享了行程信息')
  const handleApproval = () => share('approval', `${host.productTypeName},现征求您的审批`)

  async function handleShareOrApproval() {
    if (base.statusEntity.value.title.includes('待审批')) isShareOpen.value = true
    else await handleShare()
  }

  const isBooker = !BookerMemberId || BookerMemberId === viewer

  return {
    ...base,
    BookerMemberId,
    isBooker,
    showsTravelInformation: computed(() => isBooker && !!(base.statusEntity.value.isTravelBussiness ?? true)),
    isShareOpen,
    handleShare,
    handleApproval,
    handleShareOrApproval,
  }
}
