import type { FlightPlace } from '@/mixins/search/bookingSearch'

export interface FlightLine {
  depAddressData: FlightPlace
  arrAddressData: FlightPlace
}

declare module '@/common/settings' {
  interface Settings {
    /** Recent flight searches, the newest first. */
    selectedCity?: FlightLine[]
  }
}

/** Stored lists begin as one empty pair, which counts but is never shown. */
const noLine: FlightLine = { depAddressData: {}, arrAddressData: {} }
const keyOf = ({ depAddressData, arrAddressData }: FlightLine) => `${depAddressData.cityId}-${arrAddressData.cityId}`

export function withLine(stored: FlightLine[] | undefined, line: FlightLine) {
  const known = stored?.length ? stored : [noLine]
  const lines = known.some(other => keyOf(other) === keyOf(line)) ? known : [line, ...known]
  return lines.length > 10 ? lines.slice(0, 9) : lines
}
