import { GetPublicConfigValue } from './endpoints/app/config'
import { ask, GetResultState } from './request'
import { useFlightCommonStore } from './store/flightCommon'

/** The support team for international flights and custom trips. Without an id the default team answers. */
export async function getServiceGroupId(): Promise<string> {
  const store = useFlightCommonStore()
  if (!store.internationalAirTicketServiceGroupId) {
    const reply = await ask(GetPublicConfigValue, { Key: 'InternationalAirTicketCustomerServiceTeam' })
    if (GetResultState(reply)) store.setInternationalAirTicketCustomerServiceTeam(reply!.Value ?? '')
  }
  return store.internationalAirTicketServiceGroupId
}
