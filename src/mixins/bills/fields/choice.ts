/** Where the chosen id stands in a list that begins with its placeholder; -1 for that one too. Ids may be texts. */
export const chosenIndex = (ids: (number | string)[], chosen?: number | string) => ids.map(String).indexOf(String(chosen ?? 0)) || -1
