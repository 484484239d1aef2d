import { computed } from 'vue'
import { asAddress, navigateTo } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { deployment } from '@/common/deployment'
import { type Banner, GetBannerList } from '@/common/endpoints/home/notices'
import { askForMember, GetResultState } from '@/common/request'
import { useCommonStore } from '@/common/store/common'

export function homeBanners() {
  const store = useCommonStore()

  async function getBannerList() {
    const reply = await askForMember(GetBannerList, { AgentPlatId: store.agentPlatId })
    if (GetResultState(reply)) store.setHomepageBanners(reply!.Result?.filter(({ IsShow }) => IsShow))
  }

  return {
    bannerList: computed(() => (store.homepageBanners.length ? store.homepageBanners : ownBanners())),
    getBannerList,
  }
}

export function openBanner({ RecUrl, BannerName }: Pick<Banner, 'RecUrl' | 'BannerName'>) {
  if (!RecUrl) return
  if (/^https?:/.test(RecUrl)) navigateTo('/pages/index/iframeWeb', { url: RecUrl, title: BannerName })
  else navigateTo(asAddress(RecUrl))
}

/** The edition's default banner, shown while the service gives none. The hotel group's edition has no default. */
function ownBanners(): Banner[] {
  if (isEdition('korbin')) return [{ BannerId: 0, BannerUrl: './static/home/nobanner.svg' }]
  if (!(['tarnel', 'mirola', 'vaptis'] as const).some(isEdition)) return []
  return [{ BannerId: 0, BannerUrl: `${deployment.imageUrl}tmc/${useCommonStore().enterpriseInfo.agentLogoDist}/img_nobanner.png` }]
}
