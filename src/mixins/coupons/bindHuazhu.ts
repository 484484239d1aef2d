import { toBindHuazhu } from '@/common/members/supplierBind'

/** A coupon of the Huazhu group needs the member's account there. */
export const gotoBind = () => toBindHuazhu({ serviceName: '《华住会会员计划与服务条款》' })
