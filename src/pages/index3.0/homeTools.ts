import { computed } from 'vue'
import { navigateTo } from '@/kit/page'
import { Confirm } from '@/common/feedback'
import { productIcons, productTypeConfig } from '@/common/products'
import { GetSettings, shownSettings } from '@/common/settings'
import { isZVFinancial } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { submitMixin } from '@/mixins/common/pageRequests'
import { homeBills } from '@/mixins/home/bills'
import { initTripay } from '@/mixins/home/tripay'
import { getEnterpriseConfigs } from '@/mixins/home/enterprise'
import { getPublicConfigSetting } from '@/mixins/home/switches'

const tell = (message: string) => void Confirm('提示', message, '知道了')

/** The tools that the enterprise has not hidden. */
export function enterpriseTools() {
  const store = useConfigStore()
  const { submit } = submitMixin()

  /** Asks the service before a refusal: the home may not have heard yet what the enterprise has open. */
  async function openIf(isOpen: () => boolean | undefined, ask: () => Promise<boolean>, name: string, open: () => unknown) {
    const askSurely = async () => {
      if (!await ask()) throw null
    }
    if (!isOpen() && !await submit(askSurely)) return
    if (isOpen()) open()
    else tell(`贵司未开通${name}功能，您无法使用`)
  }

  const canPay = () => GetSettings().enterpriseContractStatus
  const askCanPay = async () => await initTripay() !== undefined
  function openBusinessPay() {
    const { tripayIsInvite, tripayMessage = '' } = GetSettings()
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
      open: () => openIf(() => GetSettings().haveScgyModule, getEnterpriseConfigs, '私车公用', () => navigateTo('/pages/scgy/record')),
    },
    {
      text: '因公付',
      icon: 'icon-[tabler--scan]',
      isShow: !store.appConfig.hideIndexBusinessCard,
      open: () => openIf(canPay, askCanPay, '因公付', openBusinessPay),
    },
    {
      text: '出差申请',
      icon: 'icon-[tabler--file-plus]',
      isShow: !store.appConfig.hideIndexTravelBill,
      open: () => openIf(
        () => store.appConfig.canCreateTravelBill,
        getPublicConfigSetting,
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
