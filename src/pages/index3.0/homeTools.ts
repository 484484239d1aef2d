import { computed } from 'vue'
import { navigateTo } from '@/kit/page'
import { Confirm } from '@/common/feedback'
import { productIcons, productTypeConfig } from '@/common/products'
import { GetSettings, shownSettings } from '@/common/settings'
import { isZVFinancial } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { homeBills } from '@/mixins/home/bills'

const tell = (message: string) => void Confirm('提示', message, '知道了')
const openIf = (isOpen: boolean | undefined, name: string, url: string) => isOpen ? navigateTo(url) : tell(`贵司未开通${name}功能，您无法使用`)

function openBusinessPay() {
  const { enterpriseContractStatus, tripayIsInvite, tripayMessage = '' } = GetSettings()
  if (enterpriseContractStatus && !tripayIsInvite) tell(tripayMessage)
  else openIf(enterpriseContractStatus, '因公付', '/pages/index2.0/businessCard')
}

/** The tools that the enterprise has not hidden. */
export function enterpriseTools() {
  const store = useConfigStore()
  return computed(() => [
    {
      text: '外卖',
      icon: productIcons[productTypeConfig.takeout],
      isShow: !store.appConfig.hideIndexTakeOut,
      open: () => navigateTo('/pages/product3.0/takeout/index', { fromHomePage: 1 }),
    },
    {
      text: '私车公用',
      icon: 'icon-[tabler--steering-wheel]',
      isShow: !store.appConfig.hideIndexPrivateUseCar,
      open: () => openIf(GetSettings().haveScgyModule, '私车公用', '/pages/scgy/record'),
    },
    { text: '因公付', icon: 'icon-[tabler--scan]', isShow: !store.appConfig.hideIndexBusinessCard, open: openBusinessPay },
    {
      text: '出差申请',
      icon: 'icon-[tabler--file-plus]',
      isShow: !store.appConfig.hideIndexTravelBill,
      open: () => openIf(store.appConfig.canCreateTravelBill, '出差申请', '/pages/bill/CreateTravelApplyBill'),
    },
  ].filter(({ isShow }) => isShow))
}

/** The bills that the member's expense module knows. */
export function billTools(recogniseInvoice: () => void) {
  const { goToBill } = homeBills()
  const repay = () => isZVFinancial() ? navigateTo('/pages/bill/repaymentApplication/edit') : goToBill(9)
  return computed(() => {
    const isNew = !!shownSettings.value.IsUserNewExpense
    return [
      { text: '发票识别', icon: 'icon-[tabler--text-scan-2]', open: recogniseInvoice },
      { text: '差旅报销', icon: 'icon-[tabler--luggage]', open: () => goToBill(4) },
      { text: '日常报销', icon: 'icon-[tabler--receipt-yen]', open: () => goToBill(5) },
      { text: '借款申请', icon: 'icon-[tabler--cash]', open: () => goToBill(3) },
      { text: '付款申请', icon: 'icon-[tabler--credit-card-pay]', open: () => goToBill(7), isShow: !isNew },
      { text: '日常申请', icon: 'icon-[tabler--file-text]', open: () => goToBill(2), isShow: !isNew },
      { text: '还款申请', icon: 'icon-[tabler--cash-banknote]', open: repay, isShow: isNew || isZVFinancial() },
    ].filter(({ isShow = true }) => isShow)
  })
}
