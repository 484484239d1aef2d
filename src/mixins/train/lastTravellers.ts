import { GetLastTrainOrderCustomer } from '@/common/endpoints/train/booking'
import { askForMember, GetResultState } from '@/common/request'
import { changeSettings, GetSettings, isBusinessBooking } from '@/common/settings'

/** Leaves the travellers of the member's last order on a route for the order form. A failure is not told. */
export async function keepLastTravellers(from = '', to = '', departTime = '') {
  const reply = await askForMember(GetLastTrainOrderCustomer, {
    ExternalId: GetSettings().ProcessInstanceId ?? '',
    IsTravelBussiness: Number(isBusinessBooking()),
    // The service names the two cities the wrong way round.
    DstCity: from,
    OrgCity: to,
    TravelDate: departTime.split(' ')[0]!,
  })
  if (GetResultState(reply)) changeSettings({ TrainLastBookPersonsFlight: reply!.LastOrderCustomers ?? [] })
}

/** "上海-北京", of the last search. */
export function searchedCities() {
  const { tapDepat, tapArrive } = GetSettings()
  return tapDepat && tapArrive ? `${tapDepat.cityName ?? ''}-${tapArrive.cityName ?? ''}` : ''
}
