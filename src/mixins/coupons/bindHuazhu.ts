import { navigateTo } from '@/kit/page'
import { globalData } from '@/common/globalData'
import { entryOf, suppliers } from '@/common/members/supplierBind'

/** A coupon of the Huazhu group needs the member's account there. */
export function gotoBind() {
  const huazhu = entryOf({ SupplierType: suppliers.huazhu, SupplierName: '华住', Phone: '', IsContrast: false, IsCooperation: true })
  globalData.bindHotelSupplierInfo = { ...huazhu, serviceName: '《华住会会员计划与服务条款》' }
  navigateTo('/pages/my/bindAccount/bind')
}
