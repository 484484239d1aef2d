import { search } from '../steps.mjs'

/** The newest search for flights and trains. */
export default { ...search, open: ['/pages/product3.0/integratedTraffic/index'], page: 'pages/product3.0/integratedTraffic/index' }
