import { computed, reactive, toRefs, watchEffect } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { dateHelper } from '@/common/calendar/date'
import { GetNationalTicketDetails } from '@/common/endpoints/flight/international'
import type { InternationalRules } from '@/common/endpoints/flight/rules'
import { Toast } from '@/common/feedback'
import { failureText, refusalText } from '@/common/refusals'
import { ask } from '@/common/request'
import { GetSettings } from '@/common/settings'
import type { FlightOrder } from '@/mixins/flight/order/flightOrder'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'

/** Which flights the form books, what its head says of them, and the rules of a fare abroad. */
export function flightsMixin(kit: OrderFormKit, order: FlightOrder) {
  const page = usePage()
  const state = reactive({
    searchedDays: [] as (string | undefined)[],
    rulesAbroad: undefined as InternationalRules | undefined,
    failureAbroad: '',
  })

  onLoad(() => {
    const { DepartDateFlightJson, backDepartDateFlightJson } = GetSettings()
    state.searchedDays = [DepartDateFlightJson?.fulldate, backDepartDateFlightJson?.fulldate]
  })

  const headerDetail = computed(() => {
    const [depart, back] = order.legs.map(({ flight }, index) => {
      const departs = flight?.DepartTime || state.searchedDays[index]
      return {
        date: dateHelper.formatDateTime(departs, 'MM月DD日'),
        week: dateHelper.getWeek(departs, dateHelper.initCurrentTime()),
        time: dateHelper.formatDateTime(flight?.DepartTime, 'HH:mm'),
        SeatName: kit.isInternational || !order.isRoundTrip ? flight?.SeatMsg : '',
      }
    })
    return { depart: depart!, back }
  })

  watchEffect(() => {
    const { DepartAirport, ArriveAirport, DepartCityName, ArriveCityName } = order.legs[0].flight ?? {}
    const places = [DepartAirport || DepartCityName, ArriveAirport || ArriveCityName]
    if (places.every(Boolean)) page.title = `${places.join('-')}${kit.isInternational && order.isRoundTrip ? '（往返)' : ''}`
  })

  async function getRulesAbroad() {
    const { PolicyId = '', RedisKey = '' } = order.legs[0].seat
    state.failureAbroad = ''
    const reply = await ask(GetNationalTicketDetails, { PolicyId: `${PolicyId}`, MRQueryKey: RedisKey })
    state.rulesAbroad = reply?.data ?? undefined
    state.failureAbroad = state.rulesAbroad ? '' : failureText(reply ?? null)
    if (reply && state.failureAbroad && kit.isOpen()) Toast(refusalText(reply, ''))
  }

  return reactive({ ...toRefs(state), headerDetail, getRulesAbroad })
}
