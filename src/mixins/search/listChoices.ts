import { draft } from '@/kit/draft'
import { pick } from '@/common/utils/pick'

interface Part {
  read(): unknown
  write(kept: never): unknown
}

/**
 * What is chosen on the list of a search: its filters, its order, its tab. After a reload they are as the user left them, unless the list
 * is for another search by then: `searchOf` gives what tells searches apart, such as their places.
 */
export function listChoices(searchOf: () => unknown) {
  const parts = new Map<string, Part>()
  let search: string | undefined
  const readAll = () => Object.fromEntries([...parts].map(([name, { read }]) => [name, read()]))
  let kept: { search: string, parts: Record<string, unknown> } | undefined
    = draft('listChoices', () => kept ?? (search === undefined ? undefined : { search, parts: readAll() }))()

  const keepAs = <Value>(name: string, read: () => Value, write: (kept: Value) => unknown) => void parts.set(name, { read, write })

  return {
    keepAs,
    keep: <State extends object>(name: string, state: State, fields: readonly (keyof State)[]) =>
      keepAs(name, () => pick(state, fields), kept => Object.assign(state, kept)),
    /** Before each search, once its places are known: the first one has back what belongs to it. */
    begin() {
      search = JSON.stringify(searchOf())
      const own = kept?.search === search ? kept.parts : {}
      kept = undefined
      for (const [name, { write }] of parts) if (name in own) write(own[name] as never)
    },
  }
}
export type ListChoices = ReturnType<typeof listChoices>
