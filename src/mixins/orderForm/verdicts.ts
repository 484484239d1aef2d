import { computed, shallowReactive } from 'vue'
import { isSameId } from '@/common/endpoint'
import type { NamedTraveller } from '@/common/endpoints/orderForm/types'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { personKey, type PersonKey } from '@/mixins/travellers/person'

/** What a check says of a traveller. */
export interface Word {
  /** The permissions': the member may book for him. It comes with his record too. */
  Usable?: boolean
  /** The travel standard's. */
  IsCanBook?: boolean
  NeedTravelForm?: number
  /** The railway's. A submission that stops on him tells `FormartDesc` instead of `Message`. */
  Pass12306?: boolean
  FormartDesc?: string
  Error12306?: boolean
  CheckPhone?: boolean
  CheckCodeShowMessage?: string
  /** Anybody's. */
  Message?: string
}

const isBarring = ({ Usable, IsCanBook, Pass12306 }: Word) => [Usable, IsCanBook, Pass12306].includes(false)
const hasReason = ({ Message, FormartDesc }: Word) => !!(Message || FormartDesc)

const nameless = personKey({})
/** A reply may name him by his `Id` alone. */
const isMeantBy = (entry: NamedTraveller) => (traveller: NamedTraveller) => personKey(traveller) === personKey(entry)
  || (entry.Id ? isSameId(traveller.Id, entry.Id) : !traveller.Id && personKey(entry) === nameless)

/**
 * What each check has said last of each person. Their records stay as they were chosen; whether somebody may travel, and what stands
 * beside him, follows from all the words on him.
 */
export function verdictsMixin(travellersOf: () => PassengerRecord[]) {
  const noWords = () => shallowReactive(new Map<PersonKey, Word>())
  /** In the order in which they are heard. */
  const words = { permissions: noWords(), standard: noWords(), rail: noWords() }

  /** The reason is that of the first check that bars him, or else that has anything to say. */
  function judged<Traveller extends NamedTraveller & Word>(traveller: Traveller): Traveller & Word {
    const { Usable, Message } = traveller
    const [own = { Usable, Message }, standard, rail] = Object.values(words).map(said => said.get(personKey(traveller)))
    const said = [own, standard, rail].filter(word => !!word)
    const speaker = said.find(word => isBarring(word) && hasReason(word)) ?? said.find(hasReason)
    return {
      ...traveller,
      ...Object.assign({}, ...said),
      // What the railway wants done would not help him.
      ...rail && speaker && speaker !== rail && { FormartDesc: '', Error12306: false, CheckPhone: false },
      Message: speaker?.Message ?? '',
    }
  }

  /** Takes the newest words of a check. On whom it says nothing now, its former one stands. */
  function judge<Entry extends NamedTraveller>(check: keyof typeof words, entries: Entry[], wordOf: (entry: Entry) => Word) {
    for (const entry of entries) {
      const [key, ...others] = new Set(travellersOf().filter(isMeantBy(entry)).map(personKey))
      // Of several without an `Id` nobody knows who is meant.
      if (key && !others.length) words[check].set(key, wordOf(entry))
    }
  }

  /** Whether the member may book for him is still to be asked: a record of the last order may say no merely because it doesn't know. */
  const isUnasked = (traveller: NamedTraveller & Word) => !traveller.Usable && !words.permissions.has(personKey(traveller))

  return {
    travellers: computed(() => travellersOf().map(judged)),
    judged,
    judge,
    isUnasked,
    forgetWords: (check: keyof typeof words) => words[check].clear(),
  }
}
