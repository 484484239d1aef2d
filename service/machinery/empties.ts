import { chance, oneOf } from './chance'

/** Services write an empty list or text as it is, write null instead, or leave it out. */
export const manners = ['kept', 'null', 'absent'] as const
export type Manner = typeof manners[number]

/** That of a test follows from its name, so that all tests together meet each. `EMPTIES=null npx vitest run` sets it for a whole run. */
export const mannerOf = (name: string) => (process.env.EMPTIES as Manner | undefined) ?? oneOf(manners, ...Buffer.from(name))

const isEmpty = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)

/** Whether the last entry of a longer list has nothing in a list of its own, as one car type has no offers: told by both lists' names. */
export type Gaps = (list: string, inner: string) => boolean

/** How many there are. `GAPS=1 npx vitest run` leaves out all that a service may, `GAPS=0` none. */
const share = () => Number(process.env.GAPS ?? 0.25)

/** Those of a test follow from its name too. */
export const gapsOf = (name: string): Gaps => (...lists) => chance(...Buffer.from([name, ...lists].join())) < share()

/** These are never empty: a trip has its legs, a ticket and an application their travellers, and a state its two values. */
const filled = ['FlightInfoForTransferList', 'FlightList', 'Segments', 'PassengerList', 'TravelPassengers', 'InvoiceStatus']

type Fields = Record<string, unknown>
const isRecord = (value: unknown): value is Fields => !!value && Object.getPrototypeOf(value) === Object.prototype

const withGaps = (entry: Fields, list: string, gaps: Gaps): Fields => Object.fromEntries(Object.entries(entry).map(([name, value]) => {
  if (isRecord(value)) return [name, withGaps(value, list, gaps)]
  return [name, Array.isArray(value) && !filled.includes(name) && gaps(list, name) ? [] : value]
}))

/** A reply as such a service writes it. What stands in a list keeps its place. */
export function written(reply: object, manner: Manner, gaps?: Gaps) {
  return JSON.stringify(reply, function (this: unknown, name, value: unknown) {
    const last = gaps && Array.isArray(value) && value.length > 1 && value.at(-1)
    if (isRecord(last)) return (value as unknown[]).with(-1, withGaps(last, name, gaps!))
    if (manner === 'kept' || Array.isArray(this) || !isEmpty(value)) return value
    return manner === 'null' ? null : undefined
  })
}
