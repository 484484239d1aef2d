import type { LedgerParams } from '../../../src/common/endpoints/points/points'

interface Booked<Entry> {
  entry: Entry
  day: string
  isPending: boolean
  isSpent: boolean
}

/** A page of one tab of the points or the rewards, the newest first. */
export function ledgerPage<Entry>(all: Booked<Entry>[], { type, currentIndex, pageSize }: LedgerParams) {
  const listed = all
    .map((booked, index) => ({ ...booked, entry: { ...booked.entry, id: all.length - index } }))
    .filter(({ isPending, isSpent }) => type === 2 ? isPending : type === 3 ? isSpent : true)
    .sort((one, other) => other.day.localeCompare(one.day))
  const list = listed.slice((currentIndex - 1) * pageSize, currentIndex * pageSize).map(({ entry }) => entry)
  return { list, pages: Math.ceil(listed.length / pageSize) }
}
