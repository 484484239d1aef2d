import { navigateTo, type PageAddress, usePage } from '@/kit/page'

/** Somebody who only looks at an order or a bill stays that on every page that he opens from there, with the same of his accounts. */
export function viewerMixin() {
  const { isApproval, isapproval, enterpriseId } = usePage().query
  const viewer = { isApproval: isApproval || isapproval, enterpriseId }

  return {
    enterpriseId: enterpriseId ?? '',
    isApproval: viewer.isApproval ?? '',
    openPage: (address: PageAddress, query: Parameters<typeof navigateTo>[1] = {}) => navigateTo(address, { ...viewer, ...query }),
  }
}
