import { draft } from '@/kit/draft'
import type { PageAddress } from '@/kit/page'
import { pickerPage } from '@/mixins/pickers/picker'

const ends = ['depAddressData', 'arrAddressData'] as const

/** The form under a list's title, which outlives the app while it is open, and the picker of its two places. */
export function titleRouteMixin<Place>(
  form: Record<typeof ends[number], Place> & { open: boolean },
  picker: PageAddress,
  /** For 0 the departure, 1 the arrival. */
  query: (side: number) => Record<string, number>,
) {
  Object.assign(form, draft('titleSearch', () => form.open ? { ...form } : undefined)())
  const openers = ends.map(end => pickerPage<Place>(picker, end, place => void (form[end] = place)))

  return {
    /** 1 the departure, 2 the arrival */
    handleSelectCity: (type: number) => openers[type - 1]!(undefined, { ...query(type - 1), cache: 0 }),
    handleExchangeCity: () => void Object.assign(form, { depAddressData: form.arrAddressData, arrAddressData: form.depAddressData }),
  }
}
