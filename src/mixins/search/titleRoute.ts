import { onEvent } from '@/kit/events'
import { onShow } from '@/kit/page'
import type { Settings } from '@/common/settings'

const ends = ['depAddressData', 'arrAddressData'] as const

/** The two places of the form under a list's title. `placesIn` finds them in the record that the picker hands back. */
export function titleRouteMixin<Place>(
  form: Record<typeof ends[number], Place>,
  openPicker: (side: number) => unknown,
  placesIn: (picked: Settings) => [Place | undefined, Place | undefined],
) {
  let pickedSide: number | undefined
  onShow(() => (pickedSide = undefined))

  // The record's other side is the stored one, which would undo an earlier pick.
  onEvent('selectAddressData', (picked) => {
    if (pickedSide === undefined) return
    const end = ends[pickedSide]!
    form[end] = placesIn(picked)[pickedSide] ?? form[end]
  })

  return {
    /** 1 the departure, 2 the arrival */
    handleSelectCity(type: number) {
      pickedSide = type - 1
      openPicker(pickedSide)
    },
    handleExchangeCity: () => void Object.assign(form, { depAddressData: form.arrAddressData, arrAddressData: form.depAddressData }),
  }
}
