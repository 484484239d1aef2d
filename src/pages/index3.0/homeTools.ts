import { computed } from 'vue'
import { navigateTo } from '@/kit/page'
import { inform } from '@/common/feedback'
import { type Question, whenKnown } from '@/common/members/answers'
import { productIcons } from '@/common/productIcons'
import { productTypeConfig } from '@/common/products'
import { type Settings, shownSettings } from '@/common/settings'
import { isZVFinancial } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { homeBills } from '@/mixins/home/bills'
import { initTripay } from '@/mixins/home/tripay'
import { getEnterpriseConfigs } from '@/mixins/home/enterprise'
import { getPublicConfigSetting } from '@/mixins/home/switches'

const tell = (message: string) => void inform(message)

/** The tools that the enterprise has not hidden. */
export function enterpriseTools() {
  const store = useConfigStore()

  const openIf = (ask: Question, isOpen: (settings: Settings) => unknown, name: string, open: (settings: Settings) => unknown) =>
    whenKnown(ask, settings => isOpen(settings) ? open(settings) : tell(`贵司未开通${name}功能，您无法使用`), isOpen)

  function openBusinessPay({ tripayIsInvite, tripayMessage = '' }: Settings) {
    if (tripayIsInvite) navigateTo('/pages/index2.0/businessCard')
    else tell(tripayMessage)
  }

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
      open: () => openIf(getEnterpriseConfigs, ({ haveScgyModule }) => haveScgyModule, '私车公用', () => navigateTo('/pages/scgy/record')),
    },
    {
      text: '因公付',
      icon: 'icon-[tabler--scan]',
      isShow: !store.appConfig.hideIndexBusinessCard,
      open: () => openIf(initTripay, ({ enterpriseContractStatus }) => enterpriseContractStatus, '因公付', openBusinessPay),
    },
    {
      text: '出差申请',
      icon: 'icon-[tabler--file-plus]',
      isShow: !store.appConfig.hideIndexTravelBill,
      open: () => openIf(
        getPublicConfigSetting,
        () => store.appConfig.canCreateTravelBill,
        '出差申请',
        () => navigateTo('/pages/bill/CreateTravelApplyBill'),
      ),
    },
  ].filter(({ isShow }) => isShow))
}

/** The bills that the member's expense module knows. */
export function billTools(recogniseInvoice: () => void) {
  const { goToBill } = homeBills()
  const repay = () => isZVFinancial() ? navigateTo('/pages/bill/repaymentApplication/edit') : goToBill(9)
  return computed(() => {
    const { IsUserNewExpense: isNew } = shownSettings.value
    return [
      { text: '发票识别', icon: 'icon-[tabler--text-scan-2]', open: recogniseInvoice },
      { text: '差旅报销', icon: 'icon-[tabler--luggage]', open: () => goToBill(4) },
      { text: '日常报销', icon: 'icon-[tabler--receipt-yen]', open: () => goToBill(5) },
      { text: '借款申请', icon: 'icon-[tabler--cash]', open: () => goToBill(3) },
      { text: '付款申请', icon: 'icon-[tabler--credit-card-pay]', open: () => goToBill(7), isShow: isNew === false },
      { text: '日常申请', icon: 'icon-[tabler--file-text]', open: () => goToBill(2), isShow: isNew === false },
      { text: '还款申请', icon: 'icon-[tabler--cash-banknote]', open: repay, isShow: !!isNew || isZVFinancial() },
    ].filter(({ isShow = true }) => isShow)
  })
}
