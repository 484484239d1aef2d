import { computed } from 'vue'
import { asAddress, navigateTo } from '@/kit/page'
import { isEdition } from '@/common/addresses'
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

/** Shown while the service gives none. The hotel group's edition has no default. */
function ownBanners(): Banner[] {
  const hasOwn = (['korbin', 'tarnel', 'mirola', 'vaptis'] as const).some(isEdition)
  return hasOwn ? [{ BannerId: 0, BannerUrl: './static/home/nobanner.svg' }] : []
}
