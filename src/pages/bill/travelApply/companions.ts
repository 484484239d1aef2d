import { computed, ref } from 'vue'
import { navigateTo } from '@/kit/page'
import type { Peer } from '@/common/endpoints/bills/details'
import { changeSettings, takeSetting } from '@/common/settings'
import { distinctPeers, peerSummary } from '@/mixins/bills/page/travel'
import { useEntries } from '@/mixins/common/entries'

/** Who goes along. */
export function companionsMixin() {
  const peerList = ref<Peer[]>([])
  // Approvers come back through the same field.
  let isChoosing = false

  function checkTogether() {
    isChoosing = true
    changeSettings({ selTogetherPassengerList: peerList.value.map(peer => ({ ...peer, CustomerId: peer.PeerId, Name: peer.PeerName })) })
    navigateTo('/pages/my/together/together')
  }

  const { isReloaded, keepAs, onReturn } = useEntries()
  keepAs('peers', () => peerList.value, setPeers)
  // On a form that is opened anew no picker is open any more.
  keepAs('isChoosingPeers', () => isChoosing, kept => (isChoosing ||= isReloaded && kept))

  onReturn(() => {
    if (!isChoosing) return
    isChoosing = false
    peerList.value = (takeSetting('selTogetherPassengerList') ?? [])
      .flatMap(chosen => chosen.CustomerId ? { ...chosen, PeerId: chosen.CustomerId, PeerName: chosen.Name ?? '' } : [])
  })

  function setPeers(peers: Peer[]) {
    peerList.value = distinctPeers(peers)
  }

  const togetherShowStr = computed(() => peerSummary(peerList.value))

  return { peerList, togetherShowStr, checkTogether, setPeers }
}
