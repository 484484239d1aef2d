import { GetQueryString } from '@/common/app'
import { $dataManager } from '@/common/dataManager'

const mark = 'wechat_gzh'
const isByMenu = () => GetQueryString('environment') === mark
let isKnown = false

/** Inside the WeChat official account, whose menu opens the app with "?environment=wechat_gzh". */
export const isInOfficialAccount = async () => isByMenu() || await $dataManager.getCacheData('environment') === mark

/** Who comes by that menu is known before he binds his accounts. False while the page leaves to ask WeChat for him. */
export async function knowVisitor(): Promise<boolean> {
  if (isKnown || !isByMenu()) return true
  return isKnown = await (await import('@/mixins/payment/weChatCode')).learnVisitor()
}
