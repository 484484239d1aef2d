import { pageTimers } from '@/kit/timers'
import type { IdentityInfo, PassengerRecord } from '@/common/endpoints/travellers/passengers'
import type { OrderFormKit } from './orderFormKit'

type LastTraveller = PassengerRecord & { IdentityList?: IdentityInfo[] }

/** ms for which a form waits for him. */
const longestWait = 2000

/** A business trip begins with the traveller of the last one. Late, he still joins it, unless the user has chosen meanwhile. */
export function lastTravellerMixin(kit: OrderFormKit, order: { passengerList: PassengerRecord[] }) {
  const timers = pageTimers()

  function join([first]: LastTraveller[] = []) {
    if (!first?.IdentityList?.length || !kit.isOpen() || kit.isOwn('travellers')) return
    order.passengerList = [{ ...first, ...first.IdentityList[0] }]
    if (kit.isLoaded) kit.passengerChangeValidate(false)
  }

  /** `request` names the travellers of the last order. */
  return (request: () => Promise<LastTraveller[] | undefined>) => kit.isTravelBussiness
    ? Promise.race([request().then(join), new Promise<void>(resolve => timers.after(longestWait, resolve))])
    : undefined
}
