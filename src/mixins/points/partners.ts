import { covering } from '@/kit/cover'
import { currentPage, navigateTo } from '@/kit/page'
import { getCurrentWebsiteUrl } from '@/common/addresses'
import { GetPartnerLoginUrl } from '@/common/endpoints/home/partners'
import { WaimaiPresave } from '@/common/endpoints/meals/takeout'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { beginTrip } from '@/common/trip'

/** Meals for points. */
export async function toTakeOut() {
  await openPartner(async () => {
    const { data } = await $request({
      apiName: WaimaiPresave,
      params: { PayDomain: getCurrentWebsiteUrl(), IsUseBonusPointsPay: true, IsTravelBussiness: 0 },
    })
    return data.url
  }, true)
}

/** Goods for points. */
export async function toShoppingMall() {
  const { IsOpenBounusMall, webSiteUrl = '' } = GetSettings()
  if (!IsOpenBounusMall) return
  await openPartner(async () => {
    const { Data } = await $request({
      apiName: GetPartnerLoginUrl,
      params: { ProductType: productTypeConfig.mall, BackUrl: `${webSiteUrl}/hybrid/html/onlinepay.html`, BonusPointsExchangeType: 1 },
    })
    return Data
  })
}

/** Opens a partner's site in the app, at the address that the service gives. */
async function openPartner(signIn: () => Promise<string>, isAtMealPartner = false) {
  const opener = currentPage()
  const webUrl = await covering(signIn)
  if (currentPage() !== opener) return void (isAtMealPartner && Toast('您已离开页面，外卖尚未下单'))
  changeSettings({ webUrl, isAtMealPartner })
  const open = () => navigateTo('/components/commonWebView/index', { types: 10 })
  if (isAtMealPartner) beginTrip({ bookingMethod: 0 }, open)
  else open()
}
