import { search } from '../steps.mjs'

/** The first generation's train search. */
export default { ...search, open: ['/pages/train/index/index'], page: 'pages/train/index/index' }
