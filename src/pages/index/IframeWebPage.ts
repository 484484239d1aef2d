import { reactive } from 'vue'
import { onLoad, pages, usePage } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { deployment } from '@/common/deployment'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { isWebAddress } from '@/common/utils/StaticUtil'
import { openingMixin } from '@/mixins/common/pageRequests'
import { buildOnlineServiceUrl } from './onlineService'

/** Shows any web page that another page hands over. */
export function IframeWebPage() {
  const page = usePage()

  onLoad(({ title }) => {
    if (title) page.title = title
  })

  /** `url` is empty when the address is not allowed. */
  const { content: url, ...opening } = openingMixin(async () => {
    const address = await findAddress()
    return isWebAddress(address) ? address : ''
  })

  async function findAddress(): Promise<string> {
    const { paramUrl, pageType, url = '' } = page.query
    if (paramUrl) return JSON.parse(paramUrl)
    return pageType === 'onlineService' ? buildOnlineServiceUrl(page.query) : withEdition(url)
  }

  /** A link's page lies alone. A partner's, such as a banner's, lies on the page that has named it. */
  const mayLocate = pages[0] !== page

  function hear(message: unknown, isFromUs: boolean) {
    const { isBackFromFliggy } = (message ?? {}) as { isBackFromFliggy?: boolean }
    if (isFromUs && isBackFromFliggy) changeSettings({ feizhuBindSuccess: true })
  }

  return reactive({ url, mayLocate, hear, ...opening })
}

/** The agreements read differently in each edition. */
function withEdition(url: string) {
  return url.startsWith(deployment.agreementUrl) ? withQuery(url, { agentPlatId: useCommonStore().agentPlatId }) : url
}
