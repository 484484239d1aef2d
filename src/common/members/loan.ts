import type { Member } from '../settings'

/** What a link lends to its own pages, whoever is signed in: an identity for one order, or for one approval. */
export interface Loan {
  lender: Pick<Member, 'MemberId' | 'Token'>
  /** The order that is paid; its change has a number of its own. */
  orderNos?: string[]
  /** The address of the page that decides. */
  approval?: string
}

export const loanItem = 'loan'

/** Only this tab knows it, for a reload of these pages. */
function read(): Loan | undefined {
  try {
    return JSON.parse(sessionStorage.getItem(loanItem) ?? 'null') ?? undefined
  }
  catch {
    return undefined
  }
}

export let loan = read()

export function lend(next?: Loan) {
  if (!next && !loan) return
  loan = next
  try {
    if (next) sessionStorage.setItem(loanItem, JSON.stringify(next))
    else sessionStorage.removeItem(loanItem)
  }
  catch {
    // It ends with this run.
  }
}
