import { choice, gift } from '@/kit/draft'
import type { SavedCard } from '@/common/endpoints/payment/creditCards'

export const cardModes = { saved: 0, newCard: 1, other: 2 } as const

/** A saved card, a new one with its bank, or the wish for another card. */
export interface CardChoice {
  bul: typeof cardModes[keyof typeof cardModes]
  /** The bank. */
  Name?: string
  Number?: string
  CreditID?: number
}

/** For the guarantee's side pages. */
export const cardInUse = gift<Pick<CardChoice, 'Name' | 'CreditID'>>('card')
export const chosenCard = choice<CardChoice>('card', { isSecret: true })

/** Without a card, an empty form. */
export const choiceOf = (card?: SavedCard): CardChoice => card
  ? { bul: cardModes.saved, Name: card.BelongBank, Number: card.CreditNumber, CreditID: card.CreditID }
  : { bul: cardModes.other }
