import { currentPage, navigateTo, type PageAddress } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { openCustomerService } from '@/common/customerService'
import { productIcons } from '@/common/productIcons'
import { productTypeConfig } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { shownSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { bindListPage } from '@/common/members/supplierBind'
import { getSubsidyPermission } from '@/mixins/home/enterprise'

const { hotel, flight, train, car } = productTypeConfig

export const queryStandard = (type: number) => navigateTo('/pages/my2.0/queryStandard/queryStandard', { isList: 0, type })

const to = (address: PageAddress) => () => navigateTo(address)
const oftenUsed = (text: string, productType: number) =>
  ({ text, icon: productIcons[productType]!, open: () => navigateTo('/pages/index3.0/offenUsed/index', { productType }) })

const openTravellers = () => navigateTo('/pages/common2.0/passenger/index', { productType: 0 })

async function openSubsidies() {
  const common = useCommonStore()
  const page = currentPage()
  if (common.hasSubsidyPermission === undefined) succeeded(await getSubsidyPermission())
  // The user may have gone elsewhere, or tapped twice.
  if (currentPage() !== page) return
  navigateTo(common.hasSubsidyPermission ? '/pages/bill/subsidy-v3/subsidy-list' : '/pages/bill/travel-subsidy/my-travel-subsidy')
}

const openInvoices = (isNewest: boolean) =>
  navigateTo(isNewest && isEdition('veldra') ? '/pages/my2.0/invoice/index' : '/pages/invoice/index/index')

const openProfile = (isNewest: boolean) => navigateTo(isNewest ? '/pages/my2.0/userInfo/userInfo' : '/pages/my/userInfo/userInfo')

/** Everything that the three My pages can lead to. Those without `open` are popups of the page. */
const entries = {
  'zhye': { text: '账户余额', icon: 'icon-[tabler--wallet]' },
  'ysed': { text: '预算额度', icon: 'icon-[tabler--chart-pie]' },
  'clbz': { text: '差旅标准', icon: 'icon-[tabler--list-check]', open: () => queryStandard(hotel) },
  'clsqd': { text: '差旅申请单', icon: 'icon-[tabler--clipboard-text]', open: to('/pages/my/tripApplicationList/index') },
  'my-travel-subsidy': { text: '我的差补', icon: 'icon-[tabler--coin-yuan]', open: openSubsidies },
  'wdlc': { text: '我的里程', icon: 'icon-[tabler--route]', open: to('/pages/scgy/list') },
  'fp': { text: '申请发票', icon: 'icon-[tabler--receipt]', open: openInvoices },
  'fb': { text: '我的反馈', icon: 'icon-[tabler--message-dots]', open: to('/pages/my2.0/feedback/index') },
  'czjl': { text: '充值记录', icon: 'icon-[tabler--history]', open: to('/pages/my2.0/recharge/list') },
  'cylk': { text: '常用旅客', icon: 'icon-[tabler--users]', open: openTravellers },
  'cl': { text: '旅客清单', icon: 'icon-[tabler--users]', open: openTravellers },
  'czjd': oftenUsed('酒店', hotel),
  'cfhb': oftenUsed('机票', flight),
  'cccc': oftenUsed('高铁', train),
  'cymdd': oftenUsed('用车', car),
  'yhq': { text: '优惠券', icon: 'icon-[tabler--ticket]', open: to('/pages/common2.0/coupon/index') },
  'sc': { text: '我的收藏', icon: 'icon-[tabler--heart]', open: to('/pages/my/collection/collection') },
  'bind': { text: '会员绑定', icon: 'icon-[tabler--link]', open: to(bindListPage) },
  'xx': { text: '个人信息', icon: 'icon-[tabler--settings]', open: openProfile },
  'wdkf': { text: '联系客服', icon: 'icon-[tabler--headset]', open: () => openCustomerService() },
  'zx': { text: '客服咨询', icon: 'icon-[tabler--help-circle]', open: to('/pages/my/customerService/customerService') },
}
export type EntryKey = keyof typeof entries

/** Leaves out what a condition has turned into `false`. */
export const menuOf = (keys: (EntryKey | false | undefined)[]) =>
  keys.flatMap(type => type ? { type, text: entries[type].text, icon: entries[type].icon } : [])

/** The entries of the modules that the enterprise has open. */
export const moduleKeys = () =>
  [shownSettings.value.haveCompensation && 'my-travel-subsidy', shownSettings.value.haveScgyModule && 'wdlc'] as const

export function openEntry(key: EntryKey, isNewest = false) {
  const entry = entries[key]
  return 'open' in entry ? entry.open(isNewest) : undefined
}
