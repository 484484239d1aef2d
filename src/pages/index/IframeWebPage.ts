import { reactive } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { withQuery } from '@/kit/query'
import { deployment } from '@/common/deployment'
import { globalData } from '@/common/globalData'
import { useCommonStore } from '@/common/store/common'

/** Shows any web page that another page hands over. */
export function IframeWebPage() {
  const page = usePage()
  const state = reactive({ url: '' })

  onLoad(({ title, paramUrl, url = '' }) => {
    if (title) page.title = title
    const handedOver = globalData.iframeWebUrl
    delete globalData.iframeWebUrl
    const address = handedOver || (paramUrl ? JSON.parse(paramUrl) as string : withEdition(url))
    if (isWebAddress(address)) state.url = address
  })

  return state
}

/** The agreements read differently in each edition. */
function withEdition(url: string) {
  return url.startsWith(deployment.agreementUrl) ? withQuery(url, { agentPlatId: useCommonStore().agentPlatId }) : url
}

/** On the web or on our own site: an address with another scheme could run a script as the app itself. */
function isWebAddress(address: string) {
  return !!address && /^https?:$/.test(new URL(address, 'https://our.site').protocol)
}
