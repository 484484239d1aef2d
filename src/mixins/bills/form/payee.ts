import { computed, reactive, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import type { CollectionAccount } from '@/common/endpoints/bills/accounts'
import { useEntries } from '@/mixins/common/entries'
import { askForAccountAgain, findAccount } from '../accounts/accountList'
import { onAccountDeleted, takeChosenAccount } from '../accounts/handOver'

export const accountKinds = { unit: 1, person: 2 }

const slots = ['CollectionDetail', 'EnterpriseCollectionDetail'] as const

const named = (account: CollectionAccount) => ({ id: account.CollectionInfoId, holder: account.CollectionName })
type Named = ReturnType<typeof named>

/** Who gets the money. Only a payment switches between the kinds, and keeps an account of each. */
export function payeeMixin(list: 'classic' | 'expenseControl') {
  const state = reactive({
    paymentType: accountKinds.person,
    CollectionDetail: {} as CollectionAccount,
    EnterpriseCollectionDetail: {} as CollectionAccount,
  })
  const slot = () => state.paymentType === accountKinds.unit ? 'EnterpriseCollectionDetail' : 'CollectionDetail'
  const showCollection = computed({ get: () => state[slot()], set: account => (state[slot()] = account) })

  const entries = useEntries()
  entries.keep(state, 'paymentType')
  const payees = () => ({ first: named(state.CollectionDetail), ofUnit: named(state.EnterpriseCollectionDetail) })
  entries.keepAs('payees', payees, kept => findPayees(kept).catch(askForAccountAgain))
  async function findPayees({ first, ofUnit }: Record<'first' | 'ofUnit', Named>) {
    const find = (type: number, { id, holder }: Named) => findAccount(list, type, 'CollectionInfoId', id, holder)
    if (first.id !== state.CollectionDetail.CollectionInfoId) {
      // The preselected account must not stand in for one that cannot be found.
      state.CollectionDetail = {}
      const personal = await find(accountKinds.person, first)
      state.CollectionDetail = personal.CollectionInfoId ? personal : await find(accountKinds.unit, first)
    }
    state.EnterpriseCollectionDetail = await find(accountKinds.unit, ofUnit)
  }

  entries.onChoice(takeChosenAccount, account => (showCollection.value = { ...account }))
  onEvent('accountsListed', (accounts) => {
    for (const held of slots) {
      const id = state[held].CollectionInfoId
      state[held] = (id && accounts.find(({ CollectionInfoId }) => CollectionInfoId === id)) || state[held]
    }
  })
  onAccountDeleted((id) => {
    for (const held of slots) {
      if (state[held].CollectionInfoId === id) state[held] = {}
    }
  })

  return { ...toRefs(state), showCollection }
}
