import { onHide, onUnload, type OpenPage, pages, usePage } from '@/kit/page'
import { productTypeConfig } from '@/common/products'
import { GetSettings, type Settings } from '@/common/settings'

const { flight, train } = productTypeConfig

const searched = new WeakSet<OpenPage>()

/** From the tap until the list is open. */
export function whileSearching<Result>(form: OpenPage, search: () => Promise<Result>) {
  searched.add(form)
  return search().finally(() => searched.delete(form))
}

/** Whether he has left the form, or gone on with the search as it was: the pages over it read it, and a late answer must leave it alone. */
export const isSearchInUse = (form: OpenPage) =>
  searched.has(form)
  || !pages.includes(form)
  || pages.slice(pages.indexOf(form) + 1).some(({ settings }) => settings.isOfTrip && !settings.isPicker)

/** Nobody but the user changes these. A hotel's place changes by itself too, while the phone is located. */
const places: Partial<Record<number, (keyof Settings)[]>> = {
  [flight]: ['depAddressData', 'arrAddressData', 'depAddressDataInternational', 'arrAddressDataInternational'],
  [train]: ['tapDepat', 'tapArrive'],
}

export const pickedPlaces = (productType: number) => JSON.stringify(places[productType]?.map(field => GetSettings()[field] ?? null))

/**
 * A search form waits for an application's places, or for the phone's position. What he has picked since it began to wait, or
 * searched, is not replaced by them, also when he is back on the form.
 */
export function lateAnswers() {
  const form = usePage()
  let uses = 0
  let latest = 0
  onHide(() => void (isSearchInUse(form) && uses++))
  const drop = () => void latest++
  onUnload(drop)

  function touches(productType: number) {
    const { lastPick, texts } = form.matter.search
    return [uses, lastPick, ...(places[productType] ?? []).map(field => texts[field])].join()
  }

  function begin(productType: number) {
    const run = ++latest
    const before = touches(productType)
    const { lastDays } = form.matter.search
    return {
      /** The form still waits for this answer, and for no newer one. */
      isDue: () => run === latest,
      isUntouched: () => !isSearchInUse(form) && touches(productType) === before,
      hasOwnDays: () => form.matter.search.lastDays !== lastDays,
    }
  }

  return { begin, drop }
}
export type LateAnswer = ReturnType<ReturnType<typeof lateAnswers>['begin']>
