import { navigateTo } from '@/kit/page'
import { GetQueryString } from '@/common/app'
import { productTypeConfig } from '@/common/products'

let isOpened = false

/** Opens the order whose shared link has started the app; once, though the address keeps naming it. */
export function openSharedOrder() {
  const value = (name: string) => GetQueryString(name) ?? ''
  const product = (['hotel', 'flight', 'train'] as const).find(name => productTypeConfig[name] === Number(value('productType')))
  const shareType = (['approval', 'detail'] as const).find(type => type === value('shareType'))
  if (isOpened || !product || !shareType) return
  isOpened = true
  navigateTo(shareType === 'approval' ? `/pages/order2.0/${product}/approval` : `/pages/order3.0/${product}/detail`, {
    isShare: 1,
    orderNo: value('orderNo'),
    BusinessId: value('shareTravelBusinessId'),
    BookerMemberId: value('shareBookMemberId'),
    enterpriseId: value('shareEnterpriseId'),
  })
}
