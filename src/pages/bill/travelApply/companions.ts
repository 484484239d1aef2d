import { computed, ref } from 'vue'
import { navigateTo } from '@/kit/page'
import type { Peer } from '@/common/endpoints/bills/details'
import { chosenCompanions, companions } from '@/mixins/bills/form/companionPicker'
import { distinctPeers, peerSummary } from '@/mixins/bills/page/travel'
import { useEntries } from '@/mixins/common/entries'

/** Who goes along. */
export function companionsMixin() {
  const peerList = ref<Peer[]>([])

  const checkTogether = () => companions.give(
    peerList.value.map(peer => ({ ...peer, CustomerId: peer.PeerId, Name: peer.PeerName })),
    () => navigateTo('/pages/my/together/together'),
  )

  useEntries().keepAs('peers', () => peerList.value, setPeers)

  chosenCompanions.onGiven((chosen) => {
    peerList.value = chosen.flatMap(one => one.CustomerId ? { ...one, PeerId: one.CustomerId, PeerName: one.Name ?? '' } : [])
  })

  function setPeers(peers: Peer[]) {
    peerList.value = distinctPeers(peers)
  }

  const togetherShowStr = computed(() => peerSummary(peerList.value))

  return { peerList, togetherShowStr, checkTogether, setPeers }
}
