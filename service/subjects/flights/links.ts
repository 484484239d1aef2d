import { appAddress, deskLinks } from '../../machinery/deskLinks'

// Only the promotion page puts a member on channel 160, where the flights back stay in the oldest list.
deskLinks('Channel 160', () => [
  { title: 'Enter by channel 160 (send nothing there)', address: appAddress('/pages/home/brovana', { permissionType: 'admin' }) },
  { title: 'Then search a round trip, first generation', address: appAddress('/pages/flight/index/index', { planeType: 1 }) },
])
