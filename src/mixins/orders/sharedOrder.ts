import { navigateTo } from '@/kit/page'
import { GetQueryString } from '@/common/app'
import { productTypeConfig } from '@/common/products'

let isOpened = false

/** Opens the order whose shared link has started the app; once, though the address keeps naming it. */
export function openSharedOrder() {
  const value = (name: string) => GetQueryString(name) ?? ''
  const product = (['hotel', 'flight', 'train'] as const).find(name => productTypeConfig[name] === Number(value('productType')))
  const shareType = value('shareType')
  if (isOpened || !product || !['approval', 'detail'].includes(shareType)) return
  isOpened = true
  navigateTo(`/pages/order${shareType === 'approval' ? '2.0' : '3.0'}/${product}/${shareType}`, {
    isShare: 1,
    orderNo: value('orderNo'),
    BusinessId: value('shareTravelBusinessId'),
    BookerMemberId: value('shareBookMemberId'),
  })
}
