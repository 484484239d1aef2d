import { oneOf } from './chance'

/** Services write an empty list or text as it is, write null instead, or leave it out. */
export const manners = ['kept', 'null', 'absent'] as const
export type Manner = typeof manners[number]

/** That of a test follows from its name, so that all tests together meet each. `EMPTIES=null npx vitest run` sets it for a whole run. */
export const mannerOf = (name: string) => (process.env.EMPTIES as Manner | undefined) ?? oneOf(manners, ...Buffer.from(name))

const isEmpty = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)

/** A reply as such a service writes it. What stands in a list keeps its place. */
export const written = (reply: object, manner: Manner) => JSON.stringify(reply, function (this: unknown, _name, value: unknown) {
  if (manner === 'kept' || Array.isArray(this) || !isEmpty(value)) return value
  return manner === 'null' ? null : undefined
})
