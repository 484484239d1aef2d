import { watch } from 'vue'
import { getSettings, setSettings } from '../app'
import { getQueryString } from '../query'
import { type Trip, views } from './trip'

declare module '@/common/settings' {
  interface Settings {
    /** Where the car-hailing page stood, for a reload. */
    carPageVisit?: Pick<Trip, 'carStep' | 'OrderSerialNo' | 'lineData'> & { v: string, changeReason: string }
  }
}

/** Keeps the route and the order, and gives those from before a reload. Only then does the host page name the same `v` again. */
export function keptVisit(trip: Trip, reason: { text: string }) {
  const v = getQueryString('v')
  if (!v) return
  watch([() => trip.carStep, () => trip.OrderSerialNo, () => trip.lineData, () => reason.text], () => {
    const { carStep, OrderSerialNo, lineData } = trip
    if (carStep !== views.none) setSettings({ carPageVisit: { v, carStep, OrderSerialNo, lineData, changeReason: reason.text } })
  }, { deep: true })
  const { carPageVisit } = getSettings()
  return carPageVisit?.v === v ? carPageVisit : undefined
}
