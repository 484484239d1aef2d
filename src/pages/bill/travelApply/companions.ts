import { computed, ref } from 'vue'
import { navigateTo, onShow } from '@/kit/page'
import type { Peer } from '@/common/endpoints/bills/details'
import { changeSettings, takeSetting } from '@/common/settings'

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

  onShow(() => {
    if (!isChoosing) return
    isChoosing = false
    peerList.value = (takeSetting('selTogetherPassengerList') ?? [])
      .flatMap(chosen => chosen.CustomerId ? { ...chosen, PeerId: chosen.CustomerId, PeerName: chosen.Name ?? '' } : [])
  })

  function setPeers(peers: Peer[]) {
    peerList.value = peers.filter((peer, index) => peers.findIndex(({ PeerId }) => PeerId === peer.PeerId) === index)
  }

  const togetherShowStr = computed(() => {
    const names = peerList.value.map(({ PeerName }) => PeerName)
    return names.slice(0, 3).join('、') + (names.length > 3 ? `等${names.length}人` : '')
  })

  return { peerList, togetherShowStr, checkTogether, setPeers }
}
