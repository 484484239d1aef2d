import { appAddress, deskLinks } from '../../machinery/deskLinks'

// The flights back stay in the oldest list.
deskLinks('Channel 160', () => [
  { title: 'Search a round trip, first generation', address: appAddress('/pages/flight/index/index', { planeType: 1, RefId: 160 }) },
])
