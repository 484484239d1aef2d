import { search } from '../steps.mjs'

/** The first generation's flight search. */
export default { ...search, open: ['/pages/flight/index/index'], page: 'pages/flight/index/index' }
