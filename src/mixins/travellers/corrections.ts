import { nextTick, onScopeDispose, watch } from 'vue'
import { draft } from '@/kit/draft'
import { emitEvent, onEvent } from '@/kit/events'
import { currentPage, fire, onShow, usePage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { stamp } from '@/common/clock'
import { GetPassengerInfoV2, type PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { settingsLeftFor } from '@/common/luggage'
import { ask } from '@/common/request'
import { changeSettings, type Settings } from '@/common/settings'
import type { entriesMixin } from '@/mixins/orderForm/entries'
import { corrected, hasCertificates, type SavedTraveller } from './records'

declare module '@/kit/events' {
  interface PageEvents {
    travellerSaved: SavedTraveller
  }
}

/** Holds when each traveller was saved last, for other tabs and for forms that are brought back. */
const savedItem = 'savedTravellers'
const savedTimes = (): Record<number, number> => JSON.parse(storage.get(savedItem) ?? '{}')

/** His record may be older than that, unless it has just come from the service. */
export const wasSaved = ({ Id }: PassengerRecord) => Id in savedTimes()

function correctIn({ selectedPassengerList, hotelPassengerData, hotelPersonData }: Settings, saved: SavedTraveller) {
  const left = [selectedPassengerList, hotelPassengerData?.passengers, hotelPersonData?.hotelSelPassengerList]
  for (const one of left.flatMap(chosen => chosen ?? [])) {
    if (one.Id === saved.Id && hasCertificates(one)) Object.assign(one, corrected(one, saved))
  }
}

function tellThisTab(saved: SavedTraveller) {
  changeSettings(settings => correctIn(settings, saved))
  emitEvent('travellerSaved', saved)
}

/** Whoever has chosen him asks for him when it shows next. */
export const outdateTraveller = (id: number) => storage.set(savedItem, JSON.stringify({ ...savedTimes(), [id]: stamp() }))

/** The editor has saved a traveller who had a record before. */
export function tellTravellerSaved(saved: SavedTraveller) {
  const isWhole = !saved.IdentityInfos?.some(({ IdentityId }) => !IdentityId)
  if (isWhole) outdateTraveller(saved.Id)
  tellThisTab(saved)
  // Only the service knows the id of a new certificate.
  if (!isWhole) outdateTraveller(saved.Id)
}

/** What was saved never lies in storage, so it is asked for. */
async function fetchSaved(PassengerId: number) {
  const { PassengerInfo } = (await ask(GetPassengerInfoV2, { PassengerId }))?.Data ?? {}
  if (PassengerInfo) tellThisTab({ ...PassengerInfo, Id: PassengerId, Name: PassengerInfo.CustomerName ?? '' })
  return !!PassengerInfo
}

/**
 * For a form or picker that has chosen him already: it books him as he is now, wherever he was corrected. The returned function tells,
 * once, that somebody was, so that the checks judge him anew. `entries`: the form's, which bring back his former record.
 */
export function followEditor(chosen: () => PassengerRecord[], entries?: Pick<ReturnType<typeof entriesMixin>, 'keep'>) {
  const page = usePage()
  let isNews = false
  /** As of when it knows each of them. */
  const heard: Record<number, number> = draft('travellersKnownSince', () => heard)() ?? savedTimes()
  onEvent('travellerSaved', (saved) => {
    heard[saved.Id] = savedTimes()[saved.Id]!
    const known = chosen().filter(({ Id }) => Id === saved.Id)
    for (const one of known) Object.assign(one, corrected(one, saved))
    isNews ||= known.length > 0
    // Back in the form, the record holds this again.
    correctIn(settingsLeftFor(page) ?? {}, saved)
  })

  /** What it has missed: another tab has saved him, a call has failed, or a reload has brought back his former record. */
  async function catchUp() {
    const saved = savedTimes()
    const ids = new Set(chosen().map(({ Id }) => Id).filter(id => saved[id] !== heard[id]))
    const found = await Promise.all([...ids].map(fetchSaved))
    // The checks judge when the form shows, which it may have done before the replies.
    if (found.includes(true) && page.isShown && currentPage() === page) void fire(page, 'show', undefined)
  }
  entries?.keep('travellersKnownSince', () => heard, async (kept) => {
    // The same people may have been there already, as the service knows them now.
    await nextTick()
    for (const { Id } of chosen()) delete heard[Id]
    Object.assign(heard, kept)
    await catchUp()
  })
  onShow(catchUp)
  watch(() => chosen().map(({ Id }) => Id).join(), catchUp)
  const hearTabs = ({ key }: StorageEvent) => void (key === savedItem && catchUp())
  globalThis.window?.addEventListener('storage', hearTabs)
  onScopeDispose(() => globalThis.window?.removeEventListener('storage', hearTabs), true)

  return () => {
    const wasNews = isNews
    isNews = false
    return wasNews
  }
}
