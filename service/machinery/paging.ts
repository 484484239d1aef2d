import type { Result } from './answer'
import { type World, worldPart } from './world'

/** The rows of one page; the first has the index 1. */
export const pageOf = <Row>(rows: Row[], index: number, size: number) => rows.slice((index - 1) * size, index * size)

type Fields = Record<string, unknown>
const isRecord = (value: unknown): value is Fields => !!value && Object.getPrototypeOf(value) === Object.prototype

/** All lists of records in a reply, by the way to them. */
function listsIn(reply: unknown, at = ''): [at: string, rows: Fields[]][] {
  if (Array.isArray(reply)) return reply.every(isRecord) ? [[at, reply]] : []
  return isRecord(reply) ? Object.entries(reply).flatMap(([name, value]) => listsIn(value, `${at}/${name}`)) : []
}

/** By address: where a list of several pages lies in the reply, its first rows, and whether anybody has read on in it. */
const readLists = worldPart(() => new Map<string, { at: string, first: string[], isRead: boolean }>())

const keyOf = (row: Fields) => JSON.stringify(Object.entries(row).filter(([name]) => /(id|no)$/i.test(name)))

/**
 * Others work on a list while it is read: once its second page is asked for, a row is new on top, one has gone, or one was corrected and
 * stands further down.
 */
export function whileRead(path: string, params: object, world: World, ask: (params: object) => Result): Result {
  const [comes, goes, moves] = ['comes', 'goes', 'moves'].map(change => world.has(`list: a row ${change} while it is read`, path))
  const page = 'Page' in params && isRecord(params.Page) ? params.Page : params as Fields
  const indexField = ['Index', 'pageIndex', 'pageNum', 'currentIndex'].find(name => Number(page[name]) > 0)
  const sizeField = ['Size', 'pageSize'].find(name => Number(page[name]) > 0)
  const reply = ask(params)
  if (!(comes || goes || moves) || !indexField || !sizeField) return reply

  const [index, size] = [Number(page[indexField]), Number(page[sizeField])]
  const wholePage = { ...page, [indexField]: 1, [sizeField]: 9999 }
  const whole = listsIn(ask(page === params ? wholePage : { ...params, Page: wholePage }))
  const parts = new Map(listsIn(reply))
  const longer = whole.find(([at, rows]) => rows.length > size && parts.get(at)?.length !== rows.length)
  const list = readLists(world).get(path) ?? (longer && { at: longer[0], first: longer[1].slice(0, 3).map(keyOf), isRead: false })
  const rows = whole.find(([at]) => at === list?.at)?.[1]
  if (!list || !rows) return reply
  readLists(world).set(path, list)
  list.isRead ||= index > 1

  const [newest, gone, moved] = list.first
  const now = rows.filter(row => keyOf(row) !== (list.isRead ? goes && gone : comes && newest))
  const from = list.isRead && moves ? now.findIndex(row => keyOf(row) === moved) : -1
  if (from >= 0) now.splice(size + 1, 0, ...now.splice(from, 1))

  function changed(value: unknown, name = '', at = ''): unknown {
    if (at === list!.at) return pageOf(now, index, size)
    if (value === rows!.length && /^(DataCount|RowNums|ResultAmount|total|totalCount)$/.test(name)) return now.length
    if (/^(PageCount|PageNums|pages)$/.test(name)) return Math.ceil(now.length / size)
    if (!isRecord(value)) return value
    return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, changed(inner, name, `${at}/${name}`)]))
  }
  return changed(reply) as Result
}
