import { reactive } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { deployment } from '@/common/deployment'
import { globalData } from '@/common/globalData'
import { useCommonStore } from '@/common/store/common'
import { openingMixin } from '@/mixins/pageRequests'
import { buildOnlineServiceUrl } from './onlineService'

/** Shows any web page that another page hands over. */
export function IframeWebPage() {
  const page = usePage()

  onLoad(({ title }) => {
    if (title) page.title = title
  })

  /** Empty when the web view must not go there. */
  const { content: url, ...opening } = openingMixin(async () => {
    const address = await findAddress()
    return isWebAddress(address) ? address : ''
  })

  async function findAddress(): Promise<string> {
    const { paramUrl, pageType, url = '' } = page.query
    const handedOver = globalData.iframeWebUrl
    delete globalData.iframeWebUrl
    if (handedOver) return handedOver
    if (paramUrl) return JSON.parse(paramUrl)
    return pageType === 'onlineService' ? buildOnlineServiceUrl(page.query) : withEdition(url)
  }

  return reactive({ url, ...opening })
}

/** The agreements read differently in each edition. */
function withEdition(url: string) {
  return url.startsWith(deployment.agreementUrl) ? withQuery(url, { agentPlatId: useCommonStore().agentPlatId }) : url
}

/** On the web or on our own site: an address with another scheme could run a script as the app itself. */
function isWebAddress(address: string) {
  return !!address && /^https?:$/.test(new URL(address, 'https://our.site').protocol)
}
