import { search } from '../steps.mjs'

/** The second generation's flight search. */
export default { ...search, open: ['/pages/product2.0/flight/index/index'], page: 'pages/product2.0/flight/index/index' }
