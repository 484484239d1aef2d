import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { currentPage, fire, onShow, usePage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { stamp } from '@/common/clock'
import { GetPassengerListV3, type PassengerKey, type PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { ask } from '@/common/request'
import { useTrip } from '@/common/trip'
import { answerMixin } from '@/mixins/common/answer'
import type { Checks } from '@/mixins/orderForm/checks'
import { asRows, corrected, isList, isSameTraveller } from './records'

/** Holds when each traveller was saved last, for other tabs and for copies of his record that are brought back. */
const savedItem = 'savedTravellers'
const savedText = shallowRef('{}')
const savedTimes = computed((): Record<string, number> => JSON.parse(savedText.value))

function readTimes() {
  savedText.value = storage.get(savedItem) ?? '{}'
  return savedTimes.value
}

/** For what is asked for now: it tells of all that was saved before, also after the phone's clock was set back. */
export const asOfNow = () => Math.max(stamp(), ...Object.values(readTimes()))

/** Whoever has chosen him asks for him, also in another tab. An employee may have no record yet. */
export function outdateTraveller({ PassengerId, CustomerId }: PassengerKey) {
  const time = asOfNow() + 1
  const saved = Object.fromEntries([PassengerId, CustomerId].filter(Boolean).map(key => [key, time]))
  storage.set(savedItem, JSON.stringify({ ...savedTimes.value, ...saved }))
  readTimes()
}

/** For whatever changes his record: without a reply it may have done so too, also when the app ends meanwhile. */
export function changeTraveller<Reply>(key: PassengerKey, send: () => Promise<Reply>) {
  outdateTraveller(key)
  return send().finally(() => outdateTraveller(key))
}

const savedAt = ({ Id, CustomerId = '' }: PassengerRecord) => Math.max(savedTimes.value[Id] ?? 0, savedTimes.value[CustomerId] ?? 0)

/** He may have been saved since this copy was made. */
export const isOutdated = (one: PassengerRecord) => (one._asOf ?? 0) < savedAt(one)

const recordOf = (one: PassengerRecord, rows: PassengerRecord[]) => rows.find(row => isSameTraveller(one, row))

function correct(copies: PassengerRecord[], rows: PassengerRecord[]) {
  for (const one of copies.filter(isOutdated)) {
    const row = recordOf(one, rows)
    if (row) Object.assign(one, corrected(one, row))
  }
}

/**
 * Every copy of a traveller's record tells as of when it is known. Where that was before he was saved last, whatever way the copy has
 * come, he is asked for again. Whoever sends or hands over the chosen ones demands this first.
 */
export function newestRecords(chosen: () => PassengerRecord[], onCorrected?: () => void) {
  const page = usePage()
  const trip = useTrip()
  /** Another old copy may come with the same question. */
  const round = shallowRef(0)
  readTimes()

  const answer = answerMixin(() => {
    const old = chosen().filter(isOutdated).map(one => ({ Id: one.Id, CustomerId: one.CustomerId, time: savedAt(one) }))
    return old.length ? { old, round: round.value } : undefined
  }, async ({ old }) => {
    const _asOf = asOfNow()
    const reply = await ask(GetPassengerListV3, {
      IsTravelBussiness: trip.bookingMethod,
      IsExternal: !trip.bookingMethod || old.some(({ CustomerId }) => !CustomerId),
      Name: '',
      SelectPassengers: old.map(({ Id, CustomerId }) => ({ PassengerId: Id, CustomerId })),
      Page: { Index: 1, Size: 1 },
      GetTimes: 1,
    })
    if (!isList(reply)) throw reply ?? null
    const rows = asRows(reply.Data?.SelectPassengerStuffList).map(row => ({ ...row, _asOf }))
    const gone = chosen().find(one => isOutdated(one) && !recordOf(one, rows))
    if (gone) throw { Msg: `${gone.CustomerName || gone.Name}已不存在，请重新选择` }
    correct(chosen(), rows)
    round.value++
    onCorrected?.()
    // In the list nobody is held up by somebody who is gone: the form names him.
  }, { neededIf: () => !!onCorrected, isOnDemand: true })

  async function catchUp() {
    readTimes()
    if (currentPage() === page) await (answer.failure ? answer.load() : answer.settled())
  }
  onShow(catchUp)
  watch(() => chosen().some(isOutdated), catchUp)
  const hearTabs = ({ key }: StorageEvent) => void (key === savedItem && catchUp())
  globalThis.window?.addEventListener('storage', hearTabs)
  onScopeDispose(() => globalThis.window?.removeEventListener('storage', hearTabs), true)
  return answer
}

/**
 * For a form: it books its travellers as they are now, wherever they were corrected. The returned function tells, once, that somebody
 * was, so that the checks judge him anew.
 */
export function followEditor(chosen: () => PassengerRecord[], { needed }: Pick<Checks, 'needed'>) {
  const page = usePage()
  let isNews = false
  needed.push(newestRecords(chosen, () => {
    isNews = true
    // The checks judge when the form shows, which it has done before the reply.
    if (page.isShown && currentPage() === page) void fire(page, 'show', undefined)
  }))
  return () => {
    const wasNews = isNews
    isNews = false
    return wasNews
  }
}
