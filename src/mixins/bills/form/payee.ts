import { computed, reactive, toRef } from 'vue'
import { onEvent } from '@/kit/events'
import type { CollectionAccount } from '@/common/endpoints/bills/accounts'
import { useEntries } from '@/mixins/common/entries'
import { askForAccountAgain, findAccount } from '../accounts/accountList'
import { onAccountDeleted, takeChosenAccount } from '../accounts/handOver'

export const accountKinds = { unit: 1, person: 2 }

const named = (account: CollectionAccount) => ({ id: account.CollectionInfoId, holder: account.CollectionName })
type Named = ReturnType<typeof named>

/** Who gets the money: `preselected`, until there is another. Only a payment switches between the kinds, and keeps an account of each. */
export function payeeMixin(list: 'classic' | 'expenseControl', preselected: () => CollectionAccount | undefined) {
  const state = reactive({
    paymentType: accountKinds.person,
    own: undefined as CollectionAccount | undefined,
    ofUnit: {} as CollectionAccount,
  })
  const CollectionDetail = computed({ get: () => state.own ?? preselected() ?? {}, set: account => (state.own = account) })
  const EnterpriseCollectionDetail = toRef(state, 'ofUnit')
  const slots = [CollectionDetail, EnterpriseCollectionDetail]
  const slot = () => state.paymentType === accountKinds.unit ? EnterpriseCollectionDetail : CollectionDetail
  const showCollection = computed({ get: () => slot().value, set: account => (slot().value = account) })

  const entries = useEntries()
  entries.keep(state, 'paymentType')
  const payees = () => ({ first: state.own && named(state.own), ofUnit: named(state.ofUnit) })
  entries.keepAs('payees', payees, kept => findPayees(kept).catch(askForAccountAgain))
  async function findPayees({ first, ofUnit }: ReturnType<typeof payees>) {
    const find = (type: number, { id, holder }: Named) => findAccount(list, type, 'CollectionInfoId', id, holder)
    if (first) {
      // The preselected account must not stand in for one that cannot be found.
      state.own = {}
      const personal = await find(accountKinds.person, first)
      state.own = personal.CollectionInfoId ? personal : await find(accountKinds.unit, first)
    }
    state.ofUnit = await find(accountKinds.unit, ofUnit)
  }

  entries.onChoice(takeChosenAccount, account => (showCollection.value = { ...account }))
  function renew(accounts: CollectionAccount[]) {
    for (const held of slots) {
      const id = held.value.CollectionInfoId
      const now = id && accounts.find(({ CollectionInfoId }) => CollectionInfoId === id)
      if (now) held.value = now
    }
  }
  onEvent('accountsListed', renew)
  /** A stored bill shows its account as it was then, but only the id goes out: the member may have corrected the number since. */
  async function renewStored() {
    const stored = [state.own, state.ofUnit].find(account => account?.CollectionInfoId)
    if (!stored) return
    const { CollectionInfoId, CollectionName, CollectionType = accountKinds.person } = stored
    renew([await findAccount(list, CollectionType, 'CollectionInfoId', CollectionInfoId, CollectionName)])
  }
  onAccountDeleted((id) => {
    for (const held of slots) if (held.value.CollectionInfoId === id) held.value = {}
  })

  return { paymentType: toRef(state, 'paymentType'), CollectionDetail, EnterpriseCollectionDetail, showCollection, renewStored }
}
