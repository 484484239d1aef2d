/** A list's first entry stands for "none": it is drawn as the line's placeholder, and not offered. */
export const offered = <Item>(list: Item[], idOf: (item: Item) => number | string) => list.filter(item => Number(idOf(item)) !== 0)

/** Ids may be texts. */
export const chosenIndex = (ids: (number | string)[], chosen?: number | string) => ids.map(String).indexOf(String(chosen ?? 0))
