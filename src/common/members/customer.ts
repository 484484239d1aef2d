import type { CustomerIndexReply } from '../endpoints/member/customerIndex'
import { Toast } from '../feedback'
import { GetResultState } from '../request'
import { changeSettings } from '../settings'
import { useHomeStore } from '../store/home'
import { isKnown, question } from './answers'
import { getCustomerIndex } from './login'

/** A supplier's membership that members may bind. */
interface SupplierBinding {
  /** 2 Ctrip, 10 Huazhu, 13 Meituan */
  SupplierType: number
  CanSupplierMemberContrast: boolean
  IsSupportBindingMember: boolean
  /** This member has bound it. */
  IsSupplierMemberContrast: boolean
}

declare module '../settings' {
  interface Settings {
    binCompanyInfos?: SupplierBinding[]
  }
}

/** Fetches the member's permissions. A refusal is shown, and disables the home's entries until the next answer. */
export const getCustomerIndexInfo = question('IsUserNewExpense', async () => {
  const reply = await getCustomerIndex()
  if (!reply) throw null
  const isKnown = GetResultState(reply)
  useHomeStore().setHome({ customerError: isKnown ? '' : reply.Msg || '暂时无法使用，请稍后重试' })
  if (isKnown) return setBindInfo(reply.Data)
  Toast(useHomeStore().customerError)
  throw reply
})

/** For pages that may open before any home page: fetches the member's data only if it is missing. */
export async function getUnknownMember() {
  if (!isKnown(getCustomerIndexInfo)) await getCustomerIndexInfo()
}

function setBindInfo({ Enterprise, Customer }: CustomerIndexReply['Data']) {
  changeSettings({
    binCompanyInfos: (Enterprise.CanSupplierMemberContrasts ?? []).map(supplier => ({
      ...supplier,
      IsSupplierMemberContrast: !!Customer.IsSupplierMemberContrasts
        ?.some(({ SupplierType, IsSupplierMemberContrast }) => SupplierType === supplier.SupplierType && IsSupplierMemberContrast),
    })),
  })
}
