import { search } from '../steps.mjs'

/** The second home, with a search for each product. */
export default { ...search, open: ['/pages/index2.0/index'], page: 'pages/index2.0/index' }
