import { search } from '../steps.mjs'

/** The newest hotel search. */
export default { ...search, open: ['/pages/product3.0/hotel/index/index'], page: 'pages/product3.0/hotel/index/index' }
