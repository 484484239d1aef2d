import { reactive } from 'vue'
import { navigateBack, navigateTo, onShow, usePage } from '@/kit/page'
import { type Supplier, UnBindFeiZhu, UnboundSupplierMember } from '@/common/endpoints/member/suppliers'
import { Confirm, Toast } from '@/common/feedback'
import { openedHotel } from '@/common/hotel/openHotel'
import { $request } from '@/common/request'
import { useCommonStore } from '@/common/store/common'
import {
  getBindList,
  type SupplierEntry,
  suppliers,
  supplierToBind,
  toBindFeizhu,
  updateSettingBindState,
} from '@/common/members/supplierBind'
import { knownMixin } from '@/mixins/common/known'
import { submitMixin } from '@/mixins/common/pageRequests'

/** What a supplier's row says, and what it offers. */
export function standingOf({ IsCooperation, IsContrast, IsInCooperation, IsAllowedUnbind, Tips }: Supplier) {
  const state = IsContrast ? '已绑定' : IsCooperation ? '未绑定' : '待上线'
  const tag = IsInCooperation || !Tips ? state : ''
  if (!IsCooperation) return { tag, action: '请您签约', isActive: false }
  if (!IsContrast) return { tag, action: '立即绑定', isActive: !!IsInCooperation }
  return { tag, action: IsAllowedUnbind ? '解除绑定' : '', isActive: true }
}

/** The member's state at every supplier. */
export function SupplierMemberBindListPage() {
  const { hotelId = '0', fromPage = '', bindFrom } = usePage().query
  const hotel = openedHotel.take()
  const { submit } = submitMixin()
  const binds = knownMixin(getBindList)
  onShow(binds.load)

  const openWith = (entry: SupplierEntry, page: 'bind' | 'member', query = {}) =>
    supplierToBind.give(entry, () => navigateTo(`/pages/my/bindAccount/${page}`, query))

  function act(entry: SupplierEntry) {
    if (entry.IsContrast) return unbind(entry)
    if (entry.SupplierType === suppliers.fliggy) return toBindFeizhu(entry)
    return openedHotel.give(hotel, () => openWith(entry, 'bind', { hotelId, fromPage }))
  }

  async function unbind({ SupplierType }: Supplier) {
    const { confirm } = await Confirm('提醒', `确定解除与${useCommonStore().appName}账号的绑定吗？`, '解除绑定', '暂不解除', true)
    if (!confirm) return
    const isDone = await submit(async () => {
      if (SupplierType === suppliers.fliggy) await $request({ apiName: UnBindFeiZhu })
      else await $request({ apiName: UnboundSupplierMember, params: { SupplierType } })
      updateSettingBindState(SupplierType, false)
    })
    if (!isDone) return
    Toast('解绑成功')
    await binds.load()
  }

  return reactive({
    binds,
    act,
    showBenefits: (entry: SupplierEntry) => openWith(entry, 'member'),
    goBack: () => navigateBack(bindFrom === 'feizhu' ? 3 : 1),
  })
}
