import type { Phone } from './types'

/** What paying in another app needs of the phone's shell. */
export interface AppSwitch extends Pick<Phone, 'system' | 'openAddress'> {
  /** Under which other apps open this one. */
  scheme: string
  /** Tells each time the app comes to the front, and the address by which it is opened. Gives what ends that. */
  onReturn(listener: (address?: string) => void): Promise<() => unknown>
}

const paid = '9000'
/** Failed, given up, no network. With any other status the money may have been taken. */
const unpaid = ['4000', '6001', '6002']
/** iOS brings the app to the front before it hands over the address. */
const addressDelay = 1000

function addressFor(order: string, { system, scheme }: AppSwitch) {
  if (system !== 'iOS') return `alipays://platformapi/startapp?appId=20000125&orderSuffix=${encodeURIComponent(order)}`
  const request = { requestType: 'SafePay', fromAppUrlScheme: scheme, dataString: order }
  return `alipay://alipayclient/?${encodeURIComponent(JSON.stringify(request))}`
}

function statusIn(answer: string) {
  try {
    return String(JSON.parse(decodeURIComponent(answer.slice(answer.indexOf('?') + 1))).memo.ResultStatus)
  }
  catch {
    return ''
  }
}

/** Hands a signed order to the Alipay app. It answers on iOS only, and only if the user comes back by its own button. */
export async function payInAlipay(order: string, shell: AppSwitch): Promise<void> {
  // The shell also delivers what was left over from an earlier payment, so nothing counts until Alipay is open.
  let tell: ((status: string) => void) | undefined
  const stopListening = await shell.onReturn((address) => {
    if (!tell) return
    if (address?.startsWith(`${shell.scheme}://safepay`)) tell(statusIn(address))
    else setTimeout(tell, addressDelay, '')
  })
  try {
    await shell.openAddress(addressFor(order, shell))
    const status = await new Promise<string>(resolve => (tell = resolve))
    if (status !== paid) throw Object.assign(new Error('Alipay has not confirmed the payment'), { isUnknown: !unpaid.includes(status) })
  }
  finally {
    stopListening()
  }
}
