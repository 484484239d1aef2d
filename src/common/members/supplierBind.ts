import { goWith } from '@/kit/cover'
import { gift } from '@/kit/draft'
import { emitEvent } from '@/kit/events'
import { navigateTo } from '@/kit/page'
import { deployment } from '../deployment'
import { type Envelope, type Reply, wordOf } from '../endpoint'
import {
  BindFeiZhu,
  GetSupplierMemberContrast,
  GetSupplierMemberContrastInfo,
  type Supplier,
  UpdateFeiZhuBind,
} from '../endpoints/member/suppliers'
import { Toast } from '../feedback'
import { refusalText, succeeded } from '../refusals'
import { ask, askForMember, GetResultState } from '../request'
import { changeSettings, shownSettings, takeSetting } from '../settings'

declare module '@/common/settings' {
  interface Settings {
    /** The member is back from Fliggy's page; the service has yet to confirm the binding. */
    feizhuBindSuccess?: boolean
  }
}

export const suppliers = { ctrip: 2, huazhu: 10, meituan: 13, fliggy: 308 }
const bindTypeConfig = { canBind: 1, alreadyBind: 2, cannotBind: 3 }
export const bindListPage = '/pages/my/bindAccount/bindList'

const noAgreements = { serviceUrl: '', privacyUrl: '', serviceName: '', privacyName: '' }
const agreements: Partial<Record<number, typeof noAgreements>> = {
  [suppliers.ctrip]: {
    serviceUrl: deployment.ctripServiceUrl,
    privacyUrl: deployment.ctripPrivacyUrl,
    serviceName: '《服务协议》',
    privacyName: '《隐私政策》',
  },
  [suppliers.huazhu]: {
    serviceUrl: deployment.huazhuServiceUrl,
    privacyUrl: deployment.huazhuPrivacyUrl,
    serviceName: '《华住会员计划与服务条款》',
    privacyName: '《华住隐私声明》',
  },
}

export function entryOf(supplier: Supplier) {
  const { SupplierType, IsContrast, IsCooperation, IsInCooperation } = supplier
  const { canBind, alreadyBind, cannotBind } = bindTypeConfig
  return {
    ...supplier,
    ...agreements[SupplierType] ?? noAgreements,
    bindType: IsContrast ? alreadyBind : IsCooperation && IsInCooperation ? canBind : cannotBind,
    BindName: IsContrast ? '已绑定' : '',
    logo: `${deployment.imageUrl}app/my/${SupplierType}.png`,
  }
}
export type SupplierEntry = ReturnType<typeof entryOf>

/** What the binding page binds. */
export const supplierToBind = gift<SupplierEntry>('supplier')

/** Fliggy's refusal lies in a reply that may be a success itself, with a message of its own. */
const tellWhy = (reply?: Reply<Envelope | null>) =>
  Toast(reply ? wordOf(GetResultState(reply) ? {} : reply, wordOf(reply.Data ?? {})) : refusalText(null))

async function confirmFeizhu() {
  const reply = await askForMember(UpdateFeiZhuBind, {})
  const isBound = GetResultState(reply?.Data)
  if (isBound) updateSettingBindState(suppliers.fliggy, true)
  else tellWhy(reply)
  return isBound
}

/** The member's state at every supplier. */
export async function getBindList(): Promise<SupplierEntry[]> {
  const { Data } = succeeded(await ask(GetSupplierMemberContrast, {}))
  if (takeSetting('feizhuBindSuccess') && await confirmFeizhu()) return getBindList()
  return (Data?.List ?? []).map(entryOf)
}

/** Where a tap on a supplier leads. */
export async function checkBind(entry: SupplierEntry) {
  if (entry.bindType !== bindTypeConfig.canBind) return navigateTo(bindListPage)
  if (entry.SupplierType === suppliers.fliggy) return toBindFeizhu(entry)
  supplierToBind.give(entry, () => navigateTo('/pages/my/bindAccount/bind'))
}

/** Opens the binding of a Huazhu membership, without the list of suppliers. */
export function toBindHuazhu(agreement: Partial<SupplierEntry> = {}) {
  const huazhu = entryOf({ SupplierType: suppliers.huazhu, SupplierName: '华住', Phone: '', IsContrast: false, IsCooperation: true })
  supplierToBind.give({ ...huazhu, ...agreement }, () => navigateTo('/pages/my/bindAccount/bind'))
}

export function toBindFeizhu(entry: Supplier) {
  const callbackUrl = `${deployment.webSiteUrl.replace(/\/$/, '')}/hybrid/html/feizhu_middle.html`
  return goWith(() => ask(BindFeiZhu, { callbackUrl }), async (reply) => {
    const { url, message } = reply?.Data ?? {}
    if (GetResultState(reply) && url) return navigateTo('/pages/index/iframeWeb', { paramUrl: JSON.stringify(url) })
    tellWhy(reply)
    if (message === '该用户已绑定淘宝账号' && await confirmFeizhu()) Object.assign(entry, { IsContrast: 1, IsAllowedUnbind: 1 })
  })
}

export function updateSettingBindState(SupplierType: number, isBound: boolean) {
  changeSettings(({ binCompanyInfos }) => {
    const binding = binCompanyInfos?.find(binding => binding?.SupplierType === SupplierType)
    if (binding) binding.IsSupplierMemberContrast = isBound
  })
  // The hotel's page must ask for its prices again, whichever way the user takes back to it.
  emitEvent('roomsOutdated')
}

/** The suppliers at which the member may still bind a membership, as far as the service has ever told. */
export const lastUnboundSuppliers = () => shownSettings.value.binCompanyInfos
  ?.flatMap(binding => binding?.CanSupplierMemberContrast && !binding.IsSupplierMemberContrast ? binding.SupplierType : [])
  .filter(type => Object.values(suppliers).includes(type))

/** Asks for them anew; nothing, without a word, when the service does not say. */
export async function getUnboundSuppliers(): Promise<number[] | undefined> {
  const reply = await askForMember(GetSupplierMemberContrastInfo, {})
  if (!GetResultState(reply)) return
  if (takeSetting('feizhuBindSuccess')) {
    return GetResultState((await askForMember(UpdateFeiZhuBind, {}))?.Data) ? getUnboundSuppliers() : undefined
  }
  const { CanSupplierMemberContrasts, IsSupplierMemberContrasts } = reply!.Data ?? {}
  const binCompanyInfos = (CanSupplierMemberContrasts ?? []).flatMap((allowed) => {
    const own = IsSupplierMemberContrasts?.find(({ SupplierType }) => SupplierType === allowed.SupplierType)
    return own ? { ...allowed, IsSupplierMemberContrast: own.IsSupplierMemberContrast } : []
  })
  changeSettings({ binCompanyInfos })
  return lastUnboundSuppliers()
}
