import { onScopeDispose } from 'vue'
import { emitEvent, onEvent } from '@/kit/events'
import { usePage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { stamp } from '@/common/clock'
import { GetPassengerInfoV2, type PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { settingsLeftFor } from '@/common/luggage'
import { ask } from '@/common/request'
import { changeSettings, type Settings } from '@/common/settings'
import { corrected, hasCertificates, type SavedTraveller } from './records'

declare module '@/kit/events' {
  interface PageEvents {
    travellerSaved: SavedTraveller
  }
}

/** Holds the id of who was saved last, for the other tabs. */
const savedItem = 'savedTraveller'

function correctIn(chosen: Pick<Settings, 'selectedPassengerList'>, saved: SavedTraveller) {
  const isHe = (one: PassengerRecord) => one.Id === saved.Id && hasCertificates(one)
  chosen.selectedPassengerList &&= chosen.selectedPassengerList.map(one => isHe(one) ? corrected(one, saved) : one)
}

function tellThisTab(saved: SavedTraveller) {
  changeSettings(settings => correctIn(settings, saved))
  emitEvent('travellerSaved', saved)
}

/** The editor has saved a traveller who had a record before. */
export function tellTravellerSaved(saved: SavedTraveller) {
  tellThisTab(saved)
  storage.set(savedItem, `${saved.Id} ${stamp()}`)
}

/** What the other tab has saved never lies in storage, so it is asked for. */
async function fetchSaved(PassengerId: number) {
  const { PassengerInfo } = (await ask(GetPassengerInfoV2, { PassengerId }))?.Data ?? {}
  if (PassengerInfo) tellThisTab({ ...PassengerInfo, Id: PassengerId, Name: PassengerInfo.CustomerName ?? '' })
}

/**
 * For a form that has chosen him already: it books him as he is now, wherever he was corrected. The returned function tells, once,
 * that somebody was, so that the checks judge him anew.
 */
export function followEditor(chosen: () => PassengerRecord[]) {
  const page = usePage()
  let isNews = false
  onEvent('travellerSaved', (saved) => {
    const known = chosen().filter(({ Id }) => Id === saved.Id)
    for (const one of known) Object.assign(one, corrected(one, saved))
    isNews ||= known.length > 0
    // Back in the form, the record holds this again.
    correctIn(settingsLeftFor(page) ?? {}, saved)
  })

  function hearTabs({ key, newValue }: StorageEvent) {
    const id = key === savedItem && parseInt(newValue ?? '')
    if (id && chosen().some(({ Id }) => Id === id)) void fetchSaved(id)
  }
  globalThis.window?.addEventListener('storage', hearTabs)
  onScopeDispose(() => globalThis.window?.removeEventListener('storage', hearTabs), true)

  return () => {
    const wasNews = isNews
    isNews = false
    return wasNews
  }
}
