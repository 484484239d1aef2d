import { search } from '../steps.mjs'

/** The first generation's hotel search. */
export default { ...search, open: ['/pages/hotel/index/index'], page: 'pages/hotel/index/index' }
