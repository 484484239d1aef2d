import { phone } from '@/kit/phone'
import type { Endpoint, NewReply } from '@/common/endpoint'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'

export function alipayMixin({ submit } = submitMixin()) {
  /** Opens Alipay at the address that the service gives; false when that fails. */
  async function openAlipay<Params extends object>(
    apiName: Endpoint<Params, NewReply<{ returnUrl: string }>>,
    params: Params,
  ): Promise<boolean> {
    let address = ''
    const isThere = await submit(async () => {
      address = (await $request({ apiName, params })).data.returnUrl
    })
    if (!isThere) return false
    try {
      await phone.openAddress(address)
      return true
    }
    catch {
      Toast('打开支付宝失败！请检查是否已安装？')
      return false
    }
  }

  return { openAlipay }
}
