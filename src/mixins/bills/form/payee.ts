import { computed, reactive, toRefs } from 'vue'
import { onShow } from '@/kit/page'
import type { CollectionAccount } from '@/common/endpoints/bills/accounts'
import { onAccountDeleted, takeChosenAccount } from '../accounts/handOver'

export const accountKinds = { unit: 1, person: 2 }

/** Who gets the money. Only a payment switches between the kinds, and keeps an account of each. */
export function payeeMixin() {
  const state = reactive({
    paymentType: accountKinds.person,
    CollectionDetail: {} as CollectionAccount,
    EnterpriseCollectionDetail: {} as CollectionAccount,
  })
  const slot = () => state.paymentType === accountKinds.unit ? 'EnterpriseCollectionDetail' : 'CollectionDetail'
  const showCollection = computed({ get: () => state[slot()], set: account => (state[slot()] = account) })

  // An account that was tapped for an earlier bill is not this one's.
  takeChosenAccount()
  onShow(() => {
    const account = takeChosenAccount()
    if (account) showCollection.value = { ...account }
  })
  onAccountDeleted((id) => {
    for (const held of ['CollectionDetail', 'EnterpriseCollectionDetail'] as const) {
      if (state[held].CollectionInfoId === id) state[held] = {}
    }
  })

  return { ...toRefs(state), showCollection }
}
