import { watch } from 'vue'
import { getSettings, setSettings } from '../app'
import { getQueryString } from '../query'
import type { OwnChoice, Prices } from './prices'
import type { Positioning } from './positioning'
import { type Trip, views } from './trip'

declare module '@/common/settings' {
  interface Settings {
    /** Where the car-hailing page stood, for a reload. */
    carPageVisit?: Pick<Trip, 'carStep' | 'OrderSerialNo' | 'lineData'> & {
      v: string
      own?: OwnChoice
      changeReason: string
      isStartDue: boolean
    }
  }
}

/** Keeps the ride with its choices, and gives those from before a reload. Only then does the host page name the same `v` again. */
export function keptVisit(trip: Trip, position: Positioning, offers: Prices, reason: { text: string }) {
  const v = getQueryString('v')
  if (!v) return
  const ofTrip = [() => trip.carStep, () => trip.OrderSerialNo, () => trip.lineData]
  watch([...ofTrip, () => offers.own, () => reason.text, position.isStartDue], () => {
    const { carStep, OrderSerialNo, lineData } = trip
    const chosen = { own: offers.own, changeReason: reason.text, isStartDue: position.isStartDue() }
    if (carStep !== views.none) setSettings({ carPageVisit: { v, carStep, OrderSerialNo, lineData, ...chosen } })
  }, { deep: true })
  const { carPageVisit } = getSettings()
  return carPageVisit?.v === v ? carPageVisit : undefined
}
