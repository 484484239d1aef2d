import { chance } from './chance'

/**
 * Whether a record has what the market has now and then, and a tidy world lacks: a train that arrives tomorrow, a room that is sold
 * meanwhile. Whoever makes the record asks, by a name that begins with its subject: `world.has('hotel: sold meanwhile', hotel.id)`.
 */
export type Traits = (name: string, ...record: (string | number)[]) => boolean

const chanceOf = (...words: (string | number)[]) => chance(...Buffer.from(words.join('\n')))

/** There are few trains, and a connection takes two: where a third of them had these, most orders would be refused. */
const rare = ['train: on sale later than others', 'train: sold meanwhile', 'train: an unverified phone']

/** For a walk or a test: a third of the traits, each in a third of the records, or in a tenth. `onFound` hears of each the first time. */
export function someTraits(seed: string | number, onFound: (name: string) => void = () => {}): Traits {
  const found = new Set<string>()
  // Lists ask the same thousands of times.
  const known = new Map<string, boolean>()
  const isDrawn = (name: string, key: string) =>
    chanceOf(seed, name) <= 1 / 3 && chanceOf(seed, key) <= (rare.includes(name) ? 0.1 : 1 / 3)
  return (name, ...record) => {
    const key = [name, ...record].join('\n')
    if (!known.has(key)) known.set(key, isDrawn(name, key))
    if (!known.get(key)) return false
    if (!found.has(name)) onFound(name)
    found.add(name)
    return true
  }
}

/** `TRAITS=hotel npm start` shows all traits of a subject, each in half of the records; one that is named in full is in all of them. */
export const askedTraits: Traits = (name, ...record) => !!process.env.TRAITS?.split(',').some(asked =>
  name === asked || (name.startsWith(`${asked}:`) && chanceOf(name, ...record) < 0.5))
