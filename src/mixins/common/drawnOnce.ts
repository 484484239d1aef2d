import { computed } from 'vue'

/** What a view has drawn so far, for hiding instead of taking away: long lists are slow to draw. */
export function drawnOnce<Key>(current: () => Key) {
  const keys = new Set<Key>()
  return computed(() => [...keys.add(current())])
}
