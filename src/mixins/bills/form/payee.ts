import { computed, reactive, toRef } from 'vue'
import { onEvent } from '@/kit/events'
import { isSameId } from '@/common/endpoint'
import type { CollectionAccount } from '@/common/endpoints/bills/accounts'
import { useEntries } from '@/mixins/common/entries'
import { askForAccountAgain, findAccount } from '../accounts/accountList'
import { chosenPayee, onAccountDeleted } from '../accounts/handOver'

export const accountKinds = { unit: 1, person: 2 }

const named = (account: CollectionAccount) => ({ id: account.CollectionInfoId, holder: account.CollectionName })
type Named = ReturnType<typeof named>

/**
 * Where the money goes: to `preselected`, until he chooses another account for the same person. Only a payment switches between the
 * kinds, and keeps an account of each.
 */
export function payeeMixin(list: 'classic' | 'expenseControl', preselected: () => CollectionAccount | undefined, person: () => string) {
  const state = reactive({
    paymentType: accountKinds.person,
    /** What was chosen for each, by their ids. */
    chosen: {} as Partial<Record<string, CollectionAccount>>,
    /** The preselected one as it is now, which he has not chosen by that. */
    renewed: undefined as CollectionAccount | undefined,
    ofUnit: {} as CollectionAccount,
    deleted: [] as number[],
  })
  function given() {
    const account = preselected()
    return account && isSameId(account.CollectionInfoId, state.renewed?.CollectionInfoId) ? state.renewed : account
  }
  const left = (account: CollectionAccount = {}) => state.deleted.some(id => isSameId(id, account.CollectionInfoId)) ? {} : account
  const CollectionDetail = computed({
    get: () => left(state.chosen[person()] ?? given()),
    set: account => (state.chosen[person()] = account),
  })
  const EnterpriseCollectionDetail = computed({ get: () => left(state.ofUnit), set: account => (state.ofUnit = account) })
  const slots = [CollectionDetail, EnterpriseCollectionDetail]
  const isOfUnit = () => state.paymentType === accountKinds.unit
  const slot = () => isOfUnit() ? EnterpriseCollectionDetail : CollectionDetail
  const showCollection = computed({ get: () => slot().value, set: account => (slot().value = account) })

  const entries = useEntries()
  entries.keep(state, 'paymentType')
  const payees = () => ({
    chosen: Object.entries(state.chosen).map(([person, account = {}]) => ({ person, ...named(account) })),
    ofUnit: named(state.ofUnit),
  })
  entries.keepAs('payees', payees, kept => findPayees(kept).catch(askForAccountAgain))
  const find = (type: number, { id, holder }: Named) => findAccount(list, type, id, holder)
  const findOfUnit = (account: Named) => find(accountKinds.unit, account)
  async function findFirst(account: Named) {
    const personal = await find(accountKinds.person, account)
    return personal.CollectionInfoId ? personal : findOfUnit(account)
  }
  async function findPayees({ chosen, ofUnit }: ReturnType<typeof payees>) {
    // The preselected account must not stand in for one that cannot be found.
    for (const { person } of chosen) state.chosen[person] = {}
    for (const { person, ...account } of chosen) state.chosen[person] = await findFirst(account)
    state.ofUnit = await findOfUnit(ofUnit)
  }

  function renew(held: typeof slots[number], now: CollectionAccount) {
    if (held === slots[0] && !state.chosen[person()]) state.renewed = now
    else held.value = now
  }

  /** The account as it is now: a bill that is sent again tells it as it was, and another tab may have corrected or deleted it. */
  async function renewPayee() {
    const held = slot()
    const before = named(held.value)
    const now = await (isOfUnit() ? findOfUnit : findFirst)(before)
    // He may have chosen or deleted one meanwhile.
    if (!before.id || !isSameId(held.value.CollectionInfoId, before.id)) return
    if (now.CollectionInfoId) renew(held, now)
    // One that is still preselected exists, whatever its list says.
    else if (!isSameId(preselected()?.CollectionInfoId, before.id)) held.value = {}
  }

  chosenPayee.onGiven((account) => {
    // Whoever chooses it sees that it is still there: its deletion got no reply.
    state.deleted = state.deleted.filter(id => !isSameId(id, account.CollectionInfoId))
    showCollection.value = account
  })
  onEvent('accountsListed', (accounts) => {
    for (const held of slots) {
      const id = held.value.CollectionInfoId
      const now = id && accounts.find(({ CollectionInfoId }) => isSameId(CollectionInfoId, id))
      if (now) renew(held, now)
    }
  })
  onAccountDeleted(id => void state.deleted.push(id))

  return { paymentType: toRef(state, 'paymentType'), CollectionDetail, EnterpriseCollectionDetail, showCollection, renewPayee }
}
