import { navigateTo } from '@/kit/page'
import { entryOf, suppliers, supplierToBind } from '@/common/members/supplierBind'

/** A coupon of the Huazhu group needs the member's account there. */
export function gotoBind() {
  const huazhu = entryOf({ SupplierType: suppliers.huazhu, SupplierName: '华住', Phone: '', IsContrast: false, IsCooperation: true })
  supplierToBind.give({ ...huazhu, serviceName: '《华住会会员计划与服务条款》' }, () => navigateTo('/pages/my/bindAccount/bind'))
}
