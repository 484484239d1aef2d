import { reactive, toRefs } from 'vue'
import { navigateBack, pages, reLaunch } from '@/kit/page'
import { Toast } from '@/common/feedback'
import { hasNet, network } from '@/common/sender'
import { getPlatInfo } from '@/mixins/signIn/start'

/** Shown while the phone has no network; returns to the previous page when it is back. */
export function NetErrorPage() {
  const state = reactive({ isTrying: false })

  async function tryAgain() {
    state.isTrying = true
    await hasNet()
    if (network.isNoNet) Toast('网络异常，请检查网络')
    else await leave()
    state.isTrying = false
  }

  async function leave() {
    if (pages.length > 1) navigateBack()
    else if (await getPlatInfo()) reLaunch('/pages/loginAndRegister/login/login')
  }

  return reactive({ ...toRefs(state), tryAgain })
}
